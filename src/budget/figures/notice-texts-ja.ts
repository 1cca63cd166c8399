/*
 * Words each notice in Japanese, as a title and one or more bodies filled with amounts that come
 * written and with days and months that come as ledger keys. Small helpers turn those keys into
 * Japanese dates and swap a category's name for its Japanese one, and the templates join the
 * results. The object must fit the type taken from the English texts, so a caller can use either
 * language in the same way.
 */
import { japaneseCategoryNames } from '../../bridge/category-names-ja.ts'
import { dayOfMonth } from '../../bridge/days.ts'
import type { Cadence } from './cadences.ts'
import type { NoticeTexts } from './notice-texts.ts'

/**
 * The month stands at the same place in `2024-03` and `2024-03-09`, so both kinds of key work;
 * `Number` drops the leading zero and gives 3.
 */
const numberOfMonth = (key: string) => Number(key.slice(5, 7))
const day = (key: string) => `${numberOfMonth(key)}月${dayOfMonth(key)}日`
const month = (key: string) => `${key.slice(0, 4)}年${numberOfMonth(key)}月`

/** A category as the window calls it. Merchants and the person's own categories keep their names. */
const named = (name: string) => new Map(Object.entries(japaneseCategoryNames)).get(name) ?? name
/**
 * A whole sentence with its own 。, because it follows one that has already ended; without a name
 * it adds nothing.
 */
const mostly = (name: string | undefined) => (name ? `主に「${named(name)}」です。` : '')

/**
 * `satisfies` makes a cadence without words a type error, while the map can still be asked with a
 * plain string.
 */
const cadenceWords = new Map<string, string>(
  Object.entries({
    weekly: '毎週',
    biweekly: '隔週',
    fourweekly: '4週ごと',
    semimonthly: '月2回',
    monthly: '毎月',
    bimonthly: '隔月',
    quarterly: '四半期ごと',
    halfyearly: '半年ごと',
    yearly: '毎年',
  } satisfies Record<Lowercase<Cadence>, string>),
)

export const japaneseNoticeTexts: NoticeTexts = {
  duplicate: {
    title: (merchant) => `${merchant}の支払いが2回`,
    body: (amount, earlier, later) =>
      earlier === later
        ? `${day(later)}に${amount}が2回あります。`
        : `${day(earlier)}と${day(later)}に${amount}ずつあります。`,
  },
  price: {
    title: (merchant, change) =>
      `${merchant}が${{ varies: 'ふだんより高額', up: '値上がり', down: '値下がり' }[change]}`,
    varies: (now, on, usual) => `${day(on)}は${now}、ふだんは${usual}です。`,
    moved: (before, now, cadence) => `${cadenceWords.get(cadence)}${before}から${now}になりました。`,
  },
  over: {
    title: (category) => `「${named(category)}」が予算を超過`,
    body: (spent, planned, others) =>
      `予算${planned}に対して${spent}です。${others > 0 ? `ほかにも${others}件あります。` : ''}`,
  },
  pace: {
    title: (category) => `「${named(category)}」が早めのペース`,
    body: (now, dayNumber, before, previous, merchant) =>
      `${dayNumber}日までに${now}、${month(previous)}の同じ時点では${before}でした。${mostly(merchant)}`,
  },
  delta: {
    title: (key, isUp, change) =>
      'times' in change
        ? `${month(key)}の支出が${change.times}倍`
        : `${month(key)}の支出が${change.percent}%${isUp ? '増' : '減'}`,
    body: (now, then, previous, dayNumber, name) =>
      dayNumber === null
        ? `${now}、${month(previous)}は${then}でした。${mostly(name)}`
        : `${dayNumber}日までに${now}、${month(previous)}の同じ時点では${then}でした。${mostly(name)}`,
  },
  newMerchant: {
    title: (merchant) => `${merchant}での初めての支払い`,
    // The English texts pass a fifth value, `known`, which is left out here because it is an
    // English sentence.
    body: (amount, charges, key, category) =>
      `${month(key)}に${charges > 1 ? `${charges}回で` : ''}${amount}、カテゴリは「${named(category)}」です。`,
  },
  largest: {
    title: (merchant) => `一番大きな単発の支払い：${merchant}`,
    body: (amount, on, category) => `${day(on)}に${amount}、カテゴリは「${named(category)}」です。`,
  },
  renewal: {
    title: (merchant, on) => `${merchant}の支払いが${day(on)}ごろ`,
    varies: (last, on) => `前回は${day(on)}に${last}でした。`,
    steady: (amount, cadence, on) => `${cadenceWords.get(cadence)}${amount}、前回は${day(on)}でした。`,
  },
}
