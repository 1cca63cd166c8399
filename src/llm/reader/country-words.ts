import { japaneseCategoryNames } from '../../bridge/category-names-ja.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import { namesBonus } from '../../budget/names/bonus-words.ts'
import { foldWord } from '../../categories/word-folding.ts'
import { dutch } from '../../categories/words/dutch.ts'
import { french } from '../../categories/words/french.ts'
import { german } from '../../categories/words/german.ts'
import { italian } from '../../categories/words/italian.ts'
import { japanese } from '../../categories/words/japanese.ts'
import type { LanguageWords } from '../../categories/words/leaf-words.ts'
import { portuguese } from '../../categories/words/portuguese.ts'
import { spanish } from '../../categories/words/spanish.ts'
import { byRegion } from './wording.ts'

/** The language of the country, as in "de". */
export const ownLanguage = byRegion(() => new Intl.Locale(currentRegion().locale).language)

/**
 * What an English question calls the everyday things that have these words in a language, by their folded form. The
 * words of banks stand for whole categories, so a narrower one has its own line before them. Empty for other languages.
 */
export function englishOfWords(language: string): ReadonlyMap<string, string> {
  const english = new Map<string, string>()
  const tables = languages.get(language) ?? []
  // Only our own words may be of several: those of banks are descriptions.
  for (const [name, words, isOwn] of tables.flatMap((table) =>
    Object.entries(table).map(
      ([name, words]) => [name, words, table === germanThings || table === japaneseThings] as const,
    ),
  )) {
    const named = categoryNames.get(name) ?? name
    if (named.startsWith('Other ')) continue
    for (const word of words.trim().split(/,\s+/)) {
      if ((isOwn || !/\s|&/.test(word)) && !namesBonus(word) && !english.has(foldWord(word)))
        english.set(foldWord(word), named)
    }
  }
  return english
}

/** What people call the categories whose names say less, or more. */
const categoryNames = new Map([
  ['Rent/Mortgage', 'rent'],
  ['Wages', 'salary'],
  ['Withdrawal', 'cash withdrawals'],
  ['Interest & Dividends', 'interest'],
  ['Other Travel', 'travel'],
])

const germanThings: LanguageWords = {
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
const japaneseThings: LanguageWords = {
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

const languages = new Map<string, readonly LanguageWords[]>([
  ['de', [germanThings, german]],
  ['fr', [french]],
  ['es', [spanish]],
  ['it', [italian]],
  ['nl', [dutch]],
  ['pt', [portuguese]],
  // To a bank 食費 are groceries, and in the window all that is eaten.
  ['ja', [japaneseThings, japaneseCategoryNames, japanese]],
])
