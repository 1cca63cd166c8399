import type { LanguageWords } from './leaf-words.ts'

/** Danish. */
export const danish: LanguageWords = {
  Groceries: 'supermarked, madvarer, fodevarer, supermarkeder, kobmand, bager, slagter, kolonial',
  'Restaurants & Bars': `
    restaurantbesog, spise ude, mad ude, cafebesog, udespisning, frokostordning, ude at spise,
    cafe og restaurant`,
  'Coffee Shops': 'cafeer',
  'Fast Food': 'polsevogn, grillbar, burgerbar',
  'Alcohol & Bars': 'vaertshus, natteliv, byture, bytur, spiritus, vin',
  'Other Food & Dining': 'mad, drikkevarer, slik, kiosk & snacks',
  'Gas & Fuel': 'braendstof, tankstationer, opladning af elbil, elbil opladning, benzintank',
  'Public Transit': `
    offentlig transport, kollektiv trafik, toget, pendlerkort, offentlig trafik, rejsekort, faerge,
    kollektiv transport, togbilletter, billetter til tog`,
  'Ride Share': 'taxa & samkorsel, taxa og samkorsel, taxaer, taxakorsel, samkorsel',
  Parking: 'broafgift, parkeringsafgift, p afgift, parkeringsbilletter, broafgifter, vejafgift',
  'Other Transportation': `
    koretoj, biludgifter, bilvaerksted, vaerksted, koretojer, autovaerksted, bilvask, transportudgifter,
    cykler, vaerkstedsbesog, bilsyn, reservedele, vejhjaelp, transportmidler, korsel`,
  Clothing: 'toj, beklaedning, fodtoj',
  Electronics: 'hardware & elektronik, computere, computerudstyr, it udstyr, telefon & computer udstyr',
  'Home Goods': `
    boligindretning, boligudstyr, hvidevarer, indretning, indbo, husholdningsapparater, isenkram,
    kokkenudstyr, rengoringsmidler, inventar, boliginterior, rengoringsartikler`,
  'Other Shopping': `
    indkob, onlinekob, boger, legetoj, internethandel, stormagasin, internetkob, butiksindkob, nethandel,
    boghandel, kontorartikler, smykker, stormagasiner, varehuse, hobbyartikler, kioskvarer`,
  Streaming: 'medielicens, streamingtjeneste, tv pakke, licens, tv pakker',
  'Other Entertainment': `
    fornojelser, forlystelser, biograf, fritidsinteresser, biografen, oplevelser, koncerter, koncert,
    kontingent, kontingenter, spil, begivenheder, hobbyer, biografer, museer, forening`,
  'Rent/Mortgage': `
    husleje, realkredit, realkreditlan, leje af bolig, huslejer, boligydelse, andelsboliglan,
    realkreditydelse, ejendomslan, prioritetslan, husleje/boliglan, prioritetsydelse, leje`,
  'Other Housing': `
    boligudgifter, ejerforening, faellesudgifter, grundejerforening, byggemarked, boligforbedring,
    boligforbedringer, vedligeholdelse, boligforening, boliger, handvaerker, gor det selv, istandsaettelse,
    handvaerkere, sommerhus, rengoringshjaelp, byggematerialer, haveartikler, ejerudgift, ejerudgifter`,
  'Gas & Electric': `
    elregning, varmeregning, fjernvarme, opvarmning, el og gas, el & gas, elektricitet, gas & varme,
    naturgas, el/vand/varme, elforbrug, forsyning af el, el gas & vand, el vand & varme, el varme & vand,
    vand varme & el`,
  Water: 'vand, vandafgift, vandregning, vandforsyning',
  'Internet & Cable': 'fibernet, internetforbindelse',
  Phone: 'mobilregning, teleudgifter, telefonregning, mobiltelefoni',
  Insurance: `
    ulykkesforsikring, indboforsikring, sygeforsikring, ansvarsforsikring, rejseforsikring,
    familieforsikring, dyreforsikringer, sundhedsforsikring, kaeledyrsforsikring, a kasse`,
  'Other Bills': `
    faste udgifter, forbrugsafgifter, betalingsservice, forsyning, faste omkostninger, forsyningsselskaber,
    forsyninger, forbrugsudgifter, husstandsregninger, girokort, andre faste udgifter,
    ovrige faste udgifter, fagforeninger, fagforening & a kasse, a kasse & fagforening`,
  Doctor: 'laege, speciallaege, laeger, sygehus, laegebesog, laegehjaelp',
  Pharmacy: 'apoteket, receptmedicin, medicinudgifter, handkobsmedicin',
  Dental: 'tandlaege, tandpleje, tandlaeger, tandlaegebesog, tandlaegeregning',
  'Other Healthcare': `
    sundhed, sundhedspleje, behandlinger, dyrlaege, sygdom, kiropraktor, fysioterapeut, sundhedsudgifter,
    sygesikring`,
  Flights: 'flyrejser, flyrejse, flybillet, flyselskaber, flyselskab',
  Lodging: `
    hotelophold, overnatning, hoteller, feriebolig, hotelovernatning, sommerhusleje, overnatninger,
    campingplads`,
  'Other Travel': `
    rejser, rejse, ferierejser, billeje, ferierejse, rejsebureau, biludlejning, rejseudgifter,
    forretningsrejse, ferier, storbyferie, lejebil, rejsebureauer, charterferie, udlandsrejser`,
  'Gym & Fitness': `
    motion, idraet, traening, sportsklub, sportsaktiviteter, fitnesscentre, idraetsforening, motionscenter`,
  'Hair & Beauty': 'skonhed, skonhedspleje, personlig pleje, frisorer',
  Childcare: `
    born, bornepasning, daginstitution, bornehave, vuggestue, institution, institutioner, pasning, dagpleje,
    borneudstyr, babysitning, bornetoj, bornebidrag, dagpasning, lommepenge, bornehave/vuggestue,
    borneopsparing til born`,
  'Bank Fees': `
    bankomkostning, renteudgift, kortgebyrer, rykkergebyr, laneomkostning, bankudgifter, renter/gebyrer,
    morarenter, renteudgifter, renter lan, renter af lan, laneomkostninger`,
  'Taxes & Government': `
    skat, bode, boder, ejendomsskat, vaegtafgift, gronafgift, grundskyld, afgifter, ejerafgift,
    ejendomsvaerdiskat, parkeringsbode, parkeringsboder, statsafgifter, restskat, indkomstskat, b skat`,
  'Other Education': `
    uddannelse, undervisning, skoler, studieboger, efterskole, privatskole, hojskole, skoleudgifter,
    skolepenge, folkehojskole, studiemateriale`,
  Donations: `
    velgorenhed, bidrag & velgorenhed, velgorende formal, indsamling, stotte & velgorenhed, indsamlinger,
    nodhjaelp`,
  Gifts: 'fodselsdagsgaver, gaveindkob, fodselsdag, fodselsdage, konfirmation',
  'Personal Loan': `
    forbrugslan, laneydelse, banklan, gaeld, studiegaeld, tilbagebetaling af lan, boliglan afdrag,
    laneydelser, gaeldsafvikling, bilfinansiering, kassekredit, kviklan, afdrag, afdrag pa lan`,
  'Credit Card Payment': 'kreditkortbetaling, kreditkortregning, kreditkortgaeld, kreditkortbetalinger',
  Wages: 'lonindkomst, feriepenge, lonudbetaling, lonoverforsel, lonindtaegt',
  'Interest & Dividends': `
    renteindtaegter, udbytte, aktieudbytte, kapitalindkomst, renteindtaegt, renteindkomst, afkast, udbytter,
    investeringsafkast, indlansrenter`,
  'Other Income': `
    indtaegt, indtaegter, indkomst, bornepenge, borne og ungeydelse, tilbagebetaling, overskydende skat,
    dagpenge, refusion, boligstotte, kontanthjaelp, refusioner, lejeindtaegter, bornecheck, folkepension,
    indbetaling, indbetalinger, lejeindtaegt, refundering, refunderinger, sygedagpenge, borneydelse,
    offentlige ydelser, skat retur, tilskud, udbetalinger fra det offentlige, bornetilskud,
    overskydende skat tilbage, su udbetaling, dagpenge fra a kasse`,
  'Account Transfer': `
    overforsel, overforsler, opsparing, egne konti, mellem egne konti, opsparingskonto, bufferopsparing,
    kontooverforsel, budgetkonto, kontooverforsler, borneopsparing, pengeoverforsel`,
  Withdrawal: `
    kontanthaevning, haevninger, haevning, pengeautomat, kontanthaevninger, haeveautomat, pengeautomater`,
  'Other Investments': `
    investeringer & opsparing, pension & opsparing, vaerdipapirer, opsparing & investering,
    opsparing og investering, investeringsforeninger, pensionsopsparing, pensionsindbetaling, ratepension,
    aldersopsparing, opsparing & pension, opsparing og pension, aktiesparekonto, obligationer,
    pensionsindbetalinger`,
}
