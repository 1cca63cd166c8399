/*
 * Lists shop names for three neighbouring countries, one constant each, with leaf categories as
 * keys and names between commas as values. A name can mean another shop across the border, so its
 * leaf is set per country: "globus" is Groceries with DE and CZ behind it, but Other Shopping with
 * CH. Names are written without umlauts, some in both spellings, such as "obb" and "oebb".
 */
import type { ShopWords } from '../shop-words.ts'

/**
 * "thalia" is Other Shopping, yet "thalia theater" is Events & Concerts: the longer name weighs 15
 * against 7 and wins. A single word under Taxes & Government counts a thousandth of its length, so
 * "finanzamt" weighs 0.01 and gives way to nearly any shop in the same text.
 */
export const germany: ShopWords = {
  Groceries: `
    rewe, edeka, netto marken, netto discount, netto sagt danke, penny DE AT IT, penny markt, penny market,
    globus DE CZ, metro DE AT, norma DE, tegut, denns`,
  'Fast Food': 'nordsee gmbh, nordsee restaurant, nordsee filiale, backwerk',
  'Restaurants & Bars': 'lieferando',
  'Gas & Fuel': 'aral DE AT CH NL BE, jet deutschland, jet tankstelle, jet tankstellen, star tankstelle',
  'Public Transit': 'deutsche bahn, db vertrieb, db fernverkehr, bvg DE, deutschlandticket',
  'Gas & Electric': 'e on energie, eon energie, vattenfall, enbw, stadtwerke',
  Phone: 'telekom deutschland, telefonica germany, congstar, 1 and 1, 1und1',
  'Internet & Cable': 'rundfunk ard, ard zdf, beitragsservice',
  'Other Personal Care': 'dm DE AT CZ, dm drogerie, drogerie muller, muller drogerie, drogerie mueller',
  Pharmacy: 'shop apotheke, docmorris',
  Clothing: 'peek and cloppenburg, kik textil, takko',
  Electronics: 'saturn DE AT, notebooksbilliger, conrad electronic',
  'Home Goods': 'xxxlutz, poco einrichtung',
  'Home Maintenance': 'toom, hagebau, hagebaumarkt',
  'Other Shopping': 'otto gmbh, otto payments, galeria DE, fressnapf, thalia DE AT CH, tchibo',
  Insurance: 'huk coburg, huk24, ergo versicherung, techniker krankenkasse, aok',
  'Taxes & Government': 'finanzamt, bundeskasse, kfz steuer, kapitalertragsteuer, abgeltungsteuer',
  'Events & Concerts': 'thalia theater',
}

/**
 * "hofer" is listed only with a second word, so a text that has the bare word, which is also a
 * surname, is not taken for Groceries.
 */
export const austria: ShopWords = {
  Groceries: 'billa, hofer dankt, hofer kg, hofer filiale, mpreis, unimarkt, nah und frisch, adeg, gurkerl',
  'Restaurants & Bars': 'mjam',
  'Coffee Shops': 'strock AT',
  'Gas & Fuel': 'turmol, avanti tankstelle, genol',
  'Public Transit': 'obb, oebb, wiener linien, westbahn',
  Parking: 'asfinag, handyparken',
  'Gas & Electric': 'wien energie, verbund AT, evn AT, energie ag',
  Phone: 'a1 telekom, magenta AT, hutchison drei',
  'Internet & Cable': 'orf beitrag, gis gebuhren, sky osterreich',
  'Other Personal Care': 'bipa',
  Clothing: 'fussl, kastner and ohler',
  Electronics: 'hartlauer, cyberport',
  'Home Goods': 'kika AT CZ, kika leiner',
  'Home Maintenance': 'lagerhaus AT',
  'Other Shopping': 'libro AT, willhaben, intersport, pagro',
  Insurance: 'uniqa, wiener stadtische, donau versicherung',
}

/**
 * Names are compared as whole words, which keeps "migrol" under Gas & Fuel from matching
 * "migrolino" under Groceries. "coop" is Groceries by itself, while "coop pronto", "coop vitality"
 * and "coop bau" are longer and so lead to their own leaves.
 */
export const switzerland: ShopWords = {
  Groceries: `
    migros, coop CH IT SE NO DK NL CZ, denner CH, volg, landi CH, manor food, m migrolino, migrolino`,
  'Restaurants & Bars': 'eat ch, tibits',
  'Coffee Shops': 'sprungli',
  'Gas & Fuel': 'migrol, coop pronto, tamoil, socar CH',
  'Public Transit': 'sbb, cff, zvv, bls CH',
  'Gas & Electric': 'ewz, bkw CH, ckw, services industriels',
  Phone: 'swisscom, salt mobile, wingo CH',
  'Internet & Cable': 'sunrise communications, sunrise gmbh, sunrise upc, upc CH, serafe',
  Pharmacy: 'amavita, sunstore, coop vitality',
  Clothing: 'dosenbach, ochsner sport, ochsner shoes, chicoree',
  Electronics: 'digitec, interdiscount, fust ag, ing fust',
  'Home Goods': 'mobel pfister, pfister ag',
  'Home Maintenance': 'jumbo CH, do it and garden, coop bau',
  'Other Shopping': 'galaxus, manor CH, globus CH, ricardo ch, ex libris',
  Insurance: 'helsana, css versicherung, css kranken',
  'Taxes & Government': 'steueramt, steuerverwaltung, administration fiscale',
}
