import type { LanguageWords } from './leaf-words.ts'

/** German, of Germany, Austria and Switzerland. */
export const german: LanguageWords = {
  Groceries: `
    lebensmittel, supermarkt, supermarkte, lebensmitteleinkauf, lebensmitteleinkaufe, lebensmittelgeschaft,
    backer, backerei, backereien, metzgerei, metzger, fleischerei, getrankemarkt, discounter, wocheneinkauf,
    nahrungsmittel, haushaltseinkaufe, esswaren`,
  'Restaurants & Bars': `
    essen gehen, auswarts essen, essen auswarts, gastronomie, gaststatte, gaststatten, restaurantbesuch,
    restaurantbesuche, lieferdienst, lieferdienste, lieferservice, essen bestellen, kantine, mittagessen,
    verpflegung auswarts, wirtshaus, gasthaus, take away`,
  'Coffee Shops': 'kaffee, kaffeehaus, coffeeshop',
  'Fast Food': 'schnellrestaurant, imbiss, schnellimbiss',
  'Alcohol & Bars': 'alkohol, kneipe, kneipen, nachtleben, getranke, wein, bier',
  'Other Food & Dining': 'essen, verpflegung, ernahrung, genussmittel',
  'Gas & Fuel': `
    tanken, benzin, tankstelle, tankstellen, kraftstoff, kraftstoffe, treibstoff, sprit, benzinkosten,
    tankkosten, elektroauto laden, ladestation, ladestationen`,
  'Public Transit': `
    offentliche verkehrsmittel, opnv, offentlicher verkehr, ov, nahverkehr, bahn, zug, zugtickets,
    fahrkarten, fahrkarte, bahntickets, bahnfahrten, personennahverkehr, jobticket`,
  'Ride Share': 'taxifahrten, mitfahrgelegenheit, fahrdienste, fahrdienst',
  Parking: 'parken, parkgebuhren, parkhaus, parkplatz, parkplatze, maut, mautgebuhren, parkhauser',
  'Other Transportation': `
    mobilitat, verkehr, fahrtkosten, kfz, pkw, autowerkstatt, werkstatt, autoreparatur, autokosten,
    fahrzeug, fahrzeuge, fahrzeugkosten, verkehrsmittel, motorrad, carsharing, autowasche, autozubehor,
    fahrrad, velo, e bike`,
  Clothing: 'kleidung, bekleidung, schuhe, mode, klamotten, kleider, textilien',
  Electronics: `
    elektronik, elektro, technik, medien & elektronik, unterhaltungselektronik, elektrogerate,
    hardware & software, multimedia`,
  'Home Goods': `
    mobel, einrichtung, haushalt, haushaltswaren, haushaltsgerate, wohnungseinrichtung, haushaltsartikel,
    hausrat, wohnaccessoires, dekoration, wohnen & einrichten`,
  'Gifts & Novelties': 'geschenkartikel, blumen, gutscheine, geschenkgutscheine',
  'Other Shopping': `
    einkaufen, einkauf, einkaufe, onlineshopping, kaufhaus, kaufhauser, warenhaus, versandhandel, konsum,
    einzelhandel, bucher, spielwaren, spielzeug, schreibwaren, schmuck, burobedarf, sportartikel,
    tierbedarf, tabakwaren, warenhauser, zigaretten`,
  Streaming: 'abo, abonnement, fernsehen, musik, streamingdienste',
  'Events & Concerts': `
    veranstaltungen, veranstaltung, konzerte, konzert, eintrittskarten, konzertkarten, eintritte`,
  Gaming: 'spiele, videospiele, computerspiele, glucksspiel, glucksspiele, lotterie, lotto, wetten',
  'Other Entertainment': `
    unterhaltung, freizeit, kultur, kino, ausgehen, vergnugen, sport & freizeit, freizeitaktivitaten,
    ausfluge, medien, zeitschriften, vereine, verein, vereinsbeitrag, vereinsbeitrage, mitgliedsbeitrag,
    mitgliedsbeitrage, mitgliedschaft, mitgliedschaften`,
  'Rent/Mortgage': `
    miete, mieten, warmmiete, kaltmiete, hypothek, hypotheken, baufinanzierung, immobilienkredit,
    hauskredit, immobiliendarlehen, baukredit, hypothekarzinsen, mietzins, immobilienfinanzierung,
    wohnkredit`,
  'Home Maintenance': `
    baumarkt, renovierung, heimwerken, handwerker, garten, instandhaltung, reparaturen haus, gartenbedarf,
    reinigung haushalt`,
  'Other Housing': `
    wohnen, wohnung, haus, immobilien, hausgeld, wohnkosten, immobilie, unterkunft & wohnen, betriebskosten,
    kaution, mietkaution`,
  'Gas & Electric': `
    strom, energie, heizung, energiekosten, gas & strom, heizkosten, stromkosten, energieversorgung,
    fernwarme, heizol, gas strom, erdgas, strom gas & wasser, strom wasser & gas`,
  Water: 'wasser, abwasser, wasserkosten, wasserversorgung',
  'Internet & Cable':
    'kabelfernsehen, kabelanschluss, dsl, internetanschluss, rundfunkgebuhren, rundfunkbeitrag, gez',
  Phone: `
    telefon, handy, mobilfunk, handyvertrag, telekommunikation, kommunikation, telefonie, festnetz,
    handykosten, telefonkosten, natel, mobiltelefon, handyguthaben, prepaid guthaben, guthaben aufladen`,
  'Trash & Recycling': `
    mull, mullabfuhr, mullgebuhren, abfall, abfallgebuhren, entsorgung, kehricht, mullentsorgung`,
  Insurance: `
    versicherung, versicherungen, kfz versicherung, autoversicherung, krankenversicherung,
    lebensversicherung, haftpflichtversicherung, hausratversicherung, krankenkasse, krankenkassen,
    haftpflicht, rechtsschutzversicherung, versicherungsbeitrage, unfallversicherung,
    berufsunfahigkeitsversicherung, gebaudeversicherung, reiseversicherung, tierversicherung,
    zahnzusatzversicherung, krankenkassenpramie, krankenkassenpramien, versicherungspramie,
    versicherungspramien, rentenversicherung`,
  'Other Bills': `
    nebenkosten, haushalt & nebenkosten, wohnnebenkosten, fixkosten, rechnungen, rechnung, laufende kosten,
    vertrage, stadtwerke, versorger, mietnebenkosten`,
  Doctor: `
    arzt, arzte, arztbesuch, arztbesuche, arztkosten, krankenhaus, krankenhauser, arztrechnung, spital,
    arztin, arztrechnungen, klinik`,
  Pharmacy: 'apotheke, apotheken, medikamente, medikament, arzneimittel',
  Dental: 'zahnarzt, zahnarzte, zahnbehandlung, kieferorthopade, zahnarztkosten',
  Vision: 'optiker, augenarzt, brille, brillen, kontaktlinsen, sehhilfen',
  'Other Healthcare': `
    gesundheit, medizin, gesundheitskosten, pflege, therapie, tierarzt, tierarztkosten, gesundheitswesen,
    physiotherapie, gesundheitsausgaben`,
  Flights: 'flug, fluge, flugtickets, flugreisen, fluggesellschaft, fluggesellschaften',
  Lodging: `
    unterkunft, unterkunfte, ubernachtung, ubernachtungen, ferienwohnung, ferienwohnungen,
    hotelubernachtungen`,
  'Other Travel': `
    urlaub, reise, reisen, ferien, reisekosten, mietwagen, reiseburo, ferienreisen, autovermietung,
    geschaftsreisen, urlaubsreisen, dienstreisen, tourismus, reisespesen, geschaftsreise, dienstreise`,
  'Gym & Fitness': 'fitnessstudio, sportverein, fitnesscenter, sportvereine, sportkurse',
  'Hair & Beauty': `
    friseur, friseure, kosmetik, schonheit, coiffeur, frisor, kosmetikstudio, schonheitspflege,
    friseurbesuche, haare`,
  'Other Personal Care': `
    drogerie, korperpflege, drogerieartikel, drogeriemarkt, pflegeprodukte, hygieneartikel, reinigung,
    wascherei, personliche pflege, drogerien`,
  'Professional Services': `
    rechtsanwalt, anwalt, anwaltskosten, steuerberater, steuerberatung, beratung, rechtsberatung, notar,
    buchhaltung, rechtsanwaltskosten`,
  Childcare: `
    kinder, kinderbetreuung, kita, kindergarten, babysitten, kind, hort, kitagebuhren, tagesmutter,
    kindertagesstatte, taschengeld, unterhalt, unterhaltszahlungen, kindesunterhalt, unterhaltszahlung`,
  'Other Services': `
    dienstleistung, dienstleistungen, porto, versand, versandkosten, post, umzug, haushaltshilfe`,
  'Bank Fees': `
    bankgebuhren, bankgebuhr, gebuhren, gebuhr, kontofuhrung, kontofuhrungsgebuhren, kontogebuhren,
    bankspesen, spesen, kontofuhrungsgebuhr, kreditkartengebuhr, kreditkartengebuhren, sollzinsen,
    uberziehungszinsen, dispozinsen, bankkosten, geldautomatengebuhren, zinsen & gebuhren, provision,
    kontokosten, kreditzinsen, darlehenszinsen, schuldzinsen, zinsen kredit, zinsen darlehen, zinsaufwand,
    uberweisungsgebuhr, uberweisungsgebuhren, zinsen und spesen, bankzinsen`,
  'Taxes & Government': `
    steuer, steuern, einkommensteuer, kfz steuer, kraftfahrzeugsteuer, finanzamt, behorden, abgaben,
    behorde, bussgeld, bussgelder, strafzettel, grundsteuer, umsatzsteuer, mehrwertsteuer, lohnsteuer,
    sozialversicherung, kirchensteuer, amter, amt, verwaltungsgebuhren, ahv, bussen, gewerbesteuer,
    steuervorauszahlung, sva, steuerrechnung, steuerrechnungen, einkommenssteuer, steuernachzahlung`,
  Tuition: 'studiengebuhren, schulgeld, schulgebuhren, semesterbeitrag, semestergebuhren, kursgebuhren',
  'Other Education': `
    bildung, ausbildung, weiterbildung, schule, studium, fortbildung, uni, universitat, kurse,
    fachliteratur, schulbedarf, nachhilfe`,
  Donations: 'spende, spenden, wohltatigkeit, wohltatige zwecke, kirche',
  Gifts: `
    geschenk, geschenke, weihnachten, weihnachtsgeschenke, geburtstag, geburtstage, geburtstagsgeschenke`,
  'Car Payment': `
    autokredit, leasing, autoleasing, autofinanzierung, leasingrate, kfz leasing, leasingraten, kfz kredit,
    fahrzeugfinanzierung, kfz finanzierung`,
  'Student Loan': `
    studienkredit, studentenkredit, bafog ruckzahlung, studiendarlehen, studentendarlehen, bildungskredit`,
  'Personal Loan': `
    kredit, kredite, darlehen, ratenkredit, ratenkredite, privatkredit, kreditrate, kreditraten,
    kredittilgung, konsumkredit, tilgung, ratenzahlung, ratenzahlungen, darlehensrate, finanzierung,
    ratenkauf`,
  'Credit Card Payment': `
    kreditkarte, kreditkarten, kreditkartenabrechnung, kreditkartenzahlung, kreditkartenausgleich,
    kreditkartenabrechnungen, kreditkartenrechnung`,
  Wages: `
    gehalt, lohn, gehalter, arbeitslohn, arbeitseinkommen, gehaltseingang, nettogehalt, besoldung,
    weihnachtsgeld, urlaubsgeld, salar, bonuszahlung, bezuge`,
  'Interest & Dividends': `
    zinsen, zins, dividende, dividenden, kapitalertrage, zinsertrage, habenzinsen, zinseinnahmen, ertrage,
    kapitaleinkunfte, zinsertrag, zinsgutschrift`,
  'Other Income': `
    einkommen, einnahme, einnahmen, ruckerstattung, ruckerstattungen, erstattung, erstattungen, kindergeld,
    elterngeld, sozialleistungen, arbeitslosengeld, renten, rentenzahlung, mieteinnahmen, mieteinkunfte,
    nebeneinkunfte, steuererstattung, einkunfte, gutschrift, gutschriften, wohngeld, burgergeld, bafog,
    steuerruckerstattung, nebenverdienst, altersrente, geldeingang, geldeingange, staatliche leistungen,
    erhaltene geldgeschenke, verkaufe, steuerruckzahlung, spesenerstattung, spesenruckerstattung`,
  'Account Transfer': `
    umbuchung, umbuchungen, uberweisung, uberweisungen, sparen, ersparnisse, kontoubertrag, ubertrag,
    eigene konten, sparkonto, rucklagen, tagesgeld, ubertrage, spareinlage, spareinlagen, kontoubertrage,
    geldtransfer`,
  Withdrawal: `
    bargeld, barabhebung, barabhebungen, geldautomat, bargeldabhebung, bargeldabhebungen, abhebung,
    abhebungen, bargeldbezug, bargeldauszahlung, barauszahlung, bankomat, barbezug, bargeldbezuge,
    auszahlung, auszahlungen, bancomat, geldautomaten, bareinzahlung, bareinzahlungen`,
  'Other Investments': `
    geldanlage, geldanlagen, investition, investitionen, wertpapiere, aktien, kapitalanlage, kapitalanlagen,
    sparen & investieren, sparen & anlegen, altersvorsorge, fonds, sparplan, wertpapierkauf,
    wertpapiersparplan, anlagen, sparen & anlage, vorsorge, kryptowahrungen, bausparen, bausparvertrag,
    saule 3a, investieren, sparplane, anlage, vermogensaufbau, vermogensbildung, wertpapierhandel,
    riester rente, riester, rurup rente, rurup, private rentenversicherung, private altersvorsorge`,
}
