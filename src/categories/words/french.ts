import type { LanguageWords } from './leaf-words.ts'

/** French, of France, Belgium, Switzerland and Canada. */
export const french: LanguageWords = {
  Groceries: `
    courses, alimentation, epicerie, supermarche, hypermarche, superette, boulangerie, boucherie,
    grande surface, marche, depanneur, alimentaire`,
  'Restaurants & Bars': `
    resto, restauration, repas au restaurant, repas a l'exterieur, sorties restaurant, livraison de repas,
    cantine, dejeuner, brasserie, traiteur, diner`,
  'Coffee Shops': 'salon de the, cafeteria',
  'Fast Food': 'restauration rapide, sandwicherie',
  'Alcohol & Bars': 'alcool, vins & spiritueux, boissons, cave a vin, caviste',
  'Other Food & Dining': 'nourriture, repas, autres alimentation, manger & boire',
  'Gas & Fuel': `
    essence, carburant, station service, gazole, recharge electrique, recharge vehicule electrique`,
  'Public Transit': `
    transports publics, abonnement transport, rer, tramway, titres de transport, transports en commun,
    transport en commun`,
  'Ride Share': 'vtc, covoiturage',
  Parking: 'stationnement, peage, frais de stationnement',
  'Other Transportation': `
    vehicule, voiture, deplacements, moto, mobilite, frais de transport, frais auto, frais voiture,
    frais de vehicule, controle technique, location de velo`,
  Clothing: 'vetement, habillement, chaussures, habits, pret a porter',
  Electronics: 'electronique, informatique, ordinateurs, logiciels, image & son, telephonie & multimedia',
  'Home Goods': `
    meubles, ameublement, mobilier, electromenager, equipement maison, decoration, equipement de la maison,
    deco, articles menagers, produits menagers, amenagement, equipement menager`,
  'Gifts & Novelties': 'fleurs, fleuriste, carte cadeau, cartes cadeaux',
  'Other Shopping': `
    achats, livres, librairie, jouets, bijoux, bijouterie, papeterie, fournitures de bureau,
    vie quotidienne, articles de sport, tabac, presse & tabac, magasins, vente a distance, commerces,
    jeux & jouets, depenses courantes`,
  Streaming: 'musique, video a la demande, vod, redevance tv, tele, livres films & musique',
  'Events & Concerts': 'spectacle, billetterie, evenement, musees, sorties culturelles',
  Gaming: 'jeux, jeu video, loterie, paris sportifs, loto',
  'Other Entertainment': `
    loisir, divertissement, sorties, passe temps, sports & loisirs, activites, presse, journaux,
    livres & magazines`,
  'Rent/Mortgage': `
    loyer, pret immobilier, credit immobilier, emprunt immobilier, hypotheque, pret hypothecaire,
    credit hypothecaire, remboursement pret immobilier, logement loyer, interets d'emprunt immobilier`,
  'Home Maintenance': `
    bricolage, travaux, entretien maison, jardinage, jardin, entretien du logement, reparations maison,
    entretien & reparation, femme de menage, entretien de la maison, quincaillerie, aide menagere`,
  'Other Housing': `
    logement, maison, habitation, immobilier, charges de copropriete, copropriete, frais de copropriete,
    domicile, residence`,
  'Gas & Electric': 'electricite, gaz, chauffage, fioul, eau gaz electricite, mazout',
  Water: "eau, facture d'eau",
  Phone: 'telephonie, abonnements & telephonie, abonnements et telephonie, portable, cellulaire',
  'Trash & Recycling': 'ordures menageres, dechets, recyclage, poubelles, enlevement des ordures',
  Insurance: `
    assurance, mutuelle, complementaire sante, prevoyance, caisse maladie, banque & assurance,
    prime d'assurance`,
  'Other Bills': 'charges, facture, abonnements & factures, frais fixes, services publics, frais courants',
  Doctor: 'medecin, hopital, docteur, generaliste, consultations, specialiste, hopitaux, clinique',
  Pharmacy: 'medicaments, parapharmacie',
  Dental: 'dentiste, soins dentaires, orthodontie, frais dentaires',
  Vision: 'opticien, optique, lunettes, ophtalmologue, ophtalmo, lentilles',
  'Other Healthcare': `
    sante, soins medicaux, frais medicaux, frais de sante, soins de sante, veterinaire, soins & sante,
    kinesitherapeute, kine`,
  Flights: 'vol, avion, compagnie aerienne, transport aerien',
  Lodging: 'hebergement, hotellerie, location de vacances, logement vacances, camping, gite',
  'Other Travel': `
    voyage, vacances, tourisme, location de voiture, location voiture, week end, sejour,
    location de vehicule, loisirs & voyages`,
  'Gym & Fitness': 'remise en forme, activites sportives, equipement sportif',
  'Hair & Beauty': 'coiffure, beaute, cosmetique, esthetique, maquillage, parfumerie, estheticienne',
  'Other Personal Care': 'bien etre, pressing, blanchisserie, laverie, soins',
  'Professional Services': `
    avocat, comptable, frais juridiques, honoraires, notaire, services professionnels, conseil,
    frais de notaire, services financiers, comptabilite, frais d'avocat, frais professionnels`,
  Childcare: `
    enfants, creche, garderie, nounou, assistante maternelle, bebe, pension alimentaire, argent de poche,
    frais de garde, scolarite & garde d'enfants`,
  'Other Services': `
    frais postaux, poste, affranchissement, aide a domicile, demenagement, envoi & expedition`,
  'Bank Fees': `
    frais bancaires, frais, agios, cotisation carte, cotisation carte bancaire, services bancaires,
    interets debiteurs, banque, cotisation bancaire, incidents de paiement, operations bancaires,
    interets d'emprunt, interets de pret, interets credit, interets du credit, interets et frais,
    frais de retrait`,
  'Taxes & Government': `
    impot, amende, contraventions, tva, administration, csg, urssaf, cotisations sociales, gouvernement,
    prelevements sociaux, impot sur le revenu, cotisation retraite`,
  Tuition: `
    frais de scolarite, frais scolaires, frais d'inscription, scolarite, frais universitaires,
    droits d'inscription`,
  'Other Education': `
    etudes, ecole, formation, fournitures scolaires, enseignement, cours, universite, soutien scolaire,
    livres scolaires`,
  Donations: 'don, charite, associations, oeuvres caritatives, bienfaisance',
  Gifts: 'cadeau, cadeaux, noel, anniversaire',
  'Car Payment': `
    credit auto, pret auto, credit automobile, pret automobile, loa, location longue duree, credit voiture,
    pret voiture, location avec option d'achat`,
  'Student Loan': 'pret etudiant, credit etudiant',
  'Personal Loan': `
    pret, credit a la consommation, emprunt, credit conso, remboursement emprunt, remboursement de pret,
    remboursement credit, remboursement de credit, mensualite credit, credit renouvelable,
    remboursement pret, remboursement de prets, remboursement d'emprunt, remboursement d'emprunts,
    remboursement de dettes`,
  'Credit Card Payment': `
    paiement carte de credit, carte de credit, paiement de carte de credit, remboursement carte de credit,
    carte a debit differe, debit differe, releve carte de credit, debit mensuel carte,
    prelevement carte de credit, debit mensuel carte bleue`,
  Wages: `
    salaire, paie, paye, remuneration, revenus du travail, revenus d'activite, prime de fin d'annee,
    treizieme mois`,
  'Interest & Dividends': `
    interet, revenus de placement, revenus financiers, plus values, revenus d'epargne, revenus du capital,
    revenus de l'epargne`,
  'Other Income': `
    revenu, remboursement, allocations, retraite, loyers percus, chomage, autres rentrees,
    rentrees d'argent, caf, entrees d'argent, loyers recus, avoirs, recettes, ventes,
    subventions, prestations sociales, credit d'impot, prime d'activite, indemnite, indemnites journalieres`,
  'Account Transfer': `
    virement, epargne, transferts, mouvements internes, mouvements internes crediteurs,
    mouvements internes debiteurs, livret, economies`,
  Withdrawal: 'retrait, especes, distributeur, liquide, guichet automatique',
  'Other Investments': `
    placement, investissement, bourse, epargne & placements, actions, epargne & investissements, titres,
    pea, epargne retraite, plan epargne, epargne financiere, cryptomonnaies, reer, celi`,
}
