import type { LanguageWords } from './leaf-words.ts'

/** Italian. */
export const italian: LanguageWords = {
  Groceries: `
    spesa, alimentari, supermercato, supermercati, alimentazione, panificio, panetteria, macelleria,
    ipermercato`,
  'Restaurants & Bars': `
    ristorante, ristoranti, bar & ristoranti, ristorazione, mangiare fuori, pranzo fuori, cena fuori,
    pizzeria, pizzerie, cibo a domicilio, bar e ristoranti, trattoria, mensa, pranzi & cene,
    cibo da asporto, pasti fuori, bar ristoranti, cene fuori, cene, pranzi, cena, pranzo, colazione`,
  'Coffee Shops': 'caffe, caffetteria, caffetterie',
  'Fast Food': 'cibo veloce, paninoteca, tavola calda',
  'Alcohol & Bars': `
    alcolici, enoteca, birreria, aperitivi, locali notturni, aperitivo, vita notturna, birrerie`,
  'Other Food & Dining': 'cibo, pasti, bevande, vitto',
  'Gas & Fuel': `
    benzina, carburanti, rifornimento, stazione di servizio, gasolio, benzinaio, stazioni di servizio,
    ricarica auto elettrica`,
  'Public Transit': `
    trasporto pubblico, trasporti pubblici, mezzi pubblici, treno, treni, metropolitana,
    abbonamento trasporti, biglietti treno, abbonamento mezzi, abbonamento mezzi pubblici`,
  Parking: 'parcheggio, parcheggi, pedaggio, pedaggi, autostrada, telepedaggio, autostrade',
  'Other Transportation': `
    trasporti, trasporto, macchina, veicolo, veicoli, officina, meccanico, mobilita, autofficina,
    noleggio bici`,
  Clothing: 'abbigliamento, scarpe, vestiti, calzature, vestiario',
  Electronics: 'elettronica',
  'Home Goods': `
    mobili, arredamento, elettrodomestici, casalinghi, arredo, casa & arredamento, arredi,
    articoli per la casa`,
  'Gifts & Novelties': 'fiori, fioraio, buoni regalo, buono regalo, carte regalo, fiorista',
  'Other Shopping': `
    acquisti, acquisto, libri, giocattoli, cartoleria, gioielleria, tabaccheria, tabacchi, negozi,
    grandi magazzini, negozio, gioielli, centri commerciali, articoli sportivi, edicola`,
  Streaming: 'abbonamento, abbonamenti, televisione, canone rai, pay tv',
  'Events & Concerts': 'concerti, concerto, eventi, spettacoli, spettacolo, biglietti, musei, teatri',
  Gaming: 'giochi, videogiochi, scommesse, lotteria, gioco',
  'Other Entertainment': `
    tempo libero, intrattenimento, svago, divertimento, sport & tempo libero, divertimenti,
    attivita ricreative, giornali, riviste, tempo libero & sport, passatempi, svaghi`,
  'Rent/Mortgage': `
    affitto, affitti, mutuo, mutui, rata mutuo, rate mutuo, rata del mutuo, locazione, interessi mutuo,
    interessi sul mutuo, interessi del mutuo, rimborso mutuo, rimborso del mutuo`,
  'Home Maintenance': `
    manutenzione casa, fai da te, giardinaggio, ristrutturazione, ferramenta, giardino, riparazioni casa,
    ristrutturazioni, pulizie, colf, pulizia casa, manutenzione della casa`,
  'Other Housing': 'abitazione, spese condominiali, condominio, alloggio & casa, immobili, spese domestiche',
  'Gas & Electric': `
    luce, elettricita, riscaldamento, gas & luce, bolletta luce, bolletta gas, gas & elettricita, corrente,
    gas metano, bolletta della luce, bolletta del gas`,
  Water: "acqua, bolletta acqua, servizio idrico, acquedotto, bolletta dell'acqua",
  'Internet & Cable': 'adsl',
  Phone: `
    cellulare, telecomunicazioni, ricarica telefonica, cellulari, bolletta telefono, comunicazioni,
    ricariche, telefoni`,
  'Trash & Recycling': 'rifiuti, tari, tassa rifiuti, spazzatura, nettezza urbana',
  Insurance: `
    assicurazione, assicurazioni, polizza, polizze, rc auto, banca & assicurazioni, premio assicurativo,
    premi assicurativi, premio assicurazione, premi assicurazione`,
  'Other Bills': `
    bollette, bolletta, utenze, utenza, casa & utenze, spese fisse, casa & bollette, fatture, bollettini`,
  Doctor: `
    medici, ospedale, visita medica, visite mediche, dottore, visite specialistiche, visita specialistica,
    ospedali, dottori`,
  Pharmacy: 'farmaci, medicinali, parafarmacie',
  Dental: 'cure dentali, odontoiatra, odontoiatria, spese dentistiche, ortodonzia',
  Vision: 'ottico, ottica, occhiali, lenti a contatto',
  'Other Healthcare': `
    salute, sanita, spese mediche, benessere, spese sanitarie, cure mediche, veterinari,
    assistenza sanitaria`,
  Flights: 'volo, voli, aereo, biglietti aerei, compagnie aeree, aerei, compagnia aerea',
  Lodging: `
    albergo, alberghi, alloggio, alloggi, pernottamento, pernottamenti, casa vacanze, case vacanza,
    strutture ricettive`,
  'Other Travel': 'viaggio, viaggi, vacanza, vacanze, noleggio auto, ferie, autonoleggio, trasferte',
  'Gym & Fitness': 'palestra, palestre, piscina, attivita sportive, corsi sportivi',
  'Hair & Beauty': `
    parrucchiere, parrucchieri, bellezza, estetista, cosmetici, barbiere, centro estetico, profumeria,
    trucchi`,
  'Other Personal Care': `
    cura personale, cura della persona, cura di se, igiene, cura del corpo, prodotti igienici, lavanderie,
    cura persona, prodotti per la persona, massaggi`,
  'Professional Services': `
    avvocato, commercialista, consulenza, notaio, servizi professionali, spese legali, professionisti,
    consulenze, spese professionali, consulente, servizi finanziari, avvocati, parcelle`,
  Childcare: `
    bambini, figli, asilo, asili, bambino, infanzia, bimbi, neonato, assegno di mantenimento, paghetta, nido`,
  'Other Services': 'servizi, servizio, spedizioni, spese postali, spedizione, trasloco, badante, badanti',
  'Bank Fees': `
    commissioni, spese bancarie, costi bancari, canone conto, commissione, canone carta,
    canone conto corrente, interessi passivi, oneri bancari, costi conto, spese conto,
    interessi & commissioni, canone mensile, spese & interessi, spese conto corrente, interessi prestito,
    interessi sul prestito, interessi finanziamento, interessi a debito, competenze, spese & competenze,
    spese bonifico, spese di bonifico, commissione prelievo, spese prelievo`,
  'Taxes & Government': `
    tassa, tasse, imposte, imposta, tributi, multe, f24, imu, pubblica amministrazione, contributi, pagopa,
    bollo, contravvenzioni, irpef, agenzia delle entrate, sanzioni, dichiarazione dei redditi,
    dichiarazione redditi, cedolare secca, imposte sul reddito, ritenute`,
  Tuition: 'tasse universitarie, tasse scolastiche, rette, iscrizione scuola, retta, iscrizioni',
  'Other Education': `
    istruzione, formazione, scuola, universita, corsi, studi, studio, libri scolastici, educazione,
    materiale scolastico, ripetizioni, spese scolastiche, corso`,
  Donations: 'donazione, donazioni, beneficenza, offerte, onlus, chiesa, offerta',
  Gifts: 'regali, natale, compleanno, compleanni',
  'Car Payment': `
    rata auto, finanziamento auto, prestito auto, rate auto, noleggio a lungo termine,
    noleggio lungo termine, rata macchina`,
  'Student Loan': "prestito studentesco, prestito studenti, prestiti studenteschi, prestito d'onore",
  'Personal Loan': `
    prestito, prestiti, finanziamento, finanziamenti, cessione del quinto, rimborso prestito,
    rimborso prestiti, rimborso del prestito, rimborso finanziamento, rimborso finanziamenti`,
  'Credit Card Payment': `
    carta di credito, saldo carta di credito, addebito carta di credito, estratto conto carta di credito,
    carte di credito, pagamento carta di credito, addebito carte di credito, saldo carta`,
  Wages: `
    stipendio, stipendi, busta paga, tredicesima, retribuzione, emolumenti, redditi da lavoro,
    accredito stipendio, reddito da lavoro, premio di produzione, premio produzione`,
  'Interest & Dividends': `
    interessi, dividendi, cedole, rendite, proventi finanziari, plusvalenze, rendita, interesse, rendimenti,
    guadagni da investimenti`,
  'Other Income': `
    entrata, entrate, reddito, redditi, rimborso, rimborsi, pensioni, bonifici ricevuti, accrediti,
    affitti percepiti, bonifico ricevuto, affitto ricevuto, sussidi, accredito, assegno unico,
    contributi ricevuti, incassi, ricavi, bonifici in entrata, vendite, naspi, disoccupazione,
    affitti ricevuti, bonifico in entrata, affitto percepito, affitto incassato, vincite, vincita, tfr`,
  'Account Transfer': `
    giroconto, giroconti, bonifico, bonifici, trasferimento, trasferimenti, risparmi, risparmio,
    accantonamenti, salvadanaio, conto deposito, girofondi, ricarica carta, ricarica prepagata,
    ricarica carta prepagata, ricariche carte prepagate`,
  Withdrawal: 'prelievo, prelievi, contanti, sportello automatico, denaro contante',
  'Other Investments': `
    investimento, investimenti, risparmio & investimenti, risparmi & investimenti, azioni, fondi, titoli,
    borsa, risparmi e investimenti, criptovalute, previdenza, risparmio e investimenti, pac,
    pensione integrativa`,
}
