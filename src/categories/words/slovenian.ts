import type { LanguageWords } from './leaf-words.ts'

/** Slovenian. */
export const slovenian: LanguageWords = {
  Groceries: `
    zivila, trgovina z zivili, prehrana, specerija, zivilske trgovine, pekarna, zivilska trgovina,
    nakup zivil, mesnica`,
  'Restaurants & Bars': `
    restavracije, restavracija, gostinstvo, prehrana zunaj doma, malica, dostava hrane, gostilne, gostilna,
    kosila, lokali in restavracije`,
  'Coffee Shops': 'kavarne',
  'Fast Food': 'hitra hrana, hitra prehrana',
  'Alcohol & Bars': 'pijaca, nocno zivljenje, lokali, alkoholne pijace, bari',
  'Other Food & Dining': 'hrana, prigrizki',
  'Gas & Fuel': `
    gorivo, bencin, bencinska crpalka, bencinski servis, goriva, polnjenje elektricnega vozila,
    bencinske crpalke, bencinski servisi`,
  'Public Transit': 'javni prevoz, avtobus, javni promet, vozovnice, avtobusi, zeleznica',
  'Ride Share': 'prevozi s taksijem',
  Parking: 'parkiranje, parkirnina, cestnine, vinjeta, cestnina, parkirnine, vinjete',
  'Other Transportation': `
    prevoz, prevozi, avtomobil, avto, vozilo, vzdrzevanje avtomobila, promet, vozila, avtomobili,
    servis avtomobila, popravilo avtomobila, prevozna sredstva, avtomobilizem`,
  Clothing: 'oblacila, obutev, obleka, cevlji',
  Electronics: 'racunalnistvo, racunalniki, elektronske naprave, racunalniska oprema',
  'Home Goods': `
    pohistvo, gospodinjski aparati, oprema za dom, gospodinjstvo, stanovanjska oprema, notranja oprema,
    bela tehnika, gospodinjske potrebscine, dom in gospodinjstvo, gospodinjski izdelki`,
  'Other Shopping': `
    nakupi, nakupovanje, knjige, igrace, trgovine, trgovina, pisarniski material, papirnica, cigarete`,
  Streaming: 'narocnine, glasba, narocnina, rtv prispevek',
  'Other Entertainment': `
    razvedrilo, prosti cas, hobiji, kinematograf, gledalisce, prireditve, loterija, igre na sreco, dogodki,
    sprostitev, vstopnice, sport in prosti cas, casopisi, revije, igre, clanarina, clanarine`,
  'Rent/Mortgage': 'najemnina, stanovanjski kredit, stanovanjsko posojilo, najemnine, hipotekarni kredit',
  'Other Housing': `
    stanovanje, bivanje, vzdrzevanje doma, hisa, upravnik, vrt, prenova, nepremicnine, obnova,
    vzdrzevanje stanovanja, rezervni sklad, popravila doma`,
  'Gas & Electric': 'elektrika, plin, ogrevanje, energenti, kurilno olje',
  Water: 'vodarina, vodovod',
  'Internet & Cable': 'kabelska televizija',
  Phone: 'telekomunikacije, telefonija, komunikacije',
  Insurance: 'zavarovanje, zavarovanja, zavarovalnica, avto zavarovanje, zavarovalnine',
  'Other Bills': `
    poloznice, racuni, stroski bivanja, obratovalni stroski, komunala, komunalne storitve, redni stroski,
    mesecni stroski, fiksni stroski, placilo poloznic, stanovanjski stroski, komunalni stroski`,
  Doctor: 'zdravnik, bolnisnica, zdravniki, bolnisnice, pregledi',
  Pharmacy: 'zdravila, lekarne',
  Dental: 'zobozdravnik, zobozdravstvo, zobozdravniki, zobar',
  'Other Healthcare': `
    zdravje, zdravstvo, zdravstvene storitve, ocala, zdravstvena oskrba, zdravljenje, zdravstveni stroski`,
  Flights: 'letalske vozovnice, letalske karte, letalski prevoz, letalske druzbe',
  Lodging: 'nastanitev, hoteli, prenocisce, namestitev, prenocitve, nastanitve, nocitve',
  'Other Travel': `
    potovanja, pocitnice, dopust, izleti, najem avtomobila, potovanje, turizem, potovalne agencije,
    turisticne agencije, letovanje`,
  'Gym & Fitness': 'telovadnica, fitnes, sportne aktivnosti, sportna oprema, vadba',
  'Hair & Beauty': 'lepota, kozmetika, osebna nega, frizerstvo, nega telesa, drogerije, frizerji',
  Childcare: `
    otroci, vrtec, otroska oprema, prezivnina, zepnina, varuska, otrok, dojencek, otroske potrebscine`,
  'Bank Fees': `
    bancni stroski, provizija, provizije, stroski vodenja racuna, nadomestila, bancne storitve,
    stroski banke, placane obresti, vodenje racuna, obresti in provizije, stroski placilnega prometa,
    obresti za kredit, obresti od kredita, obresti kredita, obresti za posojilo, zamudne obresti`,
  'Taxes & Government': `
    davki, davek, kazni, prispevki, drzava, dohodnina, upravne storitve, furs, dajatve, takse, kazen, globa,
    nadomestilo za uporabo stavbnega zemljisca`,
  'Other Education': `
    izobrazevanje, sola, tecaji, solanje, solnina, solske potrebscine, studij, izobrazba, ucbeniki, tecaj,
    instrukcije, fakulteta`,
  Donations: 'dobrodelnost, donacije, donacija, dobrodelni prispevki, prostovoljni prispevki, cerkev',
  Gifts: 'darila, darilo, roze, rojstni dan, cvetje, praznovanja, obdarovanje',
  'Personal Loan': `
    posojilo, posojila, obrok kredita, odplacilo kredita, krediti, anuiteta, odplacila kreditov, obroki,
    dolgovi, odplacilo dolgov, vracilo kredita, vracilo posojila, vracilo dolga, vracila kreditov`,
  'Credit Card Payment': `
    kreditna kartica, placilo kreditne kartice, kreditne kartice, poravnava kreditne kartice,
    obveznosti po kartici, obveznosti po kreditni kartici, poravnava kartice`,
  Wages: 'placa, osebni dohodek, regres, honorar, dohodek iz dela, bozicnica, honorarji, osebni dohodki',
  'Interest & Dividends': 'obresti, prihodki od obresti, kapitalski dobicki, donosi',
  'Other Income': `
    prihodek, prihodki, prejemki, pokojnina, vracilo, otroski dodatek, dohodek, dohodki, prilivi, vracila,
    socialna pomoc, socialni transferji, povracilo, nadomestilo za brezposelnost, povracila, priliv,
    porodniska, prejeta nakazila, pokojnine, denarna socialna pomoc, prejeta najemnina, prejete najemnine`,
  'Account Transfer': `
    prenos, nakazilo, prenosi, varcevanje, prihranki, med lastnimi racuni, nakazila, varcevalni racun,
    lastni racuni`,
  Withdrawal: 'gotovina, dvigi, dvig, polog gotovine',
  'Other Investments': `
    nalozbe, delnice, varcevanje in nalozbe, skladi, vrednostni papirji, pokojninsko varcevanje,
    investiranje, obveznice, varcevanje in investicije, prihranki in nalozbe, kriptovalute,
    investicije in varcevanje, investicije`,
}
