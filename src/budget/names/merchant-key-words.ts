/** Payment processors, as they stand before a "*". */
export const keyProcessors: ReadonlySet<string> = listed(`
  sq, tst, py, pp, ic, dd, cke, sp, paypal, google, stripe, toast, pos, apl, amzn, sumup, zettle, izettle,
  venmo, cash app, sqc
`)

/**
 * Phrases that open a card line, without accents: テヒット is デビット. A longer one stands before its own beginning: the
 * first that fits is cut off.
 */
export const purchasePhrases: ReadonlySet<string> = listed(`
  recurring payment authorized on, recurring payment authorised on, purchase authorized on,
  purchase authorised on, debit card purchase, check card purchase, checkcard purchase,
  visa debit purchase, pos debit purchase, card purchase with pin, card purchase, debit purchase,
  standing order via faster payment to, bill payment via faster payment to, direct debit payment to,
  card payment to, pos purchase, pos debit, visa debit, visa purchase, debit card, checkcard, chkcard, contactless,
  paiement par carte, paiement cb, achat cb, kartenzahlung, internet uberweisung, kortkop, pos, purchase, recurring, merchant name,
  visaテヒット, テヒット, 振込, 口座振替
`)

/** Words that say nothing about which shop it is. */
export const noiseTokens: ReadonlySet<string> = listed(`
  store, stores, inc, llc, ltd, corp, co, com, www, net, org, http, https, ref, reference, trace, txn,
  trn, conf, confirmation, date, time, datum, uhr
`)

/** The noise words that some shops have in their name; keys that keep them are tried beside the others. */
export const storeWords: ReadonlySet<string> = listed('com, store, stores')

/** Words for the kind of row, for cards and for columns: a text of these alone names no shop. */
export const genericWords: ReadonlySet<string> = listed(`
  purchase, debit, pos, withdrawal, transfer, transfers, payment, payments, check, cheque, deposit, atm,
  direct, payroll, online, mobile, ach, wire, pending, misc, miscellaneous, other, credit, card, autopay,
  bill, pay, to, from, thank, you, fee, transaction, debito, credito, virement, prelevement, uberweisung,
  lastschrift, gutschrift, interest, cash, the, a, of, and, for, on, in, visa, electron, mastercard,
  maestro, amex, kop, kortkop, osto, korttiosto, kauf, einkauf, kartenkauf, achat, compra, acquisto,
  aankoop, betaling, kjop, kob, zakup, nakup, platba, vasarlas, description, beschreibung, omschrijving,
  libelle, descripcion, descrizione, name, firma, merchant, payee, empfanger, auftraggeber, text,
  buchungstext, verwendungszweck, details, unknown, anonymous, redacted, none, null, n, na
`)

/** Articles that may open a name. */
export const leadingArticles: ReadonlySet<string> = listed(`
  the, a, an, le, la, les, el, los, las, il, der, die, das, de, het
`)

/** The US states and the capital district. */
export const usStateCodes: ReadonlySet<string> = listed(`
  al, ak, az, ar, ca, co, ct, de, fl, ga, hi, id, il, in, ia, ks, ky, la, me, md, ma, mi, mn, ms, mo, mt,
  ne, nv, nh, nj, nm, ny, nc, nd, oh, ok, or, pa, ri, sc, sd, tn, tx, ut, vt, va, wa, wv, wi, wy, dc
`)

/** Cities that card lines put behind the name of a shop. */
export const usCities: ReadonlySet<string> = listed(`
  richmond, sf, new york, new york city, nyc, los angeles, chicago, houston, phoenix, philadelphia,
  san antonio, san diego, dallas, jacksonville, austin, fort worth, san jose, columbus, charlotte,
  indianapolis, san francisco, seattle, denver, oklahoma city, nashville, washington, el paso, las vegas,
  boston, detroit, portland, louisville, memphis, baltimore, milwaukee, albuquerque, tucson, fresno,
  sacramento, mesa, kansas city, atlanta, omaha, colorado springs, raleigh, long beach, virginia beach,
  miami, oakland, minneapolis, tulsa, bakersfield, wichita, arlington, aurora, tampa, new orleans,
  cleveland, honolulu, anaheim, lexington, stockton, corpus christi, henderson, riverside, newark,
  saint paul, st paul, santa ana, cincinnati, irvine, orlando, pittsburgh, st louis, saint louis,
  greensboro, jersey city, anchorage, lincoln, plano, durham, buffalo, chandler, chula vista, toledo,
  madison, gilbert, reno, fort wayne, north las vegas, st petersburg, lubbock, irving, laredo,
  winston salem, chesapeake, glendale, garland, scottsdale, norfolk, boise, fremont, spokane,
  santa clarita, baton rouge, tacoma, hialeah, san bernardino, modesto, fontana, moreno valley,
  des moines, fayetteville, birmingham, rochester, oxnard, yonkers, salt lake city, grand rapids,
  huntington beach, amarillo, montgomery, little rock, akron, augusta, shreveport, worcester, knoxville,
  providence, brooklyn, queens, bronx, staten island, manhattan, cambridge, ann arbor, pasadena,
  santa monica, beverly hills, west hollywood, culver city, burbank, long island city, hoboken,
  miami beach, fort lauderdale, boulder, savannah, charleston, asheville, berkeley, palo alto,
  mountain view, sunnyvale, santa clara, cupertino, menlo park, redwood city, san mateo, daly city,
  south san francisco, walnut creek, emeryville, alameda, hayward, san leandro, concord, san rafael,
  mill valley, sausalito, santa cruz, santa barbara, san luis obispo, napa, sonoma, los gatos, milpitas
`)

/** The number of words of the longest city name. */
export const maxCityWords = Math.max(...Array.from(usCities, (city) => city.split(' ').length))

function listed(words: string): ReadonlySet<string> {
  return new Set(words.split(',').map((word) => word.trim()))
}
