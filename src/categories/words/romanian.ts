import type { LanguageWords } from './leaf-words.ts'

/** Romanian. */
export const romanian: LanguageWords = {
  Groceries: `
    alimente, cumparaturi alimentare, bacanie, supermarketuri, alimentare, magazin alimentar, brutarie,
    piata, macelarie`,
  'Restaurants & Bars': 'mancare in oras, iesit la masa, livrare mancare, pranz, mese in oras',
  'Coffee Shops': 'cafenea, cafenele, cafea',
  'Alcohol & Bars': 'bauturi alcoolice, baruri, cluburi',
  'Other Food & Dining': 'mancare, bauturi',
  'Gas & Fuel': 'combustibil, benzinarie, motorina, benzinarii, alimentare masina',
  'Public Transit': 'autobuz, trenuri, metrou, abonament transport public, cfr, bilete de tren, bilete tren',
  Parking: 'parcare, taxe de drum, rovinieta, parcari, taxa drum',
  'Other Transportation': `
    masina, intretinere auto, service auto, autovehicul, reparatii auto, intretinere masina, autoturism`,
  Clothing: 'imbracaminte, haine, incaltaminte, pantofi',
  Electronics: 'electronice, calculatoare, gadgeturi',
  'Home Goods': `
    mobila, electrocasnice, articole pentru casa, decoratiuni, articole casnice, obiecte casnice,
    produse de curatenie, amenajari`,
  'Other Shopping': `
    cumparaturi, carti, jucarii, magazine online, librarie, bijuterii, papetarie, comert, tutun, tigari`,
  Streaming: 'abonamente, televiziune, muzica, abonament',
  'Other Entertainment': `
    distractie, divertisment, timp liber, cinematograf, recreere, evenimente, pasiuni, teatru, concerte,
    spectacole, jocuri, relaxare, bilete, iesiri`,
  'Rent/Mortgage': 'chirie, credit ipotecar, rata casa, ipoteca, chirii, rata credit ipotecar, chiria',
  'Other Housing': 'locuinta, intretinere, gospodarie, renovare, reparatii, gradina, imobiliare, bricolaj',
  'Gas & Electric': 'curent, gaze, electricitate, incalzire, lumina',
  Water: 'apa',
  'Internet & Cable': 'cablu',
  Phone: 'telecomunicatii, comunicatii, factura telefon, abonament telefon, telefoane',
  Insurance: 'asigurare, asigurari, rca',
  'Other Bills': 'facturi, utilitati, cheltuieli fixe, plata facturilor',
  Doctor: 'consultatii, consultatie, doctori, spitale, clinici, medic, medici',
  Pharmacy: 'farmacie, farmacii',
  Dental: 'stomatologie, dentisti',
  'Other Healthcare': 'sanatate, ingrijire medicala, ochelari, optica medicala, medicale',
  Flights: 'bilete de avion, zboruri, bilete avion, companii aeriene, zbor',
  Lodging: 'cazare, hoteluri, cazari',
  'Other Travel': `
    calatorii, vacanta, calatorie, vacante, inchirieri auto, excursii, inchiriere masina, concediu,
    deplasari`,
  'Gym & Fitness': 'abonament sala, articole sportive, sporturi, sala, sala de fitness, sala de sport',
  'Hair & Beauty': `
    frumusete, coafor, cosmetice, frizerie, ingrijire personala, frizer, infrumusetare, igiena`,
  Childcare: `
    copii, gradinita, cresa, copil, bona, pensie alimentara, bebelus, bani de buzunar, after school`,
  'Bank Fees': `
    comisioane, taxe bancare, dobanzi platite, administrare cont, dobanzi si comisioane, servicii bancare,
    dobanda credit, dobanzi credite, dobanzi credit, dobanzi la credite, dobanda la credit,
    dobanda card de credit`,
  'Taxes & Government': `
    impozite, impozit, amenzi, anaf, amenda, stat, contributii sociale, institutii publice`,
  'Other Education': `
    educatie, scoala, cursuri, studii, taxe scolare, rechizite, universitate, meditatii, taxa scolara,
    carti si educatie, formare profesionala, facultate, taxa de scolarizare`,
  Donations: 'donatii, caritate, biserica',
  Gifts: 'cadouri, cadou, flori, craciun, aniversari',
  'Personal Loan': `
    imprumut, credite, imprumuturi, credit de nevoi personale, rambursare credit, plata credit,
    credit de consum, datorii, rambursare imprumut, rambursari credite, rambursari imprumuturi,
    rambursare rata`,
  'Credit Card Payment': `
    card de credit, plata card de credit, rambursare card de credit, carduri de credit,
    alimentare card de credit, plata cardului de credit`,
  Wages: 'salariu, salarii, venit salarial, prima salariala, venituri salariale, bonusuri, tichete de masa',
  'Interest & Dividends': 'dobanzi, dobanda, venituri din investitii, castiguri din investitii',
  'Other Income': `
    venit, venituri, rambursare, pensie, alocatie, rambursari, incasari, chirie incasata, incasare,
    ajutor social, bani primiti, bursa studii, indemnizatie, returnari, pensii, transferuri primite, somaj,
    restituire, vanzari, ramburs, indemnizatii, alocatii`,
  'Account Transfer': `
    transferuri, economii, virament, conturi proprii, economisire, intre conturile proprii, intre conturi,
    viramente`,
  Withdrawal: 'numerar, retrageri, retragere, bancomate',
  'Other Investments': `
    investitii, actiuni, economii si investitii, fonduri, titluri de stat, investitie, bursa,
    pensie privata, pilonul iii, criptomonede, economii & investitii, obligatiuni, pensie facultativa,
    economisire si investitii`,
}
