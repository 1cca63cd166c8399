import type { LanguageWords } from './leaf-words.ts'

/** Czech. */
export const czech: LanguageWords = {
  Groceries: 'potraviny, nakup potravin, pekarstvi, nakupy potravin, reznictvi',
  'Restaurants & Bars': `
    restaurace, jidlo mimo domov, stravovani, obedy, rozvoz jidla, jidlo v restauraci, stravenky`,
  'Coffee Shops': 'kavarna, kavarny, kava',
  'Fast Food': 'obcerstveni',
  'Alcohol & Bars': 'hospoda, bary a kluby, hospody, vino',
  'Other Food & Dining': 'jidlo, strava, piti',
  'Gas & Fuel': 'pohonne hmoty, cerpaci stanice, palivo, phm, nafta, nabijeni elektromobilu',
  'Public Transit': `
    mhd, verejna doprava, vlak, hromadna doprava, vlaky, jizdne, mestska hromadna doprava, jizdenky`,
  'Ride Share': 'taxisluzba',
  Parking: 'parkovani, parkovne, dalnicni znamka, mytne',
  'Other Transportation': `
    doprava, automobil, vozidlo, servis auta, autoservis, opravy auta, autodily, udrzba auta, provoz auta`,
  Clothing: 'obleceni, obuv, odevy, boty',
  Electronics: 'pocitace',
  'Home Goods': `
    nabytek, vybaveni domacnosti, domaci potreby, bytove doplnky, zarizeni domacnosti, spotrebice, domacnost`,
  'Other Shopping': `
    nakupy, nakup, knihy, hracky, obchody, obchodni domy, knihkupectvi, papirnictvi, sperky, obchod,
    cigarety`,
  Streaming: 'predplatne, televize, hudba',
  'Other Entertainment': `
    zabava, volny cas, konicky, divadlo, zaliby, hry, vstupenky, sazeni, casopisy, volnocasove aktivity`,
  'Rent/Mortgage': `
    najemne, hypoteka, splatka hypoteky, hypoteky, hypotecni uver, pronajem, uroky z hypoteky`,
  'Other Housing': `
    bydleni, byt, fond oprav, domov, dum, zahrada, opravy a udrzba, hobby a zahrada, rekonstrukce, svj,
    udrzba domu, nemovitosti`,
  'Gas & Electric': 'elektrina, plyn, vytapeni, topeni',
  Water: 'voda, vodne a stocne, vodne stocne',
  'Internet & Cable': 'televize a internet, kabelova televize',
  Phone: 'telekomunikace, volani, telefonni sluzby, dobiti kreditu',
  Insurance: 'pojisteni, pojistne, povinne ruceni, pojistky, pojistovna',
  'Other Bills': `
    ucty, poplatky za bydleni, sluzby domacnosti, inkaso, sipo, trvale platby, pravidelne platby`,
  Doctor: 'lekar, nemocnice, lekari',
  Pharmacy: 'lekarna, leky, lekarny',
  Dental: 'zubar, zubni lekar, zubni pece',
  'Other Healthcare': 'zdravi, zdravotnictvi, zdravotni pece, bryle, optika, rehabilitace',
  Flights: 'letenky, letecka doprava, letadlo, letecke spolecnosti',
  Lodging: 'ubytovani, hotely',
  'Other Travel': 'cestovani, dovolena, cesty, cestovni kancelar, pujcovna aut, vylety, cestovni kancelare',
  'Gym & Fitness': 'posilovna, sportovni potreby, fitko, cviceni',
  'Hair & Beauty': 'kadernik, krasa, kadernictvi, osobni pece, pece o telo, holic, hygiena',
  Childcare: 'deti, skolka, vyzivne, kapesne, jesle, dite, materska skola',
  'Bank Fees': `
    poplatky, poplatek, vedeni uctu, zaplacene uroky, bankovni sluzby, uroky z uveru, uroky z pujcky,
    uroky z pujcek, urok z uveru`,
  'Taxes & Government': `
    dane, pokuty, urady, pokuta, socialni pojisteni, zdravotni pojisteni, socialni a zdravotni pojisteni,
    dan z prijmu, silnicni dan, statni sprava, spravni poplatky, dan z nemovitosti, dan z nemovitych veci,
    dan z prijmu fyzickych osob`,
  'Other Education': 'vzdelavani, vzdelani, kurzy, skolne, krouzky, ucebnice, skoleni',
  Donations: 'charita, dobrocinnost, prispevky na charitu, dar, dobrocinne ucely',
  Gifts: 'darky, darek, vanoce, narozeniny, kvetiny, dary',
  'Personal Loan': 'pujcka, uver, pujcky, splatky, uvery, splatka',
  'Credit Card Payment': `
    kreditni karta, splatka kreditni karty, kreditni karty, splatky kreditni karty, uhrada kreditni karty,
    splaceni kreditni karty`,
  Wages: 'mzda, vyplata, mzdy, odmeny, odmena',
  'Interest & Dividends': 'uroky, dividendy, urok, vynosy',
  'Other Income': `
    prijem, prijmy, duchod, vraceni penez, pridavky, davky, vratky, refundace, materska,
    rodicovsky prispevek, rodicovska, duchody, prichozi platby, podpora, vraceni dane, stipendium, trzby,
    prichozi platba, pronajem prijem, penze, prijem z pronajmu, prijmy z pronajmu`,
  'Account Transfer': 'prevod, prevody, sporeni, uspory, vlastni ucty, sporici ucet, rezerva',
  Withdrawal: 'hotovost, vybery, vyber, vklad hotovosti',
  'Other Investments': `
    investice, akcie, investovani, sporeni a investice, penzijni sporeni, stavebni sporeni,
    uspory a investice, podilove fondy, kryptomeny, cenne papiry, doplnkove penzijni sporeni,
    penzijni pripojisteni, dluhopisy`,
}
