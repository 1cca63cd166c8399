import type { ShopWords } from '../shop-words.ts'

/** What kind of shop it is, in the words that shops themselves have in their names. English ones are keywords. */
export const trades: ShopWords = {
  Groceries: `
    supermarkt, supermarche, hypermarche, supermercado, supermercati, supermercato, hipermercado, supermarked,
    stormarknad, lebensmittel, backerei, baeckerei, metzgerei, boulangerie, boucherie, epicerie, superette,
    panaderia, carniceria, fruteria, padaria, mercearia, frutaria, panificio, macelleria, alimentari,
    ortofrutta, bakkerij, piekarnia, delikatesy, spozywczy, pekarstvi, bakeri, bageri, livsmedel, ruokakauppa,
    leipomo, firin TR, bakkal, スーパーマーケット, 食品館, 슈퍼마켓, 할인마트, 식자재마트`,
  'Restaurants & Bars': `
    restaurante, ristorante, restauracja, restaurace, ravintola, restaurang, gasthaus, gasthof, wirtshaus,
    brasserie, trattoria, osteria, pizzeria, pizzaria, bistro, creperie, taqueria, churrascaria, lanchonete,
    lokantasi, lokanta, 居酒屋, 食堂, 焼肉, 寿司, 식당, 치킨`,
  'Fast Food': 'imbiss, kebab, doner, doener, kebap, donerci',
  'Coffee Shops': `
    kaffeehaus, konditorei, cafeteria ES PT BR MX, cafetaria PT, caffetteria, kawiarnia, kavarna, kahvila,
    koffiebar, 珈琲, 喫茶, カフェ, 카페, 커피`,
  'Gas & Fuel': `
    tankstelle, bensinstasjon, stacja paliw, cerpaci stanice, huoltoasema, estacion de servicio,
    estacion servicio, station service, posto de combustivel, stazione servizio, stazione di servizio,
    akaryakit, 給油所, ガソリン, 주유소`,
  'Ride Share': 'taxis, taksi, taksowka, radiotaxi, funktaxi, タクシー, 택시',
  Parking: `
    parkhaus, parkeren, parkering, parcheggio, parcheggi, estacionamiento, estacionamento, aparcamiento,
    otopark, parkoviste, 駐車場, 주차장`,
  Pharmacy: `
    apotheke, apotheek, apotek, apteka, apteekki, pharmacie, farmacia, lekarna, eczane, eczanesi, 薬局, 약국`,
  Dental: `
    zahnarzt, zahnarztpraxis, dentiste, dentista, tandarts, tandlakare, tannlege, tandlaege, hammaslaakari,
    歯科, 치과`,
  Doctor: 'hausarzt, arztpraxis, huisarts, vardcentral, przychodnia, クリニック, 医院, 内科, 의원, 내과',
  'Hair & Beauty': `
    friseur, coiffeur, coiffure, peluqueria, cabeleireiro, parrucchiere, kapper, frisor, fryzjer, kadernictvi,
    kampaamo, parturi, kuafor, 美容室, 理容, 미용실`,
  'Home Goods': `
    mobelhaus, moebelhaus, meubles, muebles, moveis, mobili IT, meble, nabytek, mobilya, 家具, 가구`,
  'Gym & Fitness': `
    fitnessstudio, gimnasio, ginasio, palestra, academia BR, salle de sport, silownia, posilovna, sportschool,
    kuntosali, spor salonu, フィットネス, 헬스장, 헬스클럽`,
  'Rent/Mortgage': `
    miete, mietzins, loyer, alquiler, aluguel, affitto, canone di locazione, hyra, husleie, husleje, vuokra,
    huur, czynsz, najem CZ PL, najemne, kira TR, renda PT, renta MX, 家賃, ヤチン, 월세`,
  Insurance: `
    versicherung, krankenversicherung, krankenkasse, assurance, assicurazioni, assicurazione,
    seguros ES PT BR MX, forsikring, forsakring, verzekering, verzekeringen, ubezpieczenie, pojistovna,
    vakuutus, sigorta, 保険, 보험`,
  'Gas & Electric': 'stromabschlag, stromrechnung, electricite, elektrizitatswerk',
  // The last two are what a wallet takes from the bank for a purchase.
  'Account Transfer': `
    umbuchung, ubertrag, uebertrag, traspaso, virement interne, livret a, bankgutschrift auf paypal konto, bank deposit to pp account`,
  'Bank Fees': `
    entgelt DE AT, auslandseinsatzentgelt, kontofuhrung, kontofuhrungsentgelt, kontofuehrung, frais bancaires, frais tenue de compte,
    cotisation carte, comision mantenimiento, tarifa bancaria, prowizja, 手数料`,
  'Other Travel': `
    car hire, mietwagen, autovermietung, autonoleggio, autoverhuur, autohuur, hyrbil, leiebil, biludlejning,
    alquiler de coches, alquiler coches, alquiler de autos, renta de autos, aluguel de carros,
    location voiture, location de voiture, レンタカー, 렌터카`,
}
