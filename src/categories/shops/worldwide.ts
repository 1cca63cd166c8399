import type { ShopWords } from '../shop-words.ts'

/** Shops and services that people meet in many countries. */
export const worldwide: ShopWords = {
  Groceries: `
    lidl, aldi, carrefour, auchan, kaufland, interspar, eurospar, spar AT CH IT NL BE IE GB ZA NO PL CZ IN,
    7 eleven, 7eleven, seven eleven, nespresso`,
  'Fast Food': 'mc donald, kfc, domino pizza, domino s pizza, domino s, dominos, pizza hut, papa john',
  'Restaurants & Bars': `
    just eat, justeat, takeaway com, foodpanda, foodora, wolt, glovo, vapiano, hard rock cafe`,
  'Coffee Shops': 'costa coffee, espresso house',
  'Gas & Fuel': `
    esso, texaco, circle k, totalenergies, repsol, cepsa, agip, q8, omv, orlen, lukoil,
    bp GB IE DE AT CH NL BE FR ES PT PL AU NZ ZA`,
  'Ride Share': 'bolt eu, bolt operations, free now, freenow, cabify, didi MX AU NZ',
  'Bikes & Scooters': 'nextbike, lime ride, tier mobility, voi technology',
  'Public Transit': 'flixbus, flixtrain',
  'Other Transportation': 'blablacar',
  Parking: 'easypark, parkster, paybyphone, apcoa, q park, indigo park',
  Clothing: `
    h and m, hennes and mauritz, zara, uniqlo, primark, c and a, zalando, asos, shein, vinted, bershka,
    pull and bear, massimo dutti, stradivarius, foot locker, adidas, nike, tk maxx, tkmaxx, deichmann,
    skechers, mango ES PT FR DE TR`,
  Electronics: 'media markt, mediamarkt, apple store, samsung electronics',
  'Home Goods': 'ikea, jysk, muji, maisons du monde, zara home, h and m home, sostrene grene',
  'Gifts & Novelties': 'flying tiger, miniso',
  'Other Shopping': 'ebay, aliexpress, temu, etsy, decathlon, lego',
  'Home Maintenance': `
    leroy merlin, castorama, hornbach, obi DE AT CH IT PL CZ, bauhaus DE AT CH CZ ES SE NO DK FI`,
  Streaming: 'dazn, deezer, crunchyroll, audible, apple music, youtube premium, youtubepremium, hbo max',
  Gaming: 'steam purchase, steam games, steamgames, steampowered, riot games, roblox',
  Phone: 'vodafone, lebara, lycamobile, telia',
  Insurance: 'allianz, axa, aviva, generali, zurich insurance, zurich versicherung, hiscox',
  Flights: `
    ryanair, easyjet, wizz air, wizzair, vueling, lufthansa, eurowings, british airways, air france, klm,
    emirates airline, emirates com, qatar airways, turkish airlines, singapore airlines, cathay pacific,
    norwegian air, finnair, swiss international, iberia ES PT FR DE GB IE IT NL BE CH, iberia airlines,
    air europa, tap air portugal`,
  Lodging: `
    booking com, airbnb, hotels com, agoda, hostelworld, marriott, hilton hotel, hilton hotels,
    hilton garden, hilton inn, novotel, ibis hotel, hotel ibis, ibis budget, ibis styles, holiday inn, hyatt,
    motel one, premier inn, travelodge`,
  'Other Travel': `
    rent a car, rentacar, car rental, sixt, hertz, europcar, avis budget, avis rent, alamo rent,
    enterprise rent, expedia, getyourguide, trip com`,
  'Gym & Fitness': 'basic fit, mcfit, puregym, fitness first, urban sports, anytime fitness',
  'Hair & Beauty': 'sephora, yves rocher, kiko milano',
  'Other Personal Care': 'rossmann, watsons TR',
  Donations: 'unicef, greenpeace, wwf, amnesty international, medecins sans frontieres, save the children',
}
