/*
 * Turns a hand-written table into a lookup from folded English words to fragments of shop names,
 * and finds which of those words stand in a text. The table is parsed once, when the module loads:
 * each line is split into its words and its names, and the resulting pairs are merged into one
 * map. The keys of that map then make up a single pattern, which the search function runs over a
 * text. What it returns can therefore be looked up in the map directly, provided that the text was
 * folded in the same way as the keys.
 */
import { foldLetters, foldWord } from '../../categories/word-folding.ts'

/**
 * What people call a shop by what it is, with the words that such shops have in their names, mostly in other languages, and
 * some chains that everybody knows. What only sounds like English in kana needs no line.
 */
export const nameMeanings: ReadonlyMap<string, readonly string[]> = new Map(
  `
  inn, guesthouse: gasthof, gasthaus, 旅館, 民宿
  hotel: pension, albergo, posada, pousada, 旅館, ホテル, 民宿
  ryokan: 旅館
  pub, tavern: kneipe, gasthaus, wirtshaus, taverna, taberna, 居酒屋
  beer garden: biergarten, ビアガーデン
  italian: osteria, trattoria, ristorante, pizzeria, pizzaria, イタリア, サイゼリヤ
  chinese: 中華, 餃子, wok, dim sum, peking, szechuan
  gyoza, dumpling: 餃子, 王将, dim sum
  mexican, taco, burrito: taqueria, chipotle, taco bell, cantina
  vietnamese: banh mi, pho
  sandwich: banh mi, subway, deli
  greek: taverna, gyros, souvlaki
  indian: tandoori, masala, maharaja
  french: brasserie, bistro, creperie
  spanish: tapas, bodega
  yakitori, chicken, skewer: 鳥貴族, 焼鳥, 焼き鳥, やきとり, 串, hahnchen
  beef bowl: 牛丼, 吉野家, 松屋, すき家, なか卯
  sushi: 寿司, 鮨, すし, スシロー
  ramen, noodle: ラーメン, らーめん, 麺, 一蘭
  udon: うどん, 丸亀製麺
  soba: そば, 蕎麦
  curry: カレー
  barbecue, bbq, yakiniku: 焼肉
  burger, hamburger: バーガー, マクドナルド
  kebab: doner, doener, kebap
  coffee, cafe: kaffee, caffe, コーヒー, 珈琲, 喫茶, カフェ
  ice cream: eisdiele, eiscafe, gelateria, アイス
  cake, pastry, sweet: konditorei, patisserie, pasteleria, pastelaria, ケーキ, 菓子
  bakery, baker, bread: backerei, baeckerei, boulangerie, panaderia, padaria, panificio, ベーカリー, パン屋
  butcher, meat: metzgerei, fleischerei, boucherie, carniceria, macelleria, 精肉
  pharmacy, chemist: apotheke, farmacia, pharmacie, 薬局
  drugstore: drogerie, ドラッグ, マツモトキヨシ
  hairdresser, barber, haircut, salon: friseur, coiffeur, coiffure, peluqueria, cabeleireiro, parrucchiere, 美容室, 理容, 床屋
  dentist: zahnarzt, dentista, dentiste, 歯科
  doctor: arzt, arzte, aerzte, hausarzt, arztpraxis, medecin, medico, 医院, クリニック, 内科
  hospital: krankenhaus, klinikum, hopital, ospedale, 病院
  optician, glasses, eyeglasses: optik, brillen, optica, ottica, optical, 眼鏡, メガネ
  vet, veterinary: tierarzt, veterinaire, veterinario, 動物病院
  flower, florist, bouquet: blumen, fleurs, flores, fiori, bloom, 生花, フラワー
  toy: spielwaren, spielzeug, jouets, juguetes, brinquedos, giocattoli, おもちゃ, トイザらス
  book, bookshop, bookstore: buchhandlung, bucher, thalia, hugendubel, librairie, libreria, livraria, 書店, 紀伊國屋, ブックオフ
  bike, bicycle: fahrrad, velo, bicicletas, 自転車, サイクル
  furniture: mobel, moebel, meubles, muebles, moveis, 家具, ニトリ
  hardware, diy: baumarkt, hornbach, bauhaus, ホームセンター, カインズ
  department: kaufhaus, galeria, 百貨店, 高島屋, 三越, 伊勢丹, 大丸, 松坂屋
  camera, electronics: カメラ, 電機, elektronik
  garage, workshop, mechanic, repair, car repair: werkstatt, officina, taller, auto repair, 自動車整備
  inspection, car inspection, inspection of the car: inspektion, 車検
  petrol station, gas station: tankstelle, estacion de servicio, 給油所
  parking, car park, parking garage: parkhaus, parkplatz, parcheggio, estacionamiento, 駐車場, パーキング
  toll, motorway, highway: vignette, asfinag, maut, peaje, pedagio, autoroute, autostrade, 高速道路, 有料道路
  road, street: strasse
  mountain, alpine: alpen, hochalpen, berg
  cable car, ski lift, lift, gondola, ropeway: seilbahn, bergbahn, gondelbahn, hohebahn, hoehebahn, spitzbahn, hornbahn, kabinenbahn, funivia, teleferico, telepherique, ロープウェイ
  shinkansen, bullet train: 新幹線, jr
  train, railway, rail: bahn, comboios, trenitalia, renfe, sncf, jr, 鉄道, 電鉄, 新幹線
  subway, underground: u bahn, メトロ, 地下鉄
  boat, boat trip, ship, ferry: cruise, schiff, schifffahrt, fahre, traghetti, フェリー, 汽船
  market: markt, mercado, mercato, marche, 市場
  christmas market: weihnachtsmarkt, christkindlmarkt, christkindlesmarkt, adventsmarkt, marche de noel, クリスマスマーケット
  movie, film, series, tv show: netflix, disney, hulu, prime video, paramount, kino, cine, シネマ, 映画
  music: spotify, apple music, youtube music, deezer, tidal
  cloud storage, photo storage: icloud, google one, dropbox
  vending machine, snack machine: vending, selecta, 自販機
  rental car, hire car: hertz, sixt, avis, europcar, autovermietung, mietwagen, レンタカー
  tax software, tax program: turbotax, intuit, wiso, elster, smartsteuer
  family restaurant: サイゼリヤ, ガスト, ジョナサン, デニーズ, ロイヤルホスト, びっくりドンキー, ココス
  cinema, movie theater, movie theatre: amc, cinemark, regal, kino, cine, シネマ, 映画
  museum: museu, museo, musee, 美術館, 博物館
  zoo: tierpark, tiergarten, 動物園
  pool, bath, spa, swimming: therme, thermalbad, hallenbad, freibad, schwimmbad, piscina, piscine, 温泉, 銭湯, プール
  kindergarten, nursery, daycare: kita, kindertagesstatte, 保育園, 幼稚園
  school: schule, escola, escuela, ecole, scuola, 学校, スクール
  sports club, gymnastics: turnverein, sportverein
  landlord, property: hausverwaltung, immobilien, 不動産
  handy, mobile phone: mobilfunk, 携帯
  power, electricity: stadtwerke, strom, 電力
  tax office: finanzamt, 税務署
  doctors without borders: arzte ohne grenzen, aerzte ohne grenzen, medecins sans frontieres, medicos sin fronteras, 国境なき医師団
  red cross: rotes kreuz, croix rouge, cruz roja, 赤十字
`
    .trim()
    .split('\n')
    .flatMap((line) => {
      // Each line needs exactly one colon. Without one, as on a blank line in the middle of the
      // table, `names` is undefined and the import throws; whatever follows a second colon is
      // dropped. The outer `trim` takes away the empty first and last lines for this reason.
      const [english, names] = line.split(':')
      // Three ASCII characters in a row mark a name in Latin letters, and a space counts as one,
      // so "u bahn" is folded. Names in Japanese script are kept as written, apart from the spaces
      // around them, and so is the short "jr".
      const held = names
        .split(',')
        .map((name) => (/\p{ASCII}{3}/u.test(name.trim()) ? foldLetters(name) : name.trim()))
      // One pair for each English word: the first line gives "inn" and "guesthouse" the same four
      // names. The pairs share one array, so the merge below builds a new one instead of pushing
      // into it. A word on two lines gets the names of both, in table order.
      return english.split(',').map((word): [string, string[]] => [foldWord(word), held])
    })
    .reduce(
      (all, [word, held]) => all.set(word, [...(all.get(word) ?? []), ...held]),
      new Map<string, string[]>(),
    ),
)

/** The words and phrases of a folded text that have a meaning there, the longest first. */
export function meaningsIn(text: string): string[] {
  // Matches come in the order of the text, without overlaps, and a word said twice is returned
  // twice. With the `g` flag `match` starts from the beginning each time, so the shared pattern
  // carries nothing over between calls.
  return text.match(anyMeaning) ?? []
}

/**
 * Alternatives are tried from left to right, so longer keys must precede those they begin with.
 * Otherwise "parking garage" would match as "parking" and then "garage", which brings in the names
 * of repair shops. Keys enter the pattern unescaped and `\b` knows only ASCII letters, digits and
 * the underscore, so a new key should be made of plain letters and spaces.
 */
const anyMeaning = new RegExp(
  `\\b(?:${[...nameMeanings.keys()].toSorted((one, other) => other.length - one.length).join('|')})\\b`,
  'g',
)
