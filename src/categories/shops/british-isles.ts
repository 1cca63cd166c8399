/*
 * Lists shop names for two countries as plain data, each leaf category holding one string of names
 * with commas between them. Capital codes behind a name, as in "o2 GB DE CZ", are countries and
 * not part of it. Line breaks in the longer strings are only layout, so a line that ends without
 * its comma would run its last name into the next line's first.
 */
import type { ShopWords } from '../shop-words.ts'

/**
 * The same first word may stand under several leaves, because shopFinder lets the longest name
 * win. A text with "tesco bank" weighs 11 with its closing space against 6 for "tesco", so it goes
 * to Other and not to Groceries. An "&" is compared as "and", hence "b and q".
 */
export const britain: ShopWords = {
  Groceries: `
    tesco, sainsbury, asda, morrisons, waitrose, ocado, co op GB, co operative food, coop group GB,
    iceland GB, iceland foods, farmfoods, londis, nisa local`,
  'Fast Food': 'greggs, leon restaurants',
  'Restaurants & Bars': 'nandos, nando s, wagamama, wetherspoon, j d wetherspoon',
  'Coffee Shops': 'pret a manger, pret GB',
  'Public Transit': `
    tfl GB IE, transport for london, trainline, lner, gwr GB, national rail GB, scotrail, merseyrail,
    stagecoach GB, arriva GB`,
  'Gas & Electric': `
    british gas, octopus energy, edf energy, e on next, scottishpower, scottish power, ovo energy, shell energy`,
  Water: 'thames water, severn trent, united utilities',
  Phone: 'ee limited, ee and t mobile, o2 GB DE CZ, h3g GB IE, giffgaff, tesco mobile, sky mobile, id mobile',
  'Internet & Cable': 'bt group, british telecom, virgin media, sky digital, talktalk, plusnet',
  Pharmacy: 'boots GB IE, superdrug, lloydspharmacy',
  'Home Maintenance': 'b and q, screwfix, wickes',
  'Home Goods': 'dunelm',
  Clothing: 'next retail, next directory, new look GB IE, t k maxx',
  Electronics: 'currys GB IE',
  'Other Shopping': `
    argos GB IE, amznmktplace, home bargains GB, pets at home, john lewis GB, marks and spencer,
    poundland, b and m retail, wh smith, whsmith, waterstones`,
  'Other Bills': 'tv licence, tv licensing',
  'Taxes & Government': 'council tax, hmrc, dvla',
  Insurance: 'direct line, bupa, admiral insurance',
  'Gas & Fuel': `
    tesco pfs, tesco petrol, tesco pay at pump, sainsburys petrol, sainsbury s petrol, asda petrol,
    morrisons petrol`,
  'Events & Concerts': 'o2 academy, o2 arena',
  Vision: 'specsavers',
  'Other Transportation': 'halfords, kwik fit, dart charge',
  // What one pays to the bank of a shop, its name does not tell.
  Other: 'tesco bank, sainsburys bank, sainsbury s bank',
}

/**
 * "eir" stands only with a second word, which tells Phone from Internet & Cable. Both "eflow" and
 * "e flow" are needed, since shopNameWords joins nothing but a lone "s" to the word before it.
 */
export const ireland: ShopWords = {
  Groceries: `
    dunnes IE, dunnes stores, supervalu, super valu, centra IE, musgrave marketplace, mace IE, dealz`,
  'Fast Food': 'supermacs, supermac s',
  'Coffee Shops': 'insomnia coffee, butlers chocolate',
  'Gas & Fuel': 'applegreen, maxol, certa IE',
  'Public Transit': 'leap card, leap top up, luas IE, dublin bus, irish rail, iarnrod eireann, bus eireann',
  Parking: 'eflow, e flow',
  'Gas & Electric': 'electric ireland, bord gais, sse airtricity, energia IE',
  Phone: 'three ireland, eir mobile, 48 mobile, gomo IE',
  'Internet & Cable': 'eir broadband, eircom, virgin media ireland',
  Pharmacy: 'mccabes pharmacy, hickeys pharmacy, mccauley pharmacy, mccauley health',
  Clothing: 'penneys, life style sports',
  Electronics: 'harvey norman, did electrical',
  'Home Maintenance': 'woodies, woodie s',
  'Other Shopping': 'brown thomas, easons, smyths toys',
  Insurance: 'vhi IE, laya healthcare, irish life',
  'Taxes & Government': 'revenue commissioners, motor tax IE, local property tax',
}
