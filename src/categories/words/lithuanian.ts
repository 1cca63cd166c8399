import type { LanguageWords } from './leaf-words.ts'

/** Lithuanian. */
export const lithuanian: LanguageWords = {
  Groceries: `
    maisto prekes, maisto produktai, prekybos centrai, maisto parduotuves, prekybos centras,
    kasdienes prekes, kepykla`,
  'Restaurants & Bars': `
    restoranai, maitinimas, valgymas ne namuose, restoranas, pietus, kavines ir restoranai,
    maisto pristatymas, kavines restoranai`,
  'Coffee Shops': 'kavines',
  'Fast Food': 'greitas maistas, greitasis maistas',
  'Alcohol & Bars': 'alkoholis, barai, naktinis gyvenimas, baras',
  'Other Food & Dining': 'maistas, gerimai',
  'Gas & Fuel': 'degalai, kuras, degaline, elektromobilio ikrovimas',
  'Public Transit': 'viesasis transportas, autobusai, traukiniai, traukinys, autobusas, bilietai kelionems',
  'Ride Share': 'pavezejimas',
  Parking: 'stovejimas, parkavimas',
  'Other Transportation': `
    transportas, automobilis, automobilio prieziura, automobilio islaikymas, automobilio remontas,
    automobiliai, transporto islaidos, transporto priemones, automobilio islaidos`,
  Clothing: 'drabuziai, avalyne, apranga, batai, mada',
  Electronics: 'kompiuteriai, elektronikos prekes, technika',
  'Home Goods': `
    baldai, namu apyvokos prekes, buitine technika, buities prekes, namu apyvoka, interjeras,
    namu ukio prekes, buitis, ukines prekes`,
  'Other Shopping': `
    apsipirkimas, pirkiniai, knygos, zaislai, parduotuves, pirkimas internetu, prekes, juvelyrika, pirkimai,
    tabakas, cigaretes`,
  Streaming: 'prenumeratos, muzika, televizija, prenumerata',
  'Other Entertainment': `
    pramogos, laisvalaikis, kinas, pomegiai, teatras, renginiai, poilsis, zaidimai, loterijos, koncertai,
    bilietai, spauda`,
  'Rent/Mortgage': 'nuoma, busto paskola, busto kreditas',
  'Other Housing': `
    bustas, namai, busto islaikymas, remontas, nekilnojamasis turtas, busto islaidos, namas, namu prieziura`,
  'Gas & Electric': 'elektros energija, dujos, sildymas, energija',
  Water: 'vanduo',
  'Internet & Cable': 'internetas, kabeline televizija, televizija ir internetas',
  Phone: 'telefonas, rysiai, rysio paslaugos, telekomunikacijos, mobilusis rysys, telefonai',
  Insurance: 'draudimas, draudimai',
  'Other Bills': `
    saskaitos, mokesciai uz busta, komunaliniai, komunalines, saskaitu apmokejimas, reguliarus mokejimai`,
  Doctor: 'gydytojas, ligonine, gydytojai, klinika, poliklinika',
  Pharmacy: 'vaistine, vaistai',
  Dental: 'odontologas, dantu gydymas, odontologija, odontologai, dantu prieziura',
  'Other Healthcare': `
    sveikata, sveikatos prieziura, gydymas, sveikatos paslaugos, akiniai, medicinos paslaugos, veterinaras`,
  Flights: 'skrydziai, lektuvo bilietai, aviabilietai, skrydis, avialinijos',
  Lodging: 'viesbutis, viesbuciai, nakvyne, apgyvendinimas',
  'Other Travel': `
    keliones, atostogos, turizmas, automobiliu nuoma, kelioniu agenturos, automobilio nuoma, komandiruotes`,
  'Gym & Fitness': 'sporto klubas, sportas, sporto klubai, sporto prekes',
  'Hair & Beauty': `
    grozis, kirpykla, asmens prieziura, grozio paslaugos, grozio salonas, kirpyklos, higiena,
    asmenine prieziura, grozio salonai, grozio prekes`,
  Childcare: `
    vaikai, darzelis, vaiku prieziura, aukle, vaiku prekes, prekes vaikams, alimentai, kisenpinigiai,
    vaikas, bureliai`,
  'Bank Fees': `
    banko mokesciai, komisiniai, komisinis mokestis, banku mokesciai, banko paslaugos, palukanos uz paskola,
    sumoketos palukanos, banko mokestis, paslaugu mokesciai bankui, paskolos palukanos,
    palukanos uz paskolas, kredito palukanos`,
  'Taxes & Government': `
    mokesciai, baudos, vmi, sodra, bauda, valstybines institucijos, pajamu mokestis, valstybes paslaugos,
    gyventoju pajamu mokestis`,
  'Other Education': `
    svietimas, mokslas, mokslai, mokykla, kursai, studijos, mokymai, mokymasis, issilavinimas,
    universitetas, vadoveliai`,
  Donations: 'labdara, aukos, parama, auka',
  Gifts: 'dovanos, dovana, geles, sventes, gimtadienis',
  'Personal Loan': `
    paskola, paskolos, vartojimo kreditas, kreditai, lizingas, paskolu grazinimas, paskolos grazinimas`,
  'Credit Card Payment': `
    kreditine kortele, kredito kortele, kreditines korteles mokejimas, kredito korteles padengimas,
    kreditines korteles padengimas`,
  Wages: 'atlyginimas, darbo uzmokestis, alga, premija, atlyginimai',
  'Interest & Dividends': 'palukanos, dividendai, investiciju pajamos, palukanu pajamos',
  'Other Income': `
    pajamos, pensija, ismokos, grazinimas, vaiko pinigai, ismoka, grazinti pinigai, grazinimai, pasalpos,
    iplaukos, stipendija`,
  'Account Transfer': `
    pervedimas, pervedimai, taupymas, santaupos, tarp savo saskaitu, taupomoji saskaita, savo saskaitos`,
  Withdrawal: `
    grynieji, grynuju isemimas, bankomatas, grynuju pinigu isemimas, pinigu isemimas, isgryninimas,
    bankomatai`,
  'Other Investments': `
    investicijos, akcijos, investavimas, taupymas ir investavimas, fondai, pensiju kaupimas, kriptovaliutos,
    vertybiniai popieriai, taupymas ir investicijos, obligacijos, pensiju fondas, pensiju fondai,
    investicinis fondas, investiciniai fondai`,
}
