/*
 * Builds a household's ledger from a seeded stream of numbers, so that the same count gives the
 * same rows each time. The months are made from the oldest to the newest, each with its share of
 * the rows, and written in one transaction together with the accounts; the transfers are
 * classified once after that. All random choices draw from the one stream in a fixed order, so an
 * added, dropped or moved draw changes the rows that come after it. The ledger must be open, empty
 * of rows and have its categories.
 */
import { addDays, addMonths, daysInMonth, monthOf } from '../src/bridge/days.ts'
import { categoryIdsByName } from '../src/budget/ledger/category-list.ts'
import { inLedgerTransaction, ledgerDb } from '../src/budget/ledger/ledger-file.ts'
import type { TransactionType } from '../src/budget/ledger/transaction-row.ts'
import { reclassify } from '../src/budget/ledger/transfers.ts'
import { merchantIdentity } from '../src/budget/names/merchant-identity.ts'

/** The last day that a made-up ledger reaches: what measures it lives on that day. */
export const madeUpToday = '2026-06-20'
/**
 * Twenty years, the month of madeUpToday included: from 2006-07 to 2026-06.
 */
const monthCount = 240

/**
 * What a row leaves out is filled in by rowWriter: the checking account, the type 'expense',
 * visible, and no review needed. A null category means that the row is not filed.
 */
type Row = {
  date: string
  merchant: string
  amount: number
  category: string | null
  account?: string
  type?: TransactionType
  isHidden?: boolean
  needsReview?: boolean
  /** The amounts and categories of a split row's two parts. */
  parts?: [number, string][]
}

const checking = 'Everyday Checking'
const savings = 'Rainy Day Savings'
const card = 'Blue Card'
const abroad = 'Konto Stockholm'

const accounts = [
  [checking, 'checking', 4180.22, null],
  [savings, 'savings', 15300, null],
  [card, 'credit', -920.4, null],
  [abroad, 'checking', 8200, 'SEK'],
] as const

/** What comes every month: the day, who, how much, and how much that varies. */
const monthlyRows: [day: number, merchant: string, category: string, amount: number, spread: number][] = [
  [1, 'Larkspur Property Management', 'Rent/Mortgage', -1450, 0],
  [1, 'Hollis & Crane Payroll', 'Wages', 2310.55, 0],
  [15, 'Hollis & Crane Payroll', 'Wages', 2310.55, 0],
  [3, 'Tidewater Mobile', 'Phone', -45, 0],
  [5, 'Brightwire Internet', 'Internet & Cable', -59.99, 0],
  [8, 'Valley Light & Power', 'Gas & Electric', -92, 50],
  [10, 'Firm Ground Insurance', 'Insurance', -118.4, 0],
  [12, 'Moonreel Streaming', 'Streaming', -12.99, 0],
  [18, 'Oxbow Auto Finance', 'Car Payment', -289.15, 0],
  [20, 'Ironwood Gym', 'Gym & Fitness', -34.5, 0],
]

/** Where money goes day by day: how often, on what, the name over the door, the lowest and the highest price. */
const everydayShops: [weight: number, category: string, door: string, low: number, high: number][] = [
  [24, 'Groceries', 'Market', 6, 140],
  [14, 'Coffee Shops', 'Coffee', 3, 14],
  [12, 'Restaurants & Bars', 'Kitchen', 14, 95],
  [8, 'Fast Food', 'Burgers', 6, 24],
  [8, 'Gas & Fuel', 'Fuel', 20, 75],
  [6, 'Public Transit', 'Transit', 2, 9],
  [5, 'Pharmacy', 'Pharmacy', 4, 60],
  [5, 'Clothing', 'Outfitters', 15, 180],
  [5, 'Home Goods', 'Hardware', 5, 210],
  [4, 'Other Shopping', 'Trading', 5, 120],
  [3, 'Parking', 'Parking', 2, 25],
  [2, 'Events & Concerts', 'Theatre', 18, 140],
  [2, 'Hair & Beauty', 'Barbers', 20, 70],
  [1, 'Doctor', 'Clinic', 25, 240],
  [1, 'Lodging', 'Inn', 70, 420],
]
/**
 * Each shop stands here as often as its weight, so an even pick is a weighted one. The weights add
 * up to 100, so Groceries with 24 gets about 24 of 100 purchases.
 */
const weightedShops = everydayShops.flatMap((shop) => Array<typeof shop>(shop[0]).fill(shop))
/**
 * These 66 places and the 15 doors make 990 possible merchants.
 */
const places = [
  ...['Alder', 'Birch', 'Cedar', 'Dockside', 'Elm Street', 'Foxglove', 'Granite', 'Harbor', 'Ivy', 'Juniper'],
  ...['Kestrel', 'Linden', 'Maple', 'Northgate', 'Old Mill', 'Pine', 'Quarry', 'River', 'Summit', 'Thistle'],
  ...[
    'Upland',
    'Violet',
    'Willow',
    'Yarrow',
    'Anchor',
    'Bramble',
    'Clover',
    'Dovetail',
    'Ember',
    'Fern Hill',
  ],
  ...[
    'Garnet',
    'Heron',
    'Indigo',
    'Jasmine',
    'Kiln Lane',
    'Lantern',
    'Meadow',
    'Nettle',
    'Orchard',
    'Pebble',
  ],
  ...['Quince', 'Redwood', 'Saffron', 'Tanager', 'Umber', 'Vineyard', 'Walnut', 'Aspen', 'Bluebell', 'Canal'],
  ...[
    'Dune',
    'Eastgate',
    'Falcon',
    'Gable',
    'Hazel',
    'Ironbridge',
    'Jade',
    'Kingfisher',
    'Larch',
    'Millstone',
  ],
  ...['Nightingale', 'Oakfield', 'Poplar', 'Rowan', 'Sparrow', 'Tulip'],
]

/**
 * Fills the open, empty ledger with `count` rows over 20 years, always the same ones: a household's
 * steady bills, and everyday purchases as many as it takes.
 */
export function fillMadeUpLedger(count: number): void {
  const random = randomNumbers(1)
  inLedgerTransaction(() => {
    writeAccounts()
    const write = rowWriter()
    const lastMonth = monthOf(madeUpToday)
    for (let index = 0; index < monthCount; index++) {
      const month = addMonths(lastMonth, index + 1 - monthCount)
      // The difference of two rounded-down running totals, so that the quotas add up to exactly
      // `count`. For 10,000 rows the first months get 41, 42 and 42, as the totals run 41, 83,
      // 125.
      const quota = Math.floor(((index + 1) * count) / monthCount) - Math.floor((index * count) / monthCount)
      for (const row of rowsOfMonth(month, quota, random)) write(row)
    }
  })
  reclassify()
}

/** Exactly `quota` rows, parts of splits included, oldest first. */
function rowsOfMonth(month: string, quota: number, random: () => number): Row[] {
  // The last month ends on madeUpToday, here after 20 days, so that no row lies in the future.
  const days = month === monthOf(madeUpToday) ? Number(madeUpToday.slice(8)) : daysInMonth(month)
  const dayOf = (day: number) => `${month}-${String(Math.min(day, days)).padStart(2, '0')}`
  // A quota below ten keeps only the first bills of the list. The spread makes a bill larger,
  // never smaller: -92 with a spread of 50 ends between -92 and -142.
  const rows: Row[] = monthlyRows.slice(0, quota).map(([day, merchant, category, amount, spread]) => ({
    date: dayOf(day),
    merchant,
    category,
    amount: cents(amount - random() * spread),
    type: amount > 0 ? 'income' : 'expense',
  }))
  let missing = quota - rows.length
  while (missing > 0) {
    const date = dayOf(1 + Math.floor(random() * days))
    // everydayRows can use up three rows at once, as a split row does with its two parts. With
    // fewer than three missing, a plain purchase is taken, so that `missing` ends at exactly 0.
    const next = missing < 3 ? [purchase(date, random)] : everydayRows(date, random)
    rows.push(...next)
    missing -= next.length + next.filter((row) => row.parts).length * 2
  }
  // Rows of the same day compare as 0 and keep the order in which they were made, since the sort
  // is stable.
  return rows.sort((one, other) => (one.date < other.date ? -1 : Number(one.date > other.date)))
}

/** A purchase as a rule, and now and then one of the things that make ledgers hard to add up. */
function everydayRows(date: string, random: () => number): Row[] {
  // One draw decides the kind: 2% each for savings transfers, card payments, refunds and unfiled
  // rows, 1% each for split and hidden ones, 3% abroad, and the other 87% plain. The purchase is
  // drawn even where a transfer replaces it.
  const chance = random()
  const row = purchase(date, random)
  if (chance < 0.02) return moved(date, savings, 'Account Transfer', cents(50 + random() * 400))
  if (chance < 0.04) return moved(date, card, 'Credit Card Payment', cents(80 + random() * 900))
  if (chance < 0.06) return [{ ...row, amount: -row.amount }]
  if (chance < 0.07) {
    // The second part is what remains, not a rounded 60%, so that both add up to the row: -10.01
    // becomes -4.00 and -6.01.
    const part = cents(row.amount * 0.4)
    return [
      {
        ...row,
        category: null,
        parts: [
          [part, 'Groceries'],
          [cents(row.amount - part), 'Home Goods'],
        ],
      },
    ]
  }
  // This account is in SEK, so the price is made ten times as large.
  if (chance < 0.1) return [{ ...row, account: abroad, amount: cents(row.amount * 10) }]
  if (chance < 0.12) return [{ ...row, category: null, needsReview: true }]
  if (chance < 0.13) return [{ ...row, isHidden: true }]
  return [row]
}

/**
 * The cube pulls prices towards the low end: a draw of 0.5 counts as 0.125, which makes a
 * Groceries purchase 6 + 0.125 * 134 = 22.75. The amount is negative, as money going out.
 */
function purchase(date: string, random: () => number): Row {
  const [, category, door, low, high] = oneOf(weightedShops, random)
  return {
    date,
    merchant: `${oneOf(places, random)} ${door}`,
    category,
    // Most purchases are small.
    amount: -cents(low + random() ** 3 * (high - low)),
    account: random() < 0.7 ? card : checking,
  }
}

/** Both halves of money moved out of checking; the other account books it a day later. */
function moved(date: string, account: string, category: string, amount: number): Row[] {
  // Money moved on the last day arrives the same day, or its second half would be dated after
  // madeUpToday.
  const arrival = date < madeUpToday ? addDays(date, 1) : date
  return [
    { date, merchant: `Transfer to ${account}`, category, amount: -amount, type: 'transfer' },
    { date: arrival, merchant: 'Payment received', category, amount, account, type: 'transfer' },
  ]
}

/**
 * `choices` must not be empty. As `random` stays below 1, the index stays within the list.
 */
function oneOf<T>(choices: readonly T[], random: () => number): T {
  return choices[Math.floor(random() * choices.length)]
}

/** Numbers from 0 up to 1, always the same ones for a seed. */
export function randomNumbers(seed: number): () => number {
  let state = seed
  return () => {
    // `| 0` keeps the state a 32-bit integer. Each call of randomNumbers has a state of its own,
    // so two streams do not disturb each other.
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    // `>>> 0` makes the mixed bits an unsigned number, at most 2 ** 32 - 1, so the result can be 0
    // but never 1.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
}

/**
 * Rounds away the tails that sums and products of fractions leave, so that amounts have at most
 * two decimals.
 */
function cents(amount: number): number {
  return Math.round(amount * 100) / 100
}

/**
 * The balances are fixed figures as of madeUpToday and are not worked out from the rows.
 */
function writeAccounts(): void {
  const insert = ledgerDb().prepare(
    `INSERT INTO accounts (name, kind, balance, as_of, currency, currency_chosen) VALUES (?, ?, ?, ?, ?, 1)`,
  )
  for (const [name, kind, balance, currency] of accounts)
    insert.run(name, kind, balance, madeUpToday, currency)
}

function rowWriter(): (row: Row) => void {
  const insert = ledgerDb().prepare(
    `INSERT INTO transactions (date, name, merchant, amount, category_id, account, type, pending, is_deleted,
       is_split_parent, parent_transaction_id, needs_review, source, fingerprint, created_at, merchant_key,
       key_source, merchant_raw)
     VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
  )
  const categoryIds = categoryIdsByName()
  // The identity is worked out once for each merchant, from the name of its first row, and reused
  // although later names bear other numbers.
  const identities = new Map<string, { key: string | null; source: string }>()
  // Card rows of the last three days, from 2026-06-18 on, count as pending.
  const pendingFrom = addDays(madeUpToday, -2)
  let rowCount = 0

  const write = (row: Row, parentId: number | null) => {
    rowCount++
    const { date, merchant, amount, account = checking, type = 'expense' } = row
    // Imitates a bank's text, such as 'CARD 0012 ALDER MARKET' for the twelfth row; the number
    // starts over after 9999.
    const name = `CARD ${String(rowCount % 10_000).padStart(4, '0')} ${merchant.toUpperCase()}`
    const identity = identities.get(merchant) ?? merchantIdentity(name, merchant)
    identities.set(merchant, identity)
    const written = insert.run(
      date,
      name,
      merchant,
      amount,
      row.category === null ? null : categoryIds.get(row.category),
      account,
      type,
      Number(date >= pendingFrom && account === card),
      Number(row.isHidden ?? false),
      Number(row.parts !== undefined),
      parentId,
      Number(row.needsReview ?? false),
      parentId === null ? 'csv' : 'split',
      parentId === null ? `made-up-${rowCount}` : null,
      `${date} 12:00:00`,
      identity.key,
      identity.source,
      merchant,
    )
    return Number(written.lastInsertRowid)
  }
  return (row) => {
    // The parent goes in first, as its parts need its id. They take over its date, account and
    // flags, and `parts: undefined` keeps them from being marked as split parents themselves.
    const id = write(row, null)
    for (const [amount, category] of row.parts ?? [])
      write({ ...row, amount, category, parts: undefined }, id)
  }
}
