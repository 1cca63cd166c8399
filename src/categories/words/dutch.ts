import type { LanguageWords } from './leaf-words.ts'

/** Dutch, of the Netherlands and Belgium. */
export const dutch: LanguageWords = {
  Groceries: `
    boodschappen, supermarkten, levensmiddelen, bakker, slager, voeding, bakkerij, kruidenier, slagerij,
    voedingswaren`,
  'Restaurants & Bars': `
    uit eten, eten buiten de deur, horeca, eetcafe, afhaalmaaltijden, bezorgmaaltijden, uit eten & drinken,
    maaltijdbezorging, buitenshuis eten, eten bestellen, afhalen & bezorgen, restaurantbezoek, lunchen,
    eten & drinken buiten de deur`,
  'Coffee Shops': 'koffie, koffiebar, koffiehuis',
  'Fast Food': 'snackbar, fastfoodrestaurant, frituur',
  'Alcohol & Bars': `
    kroeg, slijterij, slijterijen, borrel, drank, drankjes, alcoholische dranken, uitgaansleven, kroegen`,
  'Other Food & Dining': 'eten, maaltijden, tussendoortjes, dranken',
  'Gas & Fuel': `
    brandstof, benzine, tankstation, opladen auto, brandstofkosten, tankbeurt, laadpaal, brandstoffen,
    elektrisch laden, autobrandstof, benzinestation`,
  'Public Transit': 'openbaar vervoer, trein, treinen, ov chipkaart, treinkaartjes, reizen met ov, ov kosten',
  'Ride Share': 'deelauto, taxivervoer, deelvervoer',
  Parking: 'parkeren, parkeerkosten, parkeergarage, tol, parkeergeld, tolkosten, tolwegen',
  'Other Transportation': `
    vervoer, vervoerskosten, voertuig, voertuigen, mobiliteit, fiets, autoreparatie, vervoermiddelen,
    autoonderhoud, garage & onderhoud, apk, transportkosten, wegenwacht, vervoerkosten`,
  Clothing: 'kleding, schoenen, kleren, kledij, schoeisel',
  Electronics: 'elektronica, elektronika, apparatuur',
  'Home Goods': `
    meubels, inrichting, woninginrichting, huishoudelijke artikelen, huishoudelijke apparaten,
    wonen & inrichting, huisraad, woonaccessoires, witgoed, huishoudelijk, inboedel, meubelen, interieur,
    huishoudelijke apparatuur, meubilair, huishouden, huishouding`,
  'Gifts & Novelties': 'cadeaubon, cadeaubonnen, bloemist, cadeaukaart, cadeaukaarten, bloemen',
  'Other Shopping': `
    winkelen, aankopen, boeken, speelgoed, warenhuis, warenhuizen, webwinkel, winkels, juwelier,
    kantoorartikelen, boekhandel, sportartikelen, aankoop, sieraden, tabak, detailhandel, dierenwinkel,
    kantoorbenodigdheden`,
  Streaming: 'abonnementen, televisie, muziek, streamingdiensten',
  'Events & Concerts': 'concerten, evenementen, voorstellingen, musea, kaartjes, concertkaarten',
  Gaming: 'spellen, loterij, gokken, kansspelen, loterijen, spelletjes, kansspel',
  'Other Entertainment': `
    vrije tijd, vrijetijd, ontspanning, uitgaan, uitjes, bioscoop, sport & vrije tijd, vermaak, cultuur,
    vrijetijdsbesteding, uitstapjes, tijdschriften, dagje uit, sport & hobby, sport & ontspanning,
    verenigingen, contributies, kranten, lidmaatschap, lidmaatschappen, vereniging`,
  'Rent/Mortgage': `
    huur, hypotheek, woninghuur, hypotheeklasten, hypotheekrente, woonlening, huishuur, woonkrediet,
    hypothecaire lening, rente hypotheek, terugbetaling hypotheek`,
  'Home Maintenance': `
    bouwmarkt, klussen, tuin, onderhoud huis, verbouwing, onderhoud woning, doe het zelf, woningonderhoud,
    schoonmaak, schoonmaker, renovatie, poetshulp, reparaties huis`,
  'Other Housing': `
    wonen, huis, woning, woonlasten, huisvesting, vve, servicekosten, woonkosten, woonuitgaven, vastgoed`,
  'Gas & Electric': `
    elektriciteit, gas & elektriciteit, gas & licht, verwarming, stroom, gas water licht, gas water & licht,
    gas water en licht, energierekening, gas & stroom, gas en elektriciteit, elektra, energienota,
    stookolie, aardgas, energieleverancier, gas elektra water, gas water elektra, gas elektriciteit water`,
  Water: 'waterbedrijf, waterrekening, drinkwater, waterkosten, leidingwater, waterleiding',
  'Internet & Cable': 'kabeltelevisie, internetabonnement',
  Phone: 'telefoon, mobiel, telefoonabonnement, telefoonkosten, gsm, bellen, communicatie, telecommunicatie',
  'Trash & Recycling': `
    afval, afvalstoffenheffing, vuilnis, huisvuil, afvalverwerking, afvalinzameling, milieustraat`,
  Insurance: `
    verzekering, verzekeringen, zorgverzekering, autoverzekering, ziektekostenverzekering,
    inboedelverzekering, levensverzekering, reisverzekering, opstalverzekering, verzekeringspremie,
    mutualiteit, ziekenfonds, aansprakelijkheidsverzekering, hospitalisatieverzekering,
    overlijdensrisicoverzekering, woonverzekering, brandverzekering, uitvaartverzekering, schadeverzekering,
    ziektekosten verzekering`,
  'Other Bills': `
    rekeningen, vaste lasten, nutsvoorzieningen, facturen, vaste kosten, nutsbedrijven, nutsvoorziening,
    vaste uitgaven, maandelijkse lasten, vaste lasten overig, overige vaste lasten, factuur,
    huis & vaste lasten`,
  Doctor: 'dokter, huisarts, ziekenhuis, artsen, specialist, ziekenhuizen, huisartsen, doktersbezoek',
  Pharmacy: 'apotheek, medicijnen, geneesmiddelen, medicatie, apothekers',
  Dental: 'tandarts, tandartsen, mondhygienist, tandartskosten, mondzorg',
  Vision: 'bril, lenzen, oogarts',
  'Other Healthcare': `
    gezondheid, zorg, gezondheidszorg, zorgkosten, medische kosten, ziektekosten, medisch, dierenarts,
    eigen risico, fysiotherapie, fysiotherapeut`,
  Flights: `
    vlucht, vluchten, vliegtickets, luchtvaartmaatschappij, vliegreizen, vliegtuig, luchtvaartmaatschappijen`,
  Lodging: `
    accommodatie, overnachting, overnachtingen, verblijf, vakantiehuis, logies, vakantiewoning, overnachten`,
  'Other Travel': `
    vakantie, reizen, reis, reiskosten, autohuur, reisbureau, zakenreis, autoverhuur, weekendje weg,
    huurauto, citytrip`,
  'Gym & Fitness': `
    sportschool, sporten, sportclub, fitnessclub, sportabonnement, sportverenigingen, sportvereniging`,
  'Hair & Beauty': `
    kapper, schoonheidssalon, schoonheid, uiterlijke verzorging, schoonheidsspecialist, kapsalon, uiterlijk,
    schoonheidsverzorging`,
  'Other Personal Care': `
    drogist, drogisterij, verzorging, lichaamsverzorging, stomerij, wasserette, verzorgingsproducten,
    drogisterijen, drogisten, wasserij`,
  'Professional Services': `
    advocaat, boekhouder, juridische kosten, advies, notaris, professionele diensten, belastingadviseur,
    boekhouding, advieskosten, administratiekantoor, zakelijke dienstverlening`,
  Childcare: `
    kinderopvang, kinderen, oppas, kinderdagverblijf, kinderalimentatie, alimentatie, zakgeld, bso, opvang,
    babysit, onderhoudsgeld, peuterspeelzaal`,
  'Other Services': `
    diensten, dienst, dienstverlening, verzendkosten, portokosten, postzegels, verhuizing, verhuizen,
    postkosten`,
  'Bank Fees': `
    kosten bank, rentekosten, betaalde rente, provisies, debetrente, kosten betaalrekening, betaalpakket,
    bankrekening kosten, rente & bankkosten, creditcardkosten, bankdiensten, transactiekosten,
    rente & kosten, financiele kosten, bank & kosten, rente lening, rente leningen, rente op lening,
    rente krediet, kosten & rente, rente roodstand, kosten geldopname, kosten overboeking`,
  'Taxes & Government': `
    belasting, belastingen, gemeentebelasting, wegenbelasting, inkomstenbelasting, belastingdienst, boete,
    overheid, motorrijtuigenbelasting, gemeente, btw, waterschap, waterschapsbelasting, gemeentebelastingen,
    onroerende voorheffing, personenbelasting, overheidsinstanties, sociale bijdragen, verkeersboete,
    waterschapsbelastingen, heffingen, onroerendezaakbelasting`,
  Tuition: `
    collegegeld, schoolgeld, inschrijvingsgeld, lesgeld, schoolkosten, studiekosten, ouderbijdrage,
    collegegelden`,
  'Other Education': `
    onderwijs, opleiding, studie, cursussen, opleidingen, cursus, schoolspullen, studieboeken, schoolboeken,
    bijles`,
  Donations: `
    giften, goede doelen, goed doel, donatie, liefdadigheid, schenkingen, kerk, schenking,
    kerkelijke bijdrage`,
  Gifts: 'cadeautjes, sinterklaas, verjaardag, verjaardagen, geschenken, kerst, kerstcadeaus, feestdagen',
  'Car Payment': `
    autolening, private lease, leaseauto, lease auto, autolease, autofinanciering, lening auto, leasekosten,
    auto lening`,
  'Student Loan': 'studieschuld, studielening, aflossing studieschuld, studieleningen, studieschulden',
  'Personal Loan': `
    lening, leningen, krediet, aflossing, aflossingen, kredieten, afbetaling, lenen, terugbetaling lening,
    terugbetaling leningen, terugbetaling krediet, terugbetaling schuld`,
  'Credit Card Payment': `
    creditcard, creditcardbetaling, creditcardafrekening, kredietkaart, creditcardbetalingen,
    kredietkaarten, incasso creditcard, afrekening creditcard`,
  Wages: `
    salaris, loon, inkomen uit werk, vakantiegeld, salarissen, dertiende maand, lonen, bezoldiging,
    inkomsten uit werk, nettoloon, eindejaarspremie, wedde`,
  'Interest & Dividends': `
    rente, spaarrente, creditrente, beleggingsinkomsten, interesten, renteopbrengsten, rentebaten`,
  'Other Income': `
    inkomen, inkomsten, terugbetaling, terugbetalingen, toeslagen, toeslag, uitkering, uitkeringen,
    kinderbijslag, pensioen, aow, declaraties, belastingteruggave, terugbetaald, huurinkomsten, zorgtoeslag,
    restitutie, vergoeding, vergoedingen, huurtoeslag, onkostenvergoeding, kinderopvangtoeslag, teruggave,
    bijschrijvingen, studiefinanciering, neveninkomsten, retouren, pensioenuitkering, verkopen,
    onkostenvergoedingen, bijschrijving, kindgebonden budget, groeipakket, terugstorting,
    belastingteruggaaf, schenking ontvangen, tegemoetkoming, geld terug`,
  'Account Transfer': `
    overboeking, overboekingen, spaargeld, spaarrekening, eigen rekening, overschrijving, overschrijvingen,
    eigen rekeningen, tussen eigen rekeningen, spaarpot, spaarrekeningen, buffer, spaaropdracht`,
  Withdrawal: `
    contant, geldopname, pinautomaat, contanten, opname, geldopnemen, pinopname, geldafhaling, geldopnamen,
    geld opnemen, cashopname, geldafhalingen`,
  'Other Investments': `
    beleggen, beleggingen, aandelen, sparen & beleggen, sparen en beleggen, belegging, pensioensparen,
    effecten, pensioenopbouw, investeringen, pensioenpremie, beleggingsrekening, sparen & beleggingen,
    investering, lijfrente, beleggingsfondsen, fondsen, effectentransacties, aankoop effecten,
    beleggingsfonds, pensioen opbouw`,
}
