export type TaxonomyEntry = { name: string; group: string | null; color: string; icon: string }

// As constants, so that the compiler knows each name.
const entries = [
  { name: 'Income', group: null, color: '#10b981', icon: 'wallet' },
  { name: 'Food & Dining', group: null, color: '#f97316', icon: 'utensils-crossed' },
  { name: 'Transportation', group: null, color: '#8b5cf6', icon: 'car' },
  { name: 'Shopping', group: null, color: '#ec4899', icon: 'shopping-bag' },
  { name: 'Entertainment', group: null, color: '#f59e0b', icon: 'film' },
  { name: 'Housing', group: null, color: '#06b6d4', icon: 'house' },
  { name: 'Bills & Utilities', group: null, color: '#6366f1', icon: 'lightbulb' },
  { name: 'Healthcare', group: null, color: '#f43f5e', icon: 'heart-pulse' },
  { name: 'Travel', group: null, color: '#14b8a6', icon: 'plane' },
  { name: 'Services', group: null, color: '#65a30d', icon: 'briefcase' },
  { name: 'Fees & Charges', group: null, color: '#a855f7', icon: 'credit-card' },
  { name: 'Investments', group: null, color: '#22c55e', icon: 'trending-up' },
  { name: 'Personal Care', group: null, color: '#d946ef', icon: 'flower-2' },
  { name: 'Education', group: null, color: '#0ea5e9', icon: 'graduation-cap' },
  { name: 'Gifts & Donations', group: null, color: '#fb923c', icon: 'gift' },
  { name: 'Debt Payments', group: null, color: '#ef4444', icon: 'landmark' },
  { name: 'Transfers', group: null, color: '#b8860b', icon: 'arrow-right-left' },
  { name: 'Other', group: null, color: '#92400e', icon: 'package' },
  { name: 'Groceries', group: 'Food & Dining', color: '#84cc16', icon: 'shopping-cart' },
  { name: 'Restaurants & Bars', group: 'Food & Dining', color: '#f97316', icon: 'utensils' },
  { name: 'Coffee Shops', group: 'Food & Dining', color: '#5b3a29', icon: 'coffee' },
  { name: 'Fast Food', group: 'Food & Dining', color: '#dc2626', icon: 'hamburger' },
  { name: 'Alcohol & Bars', group: 'Food & Dining', color: '#7c3aed', icon: 'wine' },
  { name: 'Other Food & Dining', group: 'Food & Dining', color: '#f97316', icon: 'utensils-crossed' },
  { name: 'Gas & Fuel', group: 'Transportation', color: '#7c3aed', icon: 'fuel' },
  { name: 'Public Transit', group: 'Transportation', color: '#6366f1', icon: 'train-front' },
  { name: 'Ride Share', group: 'Transportation', color: '#a855f7', icon: 'car-taxi-front' },
  { name: 'Parking', group: 'Transportation', color: '#c084fc', icon: 'square-parking' },
  { name: 'Bikes & Scooters', group: 'Transportation', color: '#8b5cf6', icon: 'bike' },
  { name: 'Other Transportation', group: 'Transportation', color: '#8b5cf6', icon: 'car' },
  { name: 'Clothing', group: 'Shopping', color: '#f472b6', icon: 'shirt' },
  { name: 'Electronics', group: 'Shopping', color: '#c084fc', icon: 'monitor' },
  { name: 'Home Goods', group: 'Shopping', color: '#fb7185', icon: 'lamp' },
  { name: 'Gifts & Novelties', group: 'Shopping', color: '#f9a8d4', icon: 'gift' },
  { name: 'Other Shopping', group: 'Shopping', color: '#ec4899', icon: 'shopping-bag' },
  { name: 'Streaming', group: 'Entertainment', color: '#fbbf24', icon: 'tv' },
  { name: 'Events & Concerts', group: 'Entertainment', color: '#f59e0b', icon: 'ticket' },
  { name: 'Gaming', group: 'Entertainment', color: '#eab308', icon: 'gamepad-2' },
  { name: 'Other Entertainment', group: 'Entertainment', color: '#f59e0b', icon: 'film' },
  { name: 'Rent/Mortgage', group: 'Housing', color: '#22d3ee', icon: 'house' },
  { name: 'Home Maintenance', group: 'Housing', color: '#06b6d4', icon: 'wrench' },
  { name: 'Other Housing', group: 'Housing', color: '#06b6d4', icon: 'home' },
  { name: 'Gas & Electric', group: 'Bills & Utilities', color: '#3b82f6', icon: 'zap' },
  { name: 'Water', group: 'Bills & Utilities', color: '#38bdf8', icon: 'droplet' },
  { name: 'Internet & Cable', group: 'Bills & Utilities', color: '#6366f1', icon: 'wifi' },
  { name: 'Phone', group: 'Bills & Utilities', color: '#818cf8', icon: 'smartphone' },
  { name: 'Trash & Recycling', group: 'Bills & Utilities', color: '#1d4ed8', icon: 'trash-2' },
  { name: 'Insurance', group: 'Bills & Utilities', color: '#4f46e5', icon: 'shield' },
  { name: 'Other Bills', group: 'Bills & Utilities', color: '#6366f1', icon: 'lightbulb' },
  { name: 'Doctor', group: 'Healthcare', color: '#fb7185', icon: 'stethoscope' },
  { name: 'Pharmacy', group: 'Healthcare', color: '#f43f5e', icon: 'pill' },
  { name: 'Dental', group: 'Healthcare', color: '#e11d48', icon: 'smile' },
  { name: 'Vision', group: 'Healthcare', color: '#be123c', icon: 'eye' },
  { name: 'Other Healthcare', group: 'Healthcare', color: '#f43f5e', icon: 'heart-pulse' },
  { name: 'Flights', group: 'Travel', color: '#14b8a6', icon: 'plane' },
  { name: 'Lodging', group: 'Travel', color: '#0d9488', icon: 'bed-double' },
  { name: 'Other Travel', group: 'Travel', color: '#14b8a6', icon: 'luggage' },
  { name: 'Gym & Fitness', group: 'Personal Care', color: '#d946ef', icon: 'dumbbell' },
  { name: 'Hair & Beauty', group: 'Personal Care', color: '#e879f9', icon: 'scissors' },
  { name: 'Other Personal Care', group: 'Personal Care', color: '#d946ef', icon: 'flower-2' },
  { name: 'Professional Services', group: 'Services', color: '#65a30d', icon: 'briefcase' },
  { name: 'Childcare', group: 'Services', color: '#84cc16', icon: 'baby' },
  { name: 'Other Services', group: 'Services', color: '#65a30d', icon: 'briefcase' },
  { name: 'Bank Fees', group: 'Fees & Charges', color: '#a855f7', icon: 'credit-card' },
  { name: 'Taxes & Government', group: 'Fees & Charges', color: '#9333ea', icon: 'landmark' },
  { name: 'Other Fees', group: 'Fees & Charges', color: '#a855f7', icon: 'receipt' },
  { name: 'Tuition', group: 'Education', color: '#0ea5e9', icon: 'graduation-cap' },
  { name: 'Other Education', group: 'Education', color: '#0ea5e9', icon: 'book-open' },
  { name: 'Donations', group: 'Gifts & Donations', color: '#fb923c', icon: 'hand-heart' },
  { name: 'Gifts', group: 'Gifts & Donations', color: '#fdba74', icon: 'gift' },
  { name: 'Car Payment', group: 'Debt Payments', color: '#ef4444', icon: 'car' },
  { name: 'Student Loan', group: 'Debt Payments', color: '#f87171', icon: 'graduation-cap' },
  { name: 'Personal Loan', group: 'Debt Payments', color: '#dc2626', icon: 'banknote' },
  { name: 'Credit Card Payment', group: 'Debt Payments', color: '#b91c1c', icon: 'credit-card' },
  { name: 'Other Debt Payment', group: 'Debt Payments', color: '#ef4444', icon: 'landmark' },
  { name: 'Wages', group: 'Income', color: '#10b981', icon: 'wallet' },
  { name: 'Interest & Dividends', group: 'Income', color: '#22c55e', icon: 'trending-up' },
  { name: 'Other Income', group: 'Income', color: '#10b981', icon: 'wallet' },
  { name: 'Account Transfer', group: 'Transfers', color: '#b8860b', icon: 'arrow-right-left' },
  { name: 'Deposit', group: 'Transfers', color: '#ca8a04', icon: 'arrow-down-to-line' },
  { name: 'Withdrawal', group: 'Transfers', color: '#a16207', icon: 'arrow-up-from-line' },
  { name: 'Other Transfer', group: 'Transfers', color: '#b8860b', icon: 'arrow-right-left' },
  { name: 'Other Investments', group: 'Investments', color: '#22c55e', icon: 'trending-up' },
] as const satisfies readonly TaxonomyEntry[]

/**
 * The built-in categories: the groups, then their leaves. Their place here is the order in which they are listed.
 * The names are stored in ledgers, so none may change.
 */
export const taxonomy: readonly TaxonomyEntry[] = entries

/** The name of a built-in category, a group or a leaf. */
export type BuiltInCategory = (typeof entries)[number]['name']
type BuiltInGroup = Extract<(typeof entries)[number], { group: null }>['name']

const groupOfName = new Map(taxonomy.map((entry) => [entry.name, entry.group]))

/** The colour of each built-in category, by name. */
export const taxonomyColors: ReadonlyMap<string, string> = new Map(
  taxonomy.map((entry) => [entry.name, entry.color]),
)

const otherLeaves: Readonly<Record<Exclude<BuiltInGroup, 'Other'>, BuiltInCategory>> = {
  'Food & Dining': 'Other Food & Dining',
  Transportation: 'Other Transportation',
  Shopping: 'Other Shopping',
  Entertainment: 'Other Entertainment',
  Housing: 'Other Housing',
  'Bills & Utilities': 'Other Bills',
  Healthcare: 'Other Healthcare',
  Travel: 'Other Travel',
  'Personal Care': 'Other Personal Care',
  Services: 'Other Services',
  'Fees & Charges': 'Other Fees',
  Education: 'Other Education',
  'Debt Payments': 'Other Debt Payment',
  Income: 'Other Income',
  Transfers: 'Other Transfer',
  Investments: 'Other Investments',
  'Gifts & Donations': 'Gifts',
}

/** The leaf that takes what is filed on a group itself, by the group's name. The group Other has no leaves. */
export const otherLeafNames: ReadonlyMap<string, string> = new Map(Object.entries(otherLeaves))

/** The group of a built-in leaf; every other name as it is. */
export function taxonomyParentOf(name: string): string {
  return groupOfName.get(name) ?? name
}

/** Whether the name is that of a built-in group. */
export function isTaxonomyParent(name: string): boolean {
  return groupOfName.get(name) === null
}

/** The "Other" leaf of a built-in group; every other name as it is. */
export function resolveCategory(name: string): string {
  return otherLeafNames.get(name) ?? name
}

const billGroups: ReadonlySet<string> = new Set([
  'Housing',
  'Bills & Utilities',
  'Debt Payments',
  'Fees & Charges',
])

/** Whether what repeats in a category is a bill. All else that repeats is a subscription. */
export function holdsBills({ name, parentName }: { name: string; parentName: string | null }): boolean {
  return billGroups.has(parentName ?? name)
}

export type CategoryKind = 'spending' | 'debt' | 'cardPayment' | 'transfer' | 'income'

const cardPayment = 'Credit Card Payment'

const kindsByName: ReadonlyMap<string | null, CategoryKind> = new Map([
  [cardPayment, 'cardPayment'],
  ['Transfers', 'transfer'],
  ['Income', 'income'],
  ['Debt Payments', 'debt'],
])

/** Whether money filed under a category of this kind is spent, earned or only moved. */
export function typeOfKind(kind: CategoryKind | undefined): 'expense' | 'income' | 'transfer' {
  if (kind === 'transfer' || kind === 'cardPayment') return 'transfer'
  return kind === 'income' ? 'income' : 'expense'
}

/** What the rows of a category are: that of its own name, else of its group's, else money spent. */
export function categoryKind({
  name,
  parentName,
}: {
  name: string
  parentName: string | null
}): CategoryKind {
  return kindsByName.get(name) ?? kindsByName.get(parentName) ?? 'spending'
}

/** Whether the rows of a built-in category are money spent, debts among it. */
export function isMoneySpent(name: string): boolean {
  return typeOfKind(categoryKind({ name, parentName: taxonomyParentOf(name) })) === 'expense'
}

const groupsOfEarnings = new Set(['Income', 'Transfers', 'Investments', 'Other'])

/**
 * Whether money that comes in under a category was spent there before. In groups of their own, and in some that are
 * built in, people also file what they earn. A built-in category that was moved to such a group stays what it was.
 */
export function takesOnlyRefunds({
  name,
  parentName,
  isSystem = false,
}: {
  name: string
  parentName: string | null
  isSystem?: boolean
}): boolean {
  const group = [parentName ?? name, isSystem ? taxonomyParentOf(name) : ''].find(isTaxonomyParent)
  return group !== undefined && !groupsOfEarnings.has(group)
}

const groupsOutsideSpend = new Set(['Transfers', 'Income', 'Debt Payments'])
const groupsOutsideCashflow = new Set(['Transfers', 'Income'])

/** Whether rows of the built-in category of this name stay out of what was spent. */
export function spendExcludedName(name: string | null): boolean {
  return name !== null && (name === cardPayment || groupsOutsideSpend.has(taxonomyParentOf(name)))
}

/** Whether rows of the built-in category of this name stay out of cash flow. */
export function cashflowExcludedName(name: string | null): boolean {
  return name !== null && (name === cardPayment || groupsOutsideCashflow.has(taxonomyParentOf(name)))
}
