import type { LanguageWords } from './leaf-words.ts'

/** Swedish. */
export const swedish: LanguageWords = {
  Groceries: `
    matvaror, livsmedel, mat, dagligvaror, mataffar, matbutik, matinkop, livsmedelsbutik, bageri,
    mataffarer, matbutiker`,
  'Restaurants & Bars': `
    restaurang, restauranger, ata ute, utemat, hamtmat, krog, uteatande, luncher, restaurangbesok,
    uteliv & restaurang`,
  'Coffee Shops': 'kafeer, fika, konditori, kaffe',
  'Fast Food': 'snabbmat, gatukok',
  'Alcohol & Bars': 'barer, uteliv, nattklubb',
  'Other Food & Dining': 'dryck, maltider, godis',
  'Gas & Fuel': `
    bensin, drivmedel, bransle, bensinstation, tankning, laddning elbil, bilbransle, bensinstationer,
    laddstation`,
  'Public Transit': `
    kollektivtrafik, tag, buss, tunnelbana, resor kollektivtrafik, sl kort, sparvagn, lokaltrafik,
    lokalresor, farja`,
  Parking: 'parkering, vagtullar, parkeringsavgift, trangselskatt, parkeringar',
  'Other Transportation': `
    bil, fordon, transporter, bilreparation, bilservice, bilverkstad, fordonskostnader, bilkostnader,
    verkstad, cykel, bilvard, motorcykel`,
  Clothing: 'klader, skor',
  Electronics: 'hemelektronik, datorer, teknik, dator, programvara, hem elektronik',
  'Home Goods': `
    mobler, inredning, hushallsvaror, vitvaror, hushallsartiklar, heminredning, hem & inredning, husgerad,
    hushallsapparater, hushall`,
  'Other Shopping': `
    inkop, nathandel, bocker, leksaker, handla, varuhus, butiker, smycken, postorder, kontorsmaterial,
    onlinekop, sportaffar, kiosk, detaljhandel, sportbutik, tobak, cigaretter, snus`,
  Streaming: `
    prenumerationer, tv avgift, stromningstjanster, streamingtjanster, prenumeration, medieabonnemang,
    digitala tjanster`,
  'Other Entertainment': `
    noje, fritid, underhallning, nojen, fritidsaktiviteter, spel, evenemang, konserter, biljetter,
    tidningar, sport & fritid, foreningar, lotteri, lotterier, sport och fritid, medlemsavgift,
    medlemsavgifter, lotter`,
  'Rent/Mortgage': `
    hyra, bolan, boendelan, bostadslan, manadshyra, hyror, boranta, bostadshyra, rantor bolan, ranta bolan,
    bolaneranta, bolanerantor, rantor & amorteringar, ranta & amortering`,
  'Other Housing': `
    boende, bostad, hem, manadsavgift, bostadsrattsavgift, hus, renovering, tradgard, byggvaror,
    bostadsrattsforening, boendekostnader, avgift bostadsratt, hushallsnara tjanster, hemmafix, stadning,
    lagenhet, bygghandel, hemforbattring`,
  'Gas & Electric': `
    el, elrakning, uppvarmning, elnat, fjarrvarme, energi, varme, elavgift, elhandel, elkostnad`,
  Water: 'vatten, va avgift',
  'Internet & Cable': 'bredband, kabel tv',
  Phone: 'mobil, mobilabonnemang, telekom, tele & internet, teleabonnemang',
  Insurance: `
    forsakring, forsakringar, bilforsakring, hemforsakring, livforsakring, sjukforsakring, barnforsakring,
    djurforsakring, olycksfallsforsakring, personforsakring, a kassa, avgift a kassa`,
  'Other Bills': `
    rakningar, hushallsrakningar, fasta utgifter, fasta kostnader, rakning, fakturor, faktura, abonnemang,
    driftskostnader, drift, autogiro, fackavgift, fackforening, fack & a kassa, fackforeningsavgift`,
  Doctor: 'lakare, sjukhus, lakarbesok, vardcentral, lakarvard',
  Pharmacy: 'apotek, medicin, lakemedel, mediciner, apoteksvaror',
  Dental: 'tandlakare, tandvard, tandhalsa, tandlakarbesok',
  'Other Healthcare': `
    halsa, sjukvard, vard, halsovard, glasogon, veterinar, djursjukvard, sjukvardskostnader`,
  Flights: 'flyg, flygbiljetter, flygresor, flygresa, flygbolag, flygbiljett',
  Lodging: 'hotell, logi, boende resa, overnattning, vandrarhem',
  'Other Travel': `
    resor, semester, resa, hyrbil, semesterresor, resebyra, turism, semesterresa, resebyraer, affarsresor,
    biluthyrning`,
  'Gym & Fitness': 'traning, idrott, gymkort, friskvard, traningskort',
  'Hair & Beauty': `
    skonhet, kosmetika, skonhetsvard, smink, hygien, hudvard, personlig vard, kroppsvard, parfymeri,
    hygienartiklar`,
  Childcare: `
    barn, barnomsorg, forskola, barnvakt, dagis, barnklader & leksaker, barnpassning, barnartiklar,
    forskoleavgift, underhallsbidrag, veckopeng, bebis, manadspeng, barnsaker, barnaktiviteter`,
  'Bank Fees': `
    bankavgifter, bankavgift, avgifter, avgift, kortavgift, ranteutgifter, bankkostnader, rantekostnader,
    rantor & avgifter, rantor och avgifter, banktjanster, arsavgift, ranteutgift, rantekostnad,
    drojsmalsranta, lanerantor, uttagsavgift, bank & forsakring, ranta lan, rantor lan, ranta pa lan,
    laneranta, skuldranta, rantor skulder`,
  'Taxes & Government': `
    skatt, skatter, boter, kommun, myndigheter, fordonsskatt, kvarskatt, bilskatt, fastighetsskatt,
    skatteverket, myndighet, skatteinbetalning, fastighetsavgift, parkeringsboter, bot, myndighetsavgifter,
    inkomstskatt, preliminarskatt`,
  'Other Education': `
    utbildning, studier, kurser, skola, kurslitteratur, skolmaterial, studiematerial, universitet,
    terminsavgift, laromedel`,
  Donations: `
    valgorenhet, bidrag valgorenhet, skankt, gavor till valgorenhet, insamling, skanka, insamlingar`,
  Gifts: 'presenter, gavor, gava, julklappar, fodelsedag, blommor, fodelsedagar',
  'Personal Loan': `
    lan, amortering, privatlan, studielan, csn, billan, blancolan, laneavbetalning, amorteringar,
    avbetalning, lanebetalning, skulder, avbetalningar, krediter, delbetalning, bilavbetalning,
    aterbetalning av lan, aterbetalning lan, billeasing, konsumtionslan, leasing bil`,
  'Credit Card Payment': `
    kreditkort, kreditkortsbetalning, kreditkortsfaktura, kreditkortsrakning, kreditkortsbetalningar,
    kreditkortsskuld, kortfaktura, betalning kreditkort, kreditkort autogiro`,
  Wages: 'lon, nettolon, loner, loneutbetalning, loneinsattning, inkomst av tjanst',
  'Interest & Dividends': `
    ranta, utdelning, utdelningar, ranteinkomster, rantor, kapitalinkomst, kapitalinkomster, sparranta,
    ranteintakter, inlaningsranta, kapitalvinst, aktieutdelning, ranteinkomst`,
  'Other Income': `
    inkomst, inkomster, aterbetalning, bidrag, barnbidrag, skatteaterbaring, aterbetalningar,
    foraldrapenning, insattningar, insattning, hyresintakter, ersattning, aterbaring, ersattningar,
    bostadsbidrag, studiebidrag, studiemedel, forsakringskassan, pensioner, extrainkomst, forsaljning,
    intakter, retur, returer, bonusar, sjukpenning, sidoinkomst, utlagg ater, skatteaterbetalning, aterkop,
    a kassa ersattning, ersattning a kassa`,
  'Account Transfer': `
    overforing, overforingar, sparande, egna konton, mellan egna konton, buffertsparande, kontooverforing,
    buffert, sparkonton, manadssparande, omforing, flytt mellan konton, kontooverforingar`,
  Withdrawal: 'kontanter, kontantuttag, bankomatuttag, uttag, bankomater, kontant, uttagsautomat',
  'Other Investments': `
    investeringar, fonder, aktier, sparande och investeringar, sparande & investeringar, pensionssparande,
    investeringssparkonto, vardepapper, fondsparande, isk, spara & investera, spar & placera,
    sparande & placeringar, placeringar, kryptovaluta, aktiehandel, pensionsspar, tjanstepension,
    sparande investeringar`,
}
