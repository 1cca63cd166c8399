/*
 * Sorts names of shops and services met in the United States under the budget category that a
 * payment to them belongs to. It is plain data: each key is a category name and each value is one
 * string of phrases with commas between them, so nothing is split, folded or matched here. The
 * import brings in a type alone and is gone at run time, which leaves this module with no
 * dependencies and no order of loading to mind. The same brand may stand under several categories,
 * told apart by the words that follow it: "costco" is under Groceries and "costco gas" under Gas &
 * Fuel.
 */
import type { ShopWords } from '../shop-words.ts'

/**
 * Phrases are written as foldLetters leaves a text: signs become spaces and "&" becomes "and".
 * "Macy's" thus turns into "macy s", while a text without the apostrophe gives "macys"; neither
 * form contains the other, so both are listed. "AT&T" likewise becomes "at and t". Case matters:
 * capitals at the end, as in "nordstrom US CA", are country codes beside the name, whereas the
 * small "us" in "gap us" is part of the phrase. A comma ends a phrase, so none can hold one. Lists
 * in backticks also carry their line breaks and indentation, which have to be trimmed from each
 * phrase after splitting.
 */
export const unitedStates: ShopWords = {
  Groceries: `
    walmart, wal mart, wm supercenter, wegmans, h e b, heb US, meijer US, publix, sprouts farmers, food lion,
    giant eagle, giant food, stop and shop, stop shop, ralphs, vons, albertsons, hy vee, hyvee, winco foods,
    safeway, kroger US, trader joe, trader joe s, wholefds, whole foods, costco whse, costco, samsclub,
    bjs wholesale, harris teeter, fred meyer, food 4 less, smart and final, piggly wiggly, instacart,
    farmers market, market basket, grocery outlet, save mart, lowes foods, lowe s foods`,
  'Gas & Fuel': `
    costco gas, sams club fuel, shell oil, 76 union, arco US, valero US, sunoco, citgo, phillips 66, conoco,
    racetrac, quiktrip, love s travel, loves travel, pilot travel, casey s gen, caseys gen, wawa, sheetz,
    buc ee s, kum and go, marathon petro, safeway fuel, kroger fuel, walmart fuel`,
  'Fast Food': `
    in n out, panda express, sonic drive in, arby s, arbys, jack in the box, whataburger, dairy queen,
    little caesars, jimmy john s, jimmy johns, raising cane s, raising canes, culver s, culvers, shake shack,
    chick fil a, chipotle, five guys, burger king, taco bell`,
  'Restaurants & Bars': `
    uber eats, doordash, grubhub, panera bread, olive garden, applebee s, applebees, texas roadhouse,
    cheesecake factory, ihop, denny s, dennys, cracker barrel, buffalo wild wings, waffle house, red lobster,
    outback steakhouse, chili s grill, chilis grill`,
  'Coffee Shops': 'dutch bros, dunkin, peet s, peets, philz',
  'Ride Share': 'uber trip, lyft ride, uber one',
  'Public Transit': 'mta nyct, clipper systems, ventra, amtrak, greyhound lines',
  Parking: 'laz parking, sp plus, spothero',
  'Other Transportation': `
    e zpass, ezpass, fastrak, sunpass, txtag, jiffy lube, valvoline, autozone, o reilly auto, advance auto,
    discount tire, pep boys, firestone complete`,
  'Home Maintenance': 'home depot, lowe s, lowes, ace hardware, menards, harbor freight, sherwin williams',
  'Home Goods': `
    homegoods, home goods store, wayfair, crate and barrel, pottery barn, west elm, williams sonoma,
    the container store, bed bath`,
  Clothing: `
    old navy, gap us, gap outlet, lululemon, macy s, macys, nordstrom US CA, kohl s, kohls, marshalls,
    ross store, ross stores, tjmaxx, t j maxx, tj maxx, burlington stores, banana republic, american eagle,
    dick s sporting, victoria s secret, dillard s, dillards`,
  Electronics: 'best buy, bestbuy, micro center, apple com us',
  'Other Shopping': `
    dollar tree, dollar general, five below, big lots, michaels stores, hobby lobby, joann, barnes and noble,
    office depot, staples US, petsmart, petco, pet food, chewy com, chewy inc`,
  Pharmacy: 'cvs, walgreens, rite aid, duane reade, express scripts',
  Doctor: 'quest diagnostics, labcorp, one medical, citymd',
  Insurance: `
    geico, state farm, progressive insurance, allstate, liberty mutual, usaa p and c, farmers ins,
    nationwide insurance, travelers insurance, united health, united healthcare, unitedhealthcare,
    blue cross, blue shield, cigna, aetna, lemonade insurance`,
  'Gas & Electric': `
    pg and e, con ed, coned, conedison, con edison, duke energy, dominion energy, xcel energy, fpl US,
    socalgas, so cal edison, southern california edison, national grid US, georgia power, pseg, comed US,
    dte energy, consumers energy, peco energy, entergy, ameren, eversource, centerpoint energy, pepco US`,
  Water: 'ebmud, american water, water district, water dept, water utility',
  'Trash & Recycling': 'waste management, wm com, republic services, recology',
  'Internet & Cable': `
    comcast, xfinity, spectrum US, cox comm, cox communications, optimum 0000, optimum cable, optimum online,
    frontier communications, centurylink, google fiber, youtube tv, youtubetv`,
  Phone: `
    verizon, verizon wrls, vzwrlss, vz wireless, att bill, att payment, at and t, t mobile, tmobile,
    mint mobile, google fi, cricket wireless, visible wireless, visible service, us cellular,
    metro by t mobile`,
  Streaming: `
    netflix, hulu, disneyplus, disney plus, spotify, siriusxm, paramount plus, paramountplus, peacock tv,
    peacocktv, peacock premium, google youtube, max com, apple tv`,
  'Events & Concerts': `
    amc 0000, amc theatres, amc theaters, amc online, regal cinemas, cinemark, fandango, stubhub, seatgeek,
    axs com`,
  'Gym & Fitness': `
    planet fit, la fitness, 24 hour fitness, orangetheory, equinox US, peloton, ymca, lifetime fitness,
    life time fitness, crunch fitness`,
  'Hair & Beauty': 'ulta, supercuts, great clips, sport clips, massage envy, sally beauty',
  'Other Personal Care': 'bath and body works',
  Flights: `
    southwes, southwest air, southwest airlines, united air, united airlines, united com, united 0000,
    united 0000000000000, delta air, american air, american airlines, alaska air, jetblue, spirit airl,
    frontier airlines, frontier ai, hawaiian air`,
  Childcare: 'bright horizons, kindercare, goddard school, care com, urbansitter',
  'Student Loan': 'dept education, nelnet, navient, mohela, student ln, student loan, stdnt loan, aidvantage',
  'Car Payment': `
    toyota financial, honda pmt, honda financial, american honda fin, ford credit, ford motor cr,
    gm financial, capital one auto, nissan motor accept, hyundai motor fin, kia motors fin, carmax auto,
    ally auto, carvana`,
  'Rent/Mortgage': `
    home mtg, home mortgage, rocket mortgage, mr cooper, nationstar, freedom mtg, pennymac, avalonbay,
    equity residential, greystar, invitation homes`,
  'Taxes & Government': `
    usataxpymt, franchise tax, property tax, dmv, dept of motor, dept of revenue, secretary of state,
    county tax, state tax`,
  'Other Services': 'usps, ups store, fedex',
  'Professional Services': 'turbotax, h and r block, legalzoom',
  Donations: `
    american red cross, salvation army, habitat for humanity, goodwill donation, gofundme, united way`,
  'Bank Fees': 'monthly service fee, monthly maintenance fee, overdraft fee, atm fee, service charge US',
  Lodging: 'best western, vrbo',
  Vision: 'warby parker',
}
