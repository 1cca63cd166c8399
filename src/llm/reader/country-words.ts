import { japaneseCategoryNames } from '../../bridge/category-names-ja.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import { namesBonus } from '../../budget/names/bonus-words.ts'
import { wordFile } from '../../budget/names/word-files.ts'
import { foldWord } from '../../categories/word-folding.ts'
import { byRegion } from './wording.ts'

/** The language of the country, as in "de". */
export const ownLanguage = byRegion(() => new Intl.Locale(currentRegion().locale).language)

/**
 * What an English question calls the everyday things that have these words in a language, by their folded form. The
 * words of banks stand for whole categories, so a narrower one has its own line before them. Empty for other languages.
 */
export function englishOfWords(language: string): ReadonlyMap<string, string> {
  const english = new Map<string, string>()
  for (const [name, words] of Object.entries(ownThings.get(language) ?? {})) add(name, words.split(', '))
  // To a bank 食費 are groceries, and in the window all that is eaten.
  const ofWindow = language === 'ja' ? Object.entries(japaneseCategoryNames) : []
  for (const [name, word] of ofWindow) add(name, [word])
  const file = bankLanguages.get(language)
  for (const [name, words] of file ? wordFile(`category-words/${file}`) : []) {
    // Several words of a bank are a description.
    const single = words.filter((word) => !/\s|&/.test(word))
    add(name, single)
  }
  return english

  function add(name: string, words: readonly string[]): void {
    const named = categoryNames.get(name) ?? name
    if (named.startsWith('Other ')) return
    for (const word of words) {
      if (!namesBonus(word) && !english.has(foldWord(word))) english.set(foldWord(word), named)
    }
  }
}

/** What people call the categories whose names say less, or more. */
const categoryNames = new Map([
  ['Rent/Mortgage', 'rent'],
  ['Wages', 'salary'],
  ['Withdrawal', 'cash withdrawals'],
  ['Interest & Dividends', 'interest'],
  ['Other Travel', 'travel'],
])

const germanThings: Readonly<Record<string, string>> = {
  Rundfunkbeitrag:
    'gez, rundfunkgebuhr, rundfunkgebuhren, tv licence, tv license, tv tax, tv fee, radio tax, radio fee',
  Kindergeld: 'child benefit, child benefits, child allowance',
  'tax refund': 'steuererstattung, steuerruckerstattung, steuerruckzahlung',
  'savings account': 'sparkonto, sparbuch',
  ATM: 'automat, geldautomat, bankautomat, bankomat',
  purchase: 'einkauf',
  expense: 'ausgabe',
  balance: 'kontostand, saldo',
  purchases: 'einkaufe',
  butcher: 'metzger, metzgerei, fleischer, fleischerei, butcher',
  bakery: 'backer, backerei, backereien, bakery',
  vet: 'tierarzt',
  workshop: 'werkstatt, autowerkstatt, kfz-werkstatt, workshop',
  subscriptions: 'abo, abos, abonnement, abonnements',
  bills: 'rechnungen, fixkosten',
  christmas: 'weihnachten',
  account: 'konto',
  accounts: 'konten',
  card: 'karte',
  'debit card': 'ec-karte, girocard, girokarte, bankkarte',
  utilities: 'nebenkosten',
  car: 'auto',
  money: 'geld',
  spending: 'ausgaben',
  income: 'einkommen, einnahmen',
  cinema: 'kino',
  'Gas & Electric': 'stromabschlag, abschlag',
  books: 'bucher',
  toys: 'spielzeug, spielwaren',
}

/** With the Latin letters in which people write it within English, and what they call the great chains. */
const japaneseThings: Readonly<Record<string, string>> = {
  // No category holds these alone, so their shops are asked for.
  konbini: 'コンビニ, コンビニエンスストア, konbini, conbini, combini, convenience store, convenience stores',
  gyudon: '牛丼, gyudon',
  スターバックス: 'スタバ, sutaba',
  マクドナルド: 'マック, マクド, makku, makudo',
  ファミリーマート: 'ファミマ, famima',
  マツモトキヨシ: 'マツキヨ, matsukiyo',
  無印良品: '無印, muji, mujirushi',
  東京電力: '東電, tepco, toden',
  subscriptions: 'サブスク, サブスクリプション, sabusuku',
  bills: '固定費, 公共料金, 請求書',
  christmas: 'クリスマス',
  money: 'お金, okane',
  balance: '残高, zandaka',
  spending: '支出, 出費',
  income: '収入',
  'tax refund': '還付金, 税金還付',
  transport: '交通費, kotsuhi',
  'Rent/Mortgage': 'yachin',
  'Gas & Electric': 'denki, denkidai, gasudai, denkiryokin',
  Water: 'suido, suidodai',
  Phone: 'keitai, keitaidai, denwa, denwadai, sumaho',
  'Food & Dining': 'shokuhi',
  Groceries: 'shokuryohin',
  'Restaurants & Bars': 'gaishoku, izakaya, nomikai',
  Insurance: 'hoken, hokenryo',
  Doctor: 'byoin, isha',
  Dental: 'haisha, shika',
  Pharmacy: 'kusuri, yakkyoku',
  'Public Transit': 'densha, teiki, teikiken, shinkansen, chikatetsu',
  Lodging: 'ryokan, minshuku',
  'Other Travel': 'ryoko, ryokou',
  Clothing: 'yofuku, youfuku',
  'Taxes & Government': 'zeikin, juminzei, nenkin',
  Wages: 'tedori, 手取り, kyuryo, kyuuryou, kyuryou, kyuyo, gekkyu',
}

/** The chains that go by one word, where no category holds them alone. */
export const chainsOfThing: ReadonlyMap<string, readonly string[]> = new Map([
  [
    'konbini',
    [
      ...['セブン-イレブン', 'セブンイレブン', '7-eleven', 'seven-eleven', 'ローソン', 'lawson'],
      ...[
        'ファミリーマート',
        'familymart',
        'ミニストップ',
        'ministop',
        'デイリーヤマザキ',
        'セイコーマート',
        'newdays',
      ],
    ],
  ],
  [
    'delivery',
    [
      ...['doordash', 'uber eats', 'ubereats', 'grubhub', 'postmates', 'skipthedishes', 'menulog'],
      ...['lieferando', 'wolt', 'deliveroo', 'foodora', 'just eat', 'glovo', '出前館'],
    ],
  ],
  [
    'car insurance',
    [
      ...['geico', 'progressive', 'state farm', 'allstate', 'liberty mutual', 'farmers insurance'],
      ...['allianz', 'huk', 'devk', 'cosmosdirekt', 'admiral', 'direct line', 'ソニー損', '三井ダイレクト'],
    ],
  ],
  [
    'dollar store',
    [
      ...['dollar tree', 'dollar general', 'family dollar', 'dollarama', 'poundland', 'tedi', 'action'],
      ...['ダイソー', 'daiso', 'セリア', 'キャンドゥ'],
    ],
  ],
  ['gyudon', ['吉野家', '松屋', 'すき家', 'なか卯']],
])

const ownThings = new Map([
  ['de', germanThings],
  ['ja', japaneseThings],
])

const bankLanguages = new Map([
  ['de', 'german'],
  ['fr', 'french'],
  ['es', 'spanish'],
  ['it', 'italian'],
  ['nl', 'dutch'],
  ['pt', 'portuguese'],
  ['ja', 'japanese'],
])
