import type { LanguageWords } from './leaf-words.ts'

/** Polish. */
export const polish: LanguageWords = {
  Groceries: `
    spozywcze, zywnosc, zakupy spozywcze, sklep spozywczy, supermarkety, sklepy spozywcze, piekarnia,
    codzienne zakupy`,
  'Restaurants & Bars': `
    restauracja, restauracje, jedzenie poza domem, jedzenie na miescie, gastronomia, obiady, lunche,
    jedzenie na wynos`,
  'Coffee Shops': 'kawiarnia, kawiarnie, kawa',
  'Fast Food': 'szybkie jedzenie, bary szybkiej obslugi',
  'Alcohol & Bars': 'alkohole, puby, uzywki',
  'Other Food & Dining': 'jedzenie, wyzywienie, posilki, przekaski, napoje',
  'Gas & Fuel': `
    paliwo, paliwa, stacja benzynowa, stacje benzynowe, benzyna, stacje paliw, tankowanie, stacja paliw`,
  'Public Transit': `
    transport publiczny, pociag, pociagi, bilety komunikacji miejskiej, komunikacja, autobusy,
    bilety komunikacyjne, przejazdy, bilet miesieczny`,
  'Ride Share': 'taksowka, taksowki, przejazdy taksowka',
  Parking: 'parkingi, oplaty drogowe, autostrady, parkowanie, oplaty parkingowe',
  'Other Transportation': `
    samochod, pojazdy, naprawa samochodu, serwis, przeglad samochodu, mechanik, pojazd, motoryzacja,
    utrzymanie samochodu`,
  Clothing: 'odziez, ubrania, obuwie, buty, ubranie',
  Electronics: 'komputery, sprzet rtv, oprogramowanie, sprzet elektroniczny, komputer',
  'Home Goods': 'meble, wyposazenie, artykuly domowe, agd, chemia domowa, dekoracje, srodki czystosci',
  'Other Shopping': `
    zakupy, ksiazki, zabawki, sklepy, bizuteria, sklep internetowy, artykuly papiernicze, papierosy`,
  Streaming: 'subskrypcje, telewizja, muzyka, abonamenty, serwisy streamingowe, subskrypcja',
  'Other Entertainment': `
    rozrywka, kultura, czas wolny, rekreacja, wypoczynek, wyjscia, teatr, imprezy, sport i hobby, gry,
    koncerty, bilety, prasa, wydarzenia`,
  'Rent/Mortgage': `
    czynsz, kredyt hipoteczny, najem, hipoteka, wynajem, kredyt mieszkaniowy, kredyty hipoteczne,
    rata kredytu hipotecznego, odsetki od kredytu hipotecznego`,
  'Other Housing': `
    mieszkanie, dom, nieruchomosci, remont, ogrod, remonty, utrzymanie domu, wspolnota mieszkaniowa,
    naprawy domowe`,
  'Gas & Electric': 'prad, ogrzewanie, elektrycznosc',
  Water: 'woda',
  'Internet & Cable': 'telewizja i internet, telewizja kablowa, kablowka',
  Phone: 'telefony, tv internet telefon, telekomunikacja, doladowanie telefonu, doladowania',
  Insurance: 'ubezpieczenie, ubezpieczenia, polisa, polisy, oc i ac',
  'Other Bills': 'rachunki, rachunek, oplaty domowe, faktury, media i oplaty',
  Doctor: 'lekarz, lekarze, wizyta lekarska, szpital, wizyty lekarskie, przychodnia',
  Pharmacy: 'apteka, apteki, leki, lekarstwa',
  Dental: 'dentysta, stomatolog, stomatologia, dentysci',
  'Other Healthcare': `
    zdrowie, opieka zdrowotna, leczenie, opieka medyczna, weterynarz, optyk, okulary, rehabilitacja,
    uslugi medyczne`,
  Flights: 'bilety lotnicze, loty, samolot, linie lotnicze, przeloty',
  Lodging: 'noclegi, nocleg, zakwaterowanie',
  'Other Travel': `
    podroze, podroz, wakacje, wyjazdy, turystyka, urlop, wycieczki, biuro podrozy, wynajem samochodu,
    wypozyczalnia samochodow, delegacje`,
  'Gym & Fitness': 'silownia, zajecia sportowe, karnet sportowy',
  'Hair & Beauty': 'fryzjer, uroda, kosmetyki, kosmetyczka, drogeria, pielegnacja',
  Childcare: `
    dzieci, dziecko, przedszkole, zlobek, opieka nad dziecmi, niania, alimenty, kieszonkowe,
    artykuly dzieciece, artykuly dzieciece i zabawki, opieka nad dzieckiem`,
  'Bank Fees': `
    oplaty bankowe, prowizja, prowizje, oplaty i odsetki, oplata za karte, odsetki od kredytu,
    oplaty za prowadzenie konta, odsetki kredytowe, odsetki od kredytow, odsetki od pozyczki, odsetki karne,
    odsetki debetowe, odsetki od karty kredytowej, oplata za przelew, oplaty za przelewy, oplata za wyplate`,
  'Taxes & Government': 'podatek, podatki, zus, mandaty, urzad skarbowy, mandat, urzedy, oplaty urzedowe',
  'Other Education': `
    edukacja, nauka, szkola, kursy, szkolenia, studia, korepetycje, czesne, oplaty szkolne, podreczniki`,
  Donations: `
    darowizna, darowizny, cele charytatywne, dobroczynnosc, wsparcie, pomoc charytatywna, datki, kosciol`,
  Gifts: 'prezent, prezenty, upominki, swieta',
  'Personal Loan': `
    kredyt, kredyty, pozyczka, pozyczki, splata kredytu, raty, splaty kredytow, splaty rat, zwrot pozyczki,
    zwrot kredytu`,
  'Credit Card Payment': `
    karta kredytowa, splata karty kredytowej, splata karty, karty kredytowe, splata kart kredytowych`,
  Wages: 'wynagrodzenie, pensja, wynagrodzenia, pobory',
  'Interest & Dividends': 'odsetki, dywidendy, dywidenda, zyski z inwestycji, zyski kapitalowe',
  'Other Income': `
    przychody, wplywy, dochod, dochody, zwrot, zwroty, emerytura, swiadczenia, zasilek, zasilki, przychod,
    wplyw, swiadczenie, stypendium, emerytury i renty, 800 plus, sprzedaz, czynsz otrzymany, renta rodzinna,
    renta inwalidzka, renta zus, przychody z najmu, zwrot kosztow`,
  'Account Transfer': 'przelew, przelewy, oszczednosci, oszczedzanie, konto oszczednosciowe, lokaty, lokata',
  Withdrawal: `
    wyplata gotowki, gotowka, wyplata z bankomatu, bankomaty, wyplaty z bankomatu, wyplaty gotowki,
    wplata gotowki, wplaty gotowki`,
  'Other Investments': `
    inwestycje, inwestycja, fundusze, oszczednosci i inwestycje, akcje, gielda, ike i ikze, inwestowanie,
    kryptowaluty, obligacje`,
}
