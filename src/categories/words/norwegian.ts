import type { LanguageWords } from './leaf-words.ts'

/** Norwegian. */
export const norwegian: LanguageWords = {
  Groceries: `
    dagligvarer, matvarer, matbutikk, dagligvare, bakeri, matbutikker, dagligvarebutikk, dagligvarehandel`,
  'Restaurants & Bars': `
    uteservering, spise ute, restaurantbesok, kafe og restaurant, kafe & restaurant, restauranter,
    uteliv og restaurant, spisesteder, serveringssteder`,
  'Coffee Shops': 'kaffebar, kaffebarer',
  'Fast Food': 'gatekjokken, hurtigmat',
  'Alcohol & Bars': 'vinmonopol, ol og vin, utesteder',
  'Other Food & Dining': 'drikke, snop',
  'Gas & Fuel': 'drivstoff, bensinstasjon, bensinstasjoner, elbillading, lading',
  'Public Transit': `
    kollektivtransport, tog, kollektivt, kollektivreiser, trikk, ferge, t bane, manedskort kollektiv`,
  'Ride Share': 'drosje',
  Parking: 'bompenger, bom, bomring',
  'Other Transportation': `
    kjoretoy, bilverksted, bilhold, verksted, bilvedlikehold, reise og transport, bilutgifter, bildeler,
    sykkel, bat, eu kontroll, motorsykkel`,
  Clothing: 'klaer, sko, klesbutikk',
  Electronics: 'datautstyr, elektronikk, programvare',
  'Home Goods': 'interior, husholdningsartikler, hvitevarer, innbo, husholdningsvarer, husholdning',
  'Other Shopping': `
    netthandel, boker, innkjop, kjopesenter, butikk, leker, varehus, handel, sportsutstyr,
    sport og fritidsutstyr, andre kjop, gullsmed, bokhandel, butikker, varekjop`,
  Streaming: 'abonnementer, strommetjenester, stromming, musikk, fjernsyn, medier',
  'Other Entertainment': `
    underholdning, fornoyelser, opplevelser, aviser, spill, tipping, arrangementer, billetter, foreninger,
    medlemskap, sport og fritid`,
  'Rent/Mortgage': `
    husleie, boliglan, leie, husleie/boliglan, boligleie, rammelan, renter boliglan, boliglansrenter`,
  'Other Housing': `
    bolig, hjem, fellesutgifter, felleskostnader, oppussing, hage, byggevarer, borettslag, boutgifter,
    boligutgifter, hytte, byggevare, fast eiendom`,
  'Gas & Electric': 'stromregning, nettleie, oppvarming, elektrisitet, fyring',
  Water: 'vann, vannavgift',
  'Internet & Cable': 'internett, fiber',
  Phone: `
    mobilabonnement, telekommunikasjon, kommunikasjon, telefonabonnement, tele og internett, tele og data`,
  Insurance: `
    forsikring, forsikringer, bilforsikring, reiseforsikring, innboforsikring, livsforsikring,
    husforsikring, helseforsikring, barneforsikring, dyreforsikring, personforsikring, trafikkforsikring`,
  'Other Bills': `
    regninger, faste utgifter, regning, avtalegiro, kommunale avgifter, faste kostnader, fakturaer,
    fagforening, fagforeningskontingent`,
  Doctor: 'lege, legebesok, sykehus, fastlege, leger, legevakt',
  Pharmacy: 'medisiner, medisin, apotekvarer, legemidler',
  Dental: 'tannlege, tannhelse, tannlegebesok, tannleger, tannregulering',
  'Other Healthcare': `
    helse, helsetjenester, briller, dyrlege, velvaere, helseutgifter, fysioterapi, kjaeledyr og veterinaer,
    behandling`,
  Flights: 'fly, flyreiser, flybilletter, flybillett, flyselskap, flyreise, flyselskaper',
  Lodging: 'overnatting, hotellopphold',
  'Other Travel': 'reiser, leiebil, reisebyra, bilutleie, reiseutgifter, pakkereiser, turisme, jobbreise',
  'Gym & Fitness': 'trening, treningssenter, idrett, treningssentre',
  'Hair & Beauty': `
    skjonnhet, hudpleie, kosmetikk, sminke, kropp og velvaere, velvaere og skjonnhet, kroppspleie,
    personlig hygiene, pleie`,
  Childcare: `
    barnehage, sfo, barnepass, barnehage/sfo, barnebidrag, ukepenger, barneutstyr, babyutstyr, barnevakt,
    lommepenger`,
  'Bank Fees': `
    gebyr, gebyrer, bankgebyrer, renter og gebyrer, kortgebyr, bankgebyr, renter & gebyrer, renteutgifter,
    bankomkostninger, laneomkostninger, purregebyr, renter lan, renter pa lan, lanerenter, gjeldsrenter`,
  'Taxes & Government': `
    restskatt, offentlige avgifter, kommune, eiendomsskatt, avgifter til staten, offentlige gebyrer,
    arsavgift bil, forskuddsskatt, trafikkforsikringsavgift, merverdiavgift, offentlig, det offentlige`,
  'Other Education': `
    utdanning, skole, utdannelse, skolepenger, studieavgift, laereboker, semesteravgift, skolemateriell`,
  Donations: `
    veldedighet, bidrag til veldedighet, innsamling, stotte til veldedighet, gaver til veldedige formal,
    veldedige formal, veldedige organisasjoner, fadderbarn`,
  Gifts: 'gaver, gave, julegaver, blomster, bursdagsgaver, bursdag, gavekort',
  'Personal Loan': `
    forbrukslan, laneavdrag, avdrag, nedbetaling, gjeld, kreditt, gjeldsbetaling, lanekassen,
    tilbakebetaling av lan, tilbakebetaling lan, nedbetaling av lan`,
  'Credit Card Payment': `
    kredittkort, kredittkortregning, kredittkortbetaling, kredittkortfaktura, kredittkortgjeld`,
  Wages: 'lonn, lonnsinntekt, feriepenger, lonnsutbetaling, lonninger, lonnsinntekter',
  'Interest & Dividends': `
    renter, utbytte, renteinntekter, renteinntekt, kapitalinntekter, aksjeutbytte, kapitalinntekt,
    innskuddsrenter, avkastning`,
  'Other Income': `
    inntekt, inntekter, refusjon, barnetrygd, tilbakebetaling, skattepenger, refusjoner, trygd,
    leieinntekter, stipend, innbetaling, innbetalinger, skatt tilbake, stonad, stotte, salg, ekstrainntekt,
    utleieinntekter, innskudd, refundert, trygder og stonader, penger inn, tilbakebetalinger,
    refunderte utlegg, skatt til gode, tilgodeskatt, pensjon, alderspensjon, dagpenger, foreldrepenger,
    sykepenger, uforetrygd`,
  'Account Transfer': `
    overforinger, sparing, egne kontoer, mellom egne kontoer, sparekonto, kontoregulering, bufferkonto,
    sparepenger, egen konto`,
  Withdrawal: 'kontantuttak, minibank, uttak, minibankuttak, minibanker',
  'Other Investments': `
    aksjer, pensjonssparing, sparing og investering, sparing & investering, fondssparing, aksjesparekonto,
    verdipapirer, sparing og investeringer, sparing & investeringer, bsu, pensjon og sparing,
    investeringer og sparing, krypto`,
}
