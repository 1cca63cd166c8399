import { rowMeaning } from '../budget/names/row-meaning.ts'
import { resolveCategory } from '../budget/names/taxonomy.ts'
import { leafOfNamedShop } from './keywords.ts'
import { leafOfMeaning } from './leaf-of-meaning.ts'
import { isBetweenPeople, leafOfWords } from './leaf-of-words.ts'

/**
 * The category of a bank-feed row: by its detailed code, else by its primary code, else by the words of its text.
 * Gives only names that `known` has, else "Other". The feed calls money sent to people a transfer too, and a check: as
 * one it would leave the month unseen.
 */
export function leafForFeedCategory(
  primary: string | null,
  detailed: string | null,
  text: string,
  amount: number,
  known: { has(name: string): boolean },
): string {
  const isSent = amount < 0 && primary === 'TRANSFER_OUT' && !ownMoves.has(detailed ?? '')
  if (isSent && (isBetweenPeople(text) || check.test(text))) return 'Other'

  const leaf = detailed && feedDetailedLeaves.get(detailed)
  // Without its details, the feed only says of a card's bill that it pays a debt: it would count as spent twice.
  const told = !leaf && primary === 'LOAN_PAYMENTS' ? leafOfMeaning(rowMeaning([text], amount)) : null
  if (told && known.has(told)) return told
  const byCode =
    leaf && known.has(leaf) ? leaf : primary && knownNameOf(feedPrimaryGroups.get(primary) ?? primary, known)
  if (byCode) return leafOfNamedShop(byCode, text, known, amount) ?? byCode

  return leafOfWords(text, amount, known)
}

/** What goes to an account of one's own, or is taken out in cash. */
const ownMoves = new Set([
  'TRANSFER_OUT_SAVINGS',
  'TRANSFER_OUT_INVESTMENT_AND_RETIREMENT_FUNDS',
  'TRANSFER_OUT_WITHDRAWAL',
])

const check = /^\W*che(?:ck|que)(?: (?:paid|no\b|number)|\W*(?:\d|$))/i

function knownNameOf(group: string, known: { has(name: string): boolean }): string | undefined {
  return [resolveCategory(group), group].find((name) => known.has(name))
}

/** The group of each primary code of the bank feed. From DINING on: other forms of the codes. */
export const feedPrimaryGroups: ReadonlyMap<string, string> = new Map([
  ['INCOME', 'Income'],
  ['TRANSFER_IN', 'Transfers'],
  ['TRANSFER_OUT', 'Transfers'],
  ['LOAN_PAYMENTS', 'Debt Payments'],
  ['BANK_FEES', 'Fees & Charges'],
  ['ENTERTAINMENT', 'Entertainment'],
  ['FOOD_AND_DRINK', 'Food & Dining'],
  ['GENERAL_MERCHANDISE', 'Shopping'],
  ['HOME_IMPROVEMENT', 'Housing'],
  ['MEDICAL', 'Healthcare'],
  ['PERSONAL_CARE', 'Personal Care'],
  ['GENERAL_SERVICES', 'Services'],
  ['GOVERNMENT_AND_NON_PROFIT', 'Gifts & Donations'],
  ['TRANSPORTATION', 'Transportation'],
  ['TRAVEL', 'Travel'],
  ['RENT_AND_UTILITIES', 'Bills & Utilities'],
  ['DINING', 'Food & Dining'],
  ['FOOD_RETAIL', 'Food & Dining'],
  ['TRAVEL_AND_TRANSPORTATION', 'Travel'],
  ['INSURANCE_AND_TAX', 'Bills & Utilities'],
  ['CHILDCARE_AND_EDUCATION', 'Education'],
  ['PET_CARE_AND_SUPPLIES', 'Shopping'],
  ['BANK_PENALTIES', 'Fees & Charges'],
  ['INTEREST_PAYMENTS', 'Fees & Charges'],
  ['TAX_REFUND', 'Income'],
  ['INTERESTS_AND_DIVIDENDS', 'Investments'],
  ['OTHER', 'Other'],
  ['UNKNOWN', 'Other'],
])

/** Under each primary code: the leaf, and what its detailed codes add to the primary one. */
const detailedCodes = {
  INCOME: {
    'Interest & Dividends': 'DIVIDENDS INTEREST_EARNED',
    'Other Income': 'RETIREMENT_PENSION TAX_REFUND UNEMPLOYMENT OTHER_INCOME',
    Wages: 'WAGES',
  },
  TRANSFER_IN: {
    'Other Transfer': 'CASH_ADVANCES_AND_LOANS OTHER_TRANSFER_IN',
    Deposit: 'DEPOSIT',
    'Account Transfer': 'INVESTMENT_AND_RETIREMENT_FUNDS SAVINGS ACCOUNT_TRANSFER',
  },
  TRANSFER_OUT: {
    'Account Transfer': 'INVESTMENT_AND_RETIREMENT_FUNDS SAVINGS ACCOUNT_TRANSFER',
    Withdrawal: 'WITHDRAWAL',
    'Other Transfer': 'OTHER_TRANSFER_OUT',
  },
  LOAN_PAYMENTS: {
    'Car Payment': 'CAR_PAYMENT',
    'Credit Card Payment': 'CREDIT_CARD_PAYMENT',
    'Personal Loan': 'PERSONAL_LOAN_PAYMENT',
    'Rent/Mortgage': 'MORTGAGE_PAYMENT',
    'Student Loan': 'STUDENT_LOAN_PAYMENT',
    'Other Debt Payment': 'OTHER_PAYMENT',
  },
  BANK_FEES: {
    'Bank Fees': 'ATM_FEES FOREIGN_TRANSACTION_FEES INSUFFICIENT_FUNDS INTEREST_CHARGE OVERDRAFT_FEES',
    'Other Fees': 'OTHER_BANK_FEES',
  },
  ENTERTAINMENT: {
    'Other Entertainment': 'CASINOS_AND_GAMBLING OTHER_ENTERTAINMENT',
    Streaming: 'MUSIC_AND_AUDIO TV_AND_MOVIES',
    'Events & Concerts': 'SPORTING_EVENTS_AMUSEMENT_PARKS_AND_MUSEUMS',
    Gaming: 'VIDEO_GAMES',
  },
  FOOD_AND_DRINK: {
    'Alcohol & Bars': 'BEER_WINE_AND_LIQUOR',
    'Coffee Shops': 'COFFEE',
    'Fast Food': 'FAST_FOOD',
    Groceries: 'GROCERIES',
    'Restaurants & Bars': 'RESTAURANT',
    'Other Food & Dining': 'VENDING_MACHINES OTHER_FOOD_AND_DRINK',
  },
  GENERAL_MERCHANDISE: {
    Clothing: 'CLOTHING_AND_ACCESSORIES',
    Electronics: 'ELECTRONICS',
    'Gifts & Novelties': 'GIFTS_AND_NOVELTIES',
    'Other Shopping': `BOOKSTORES_AND_NEWSSTANDS CONVENIENCE_STORES DEPARTMENT_STORES DISCOUNT_STORES OFFICE_SUPPLIES
      ONLINE_MARKETPLACES PET_SUPPLIES SPORTING_GOODS SUPERSTORES TOBACCO_AND_VAPE
      OTHER_GENERAL_MERCHANDISE`,
  },
  HOME_IMPROVEMENT: {
    'Home Goods': 'FURNITURE',
    'Home Maintenance': 'HARDWARE REPAIR_AND_MAINTENANCE SECURITY',
    'Other Housing': 'OTHER_HOME_IMPROVEMENT',
  },
  MEDICAL: {
    Dental: 'DENTAL_CARE',
    Vision: 'EYE_CARE',
    Pharmacy: 'PHARMACIES_AND_SUPPLEMENTS',
    Doctor: 'PRIMARY_CARE',
    'Other Healthcare': 'NURSING_CARE VETERINARY_SERVICES OTHER_MEDICAL',
  },
  PERSONAL_CARE: {
    'Gym & Fitness': 'GYMS_AND_FITNESS_CENTERS',
    'Hair & Beauty': 'HAIR_AND_BEAUTY',
    'Other Personal Care': 'LAUNDRY_AND_DRY_CLEANING OTHER_PERSONAL_CARE',
  },
  GENERAL_SERVICES: {
    'Professional Services': 'ACCOUNTING_AND_FINANCIAL_PLANNING CONSULTING_AND_LEGAL',
    'Other Transportation': 'AUTOMOTIVE',
    Childcare: 'CHILDCARE',
    Tuition: 'EDUCATION',
    Insurance: 'INSURANCE',
    'Other Services': 'POSTAGE_AND_SHIPPING STORAGE OTHER_GENERAL_SERVICES',
  },
  GOVERNMENT_AND_NON_PROFIT: {
    Donations: 'DONATIONS',
    'Taxes & Government': 'GOVERNMENT_DEPARTMENTS_AND_AGENCIES TAX_PAYMENT',
    'Other Fees': 'OTHER_GOVERNMENT_AND_NON_PROFIT',
  },
  TRANSPORTATION: {
    'Bikes & Scooters': 'BIKES_AND_SCOOTERS',
    'Gas & Fuel': 'GAS',
    Parking: 'PARKING',
    'Public Transit': 'PUBLIC_TRANSIT',
    'Ride Share': 'TAXIS_AND_RIDE_SHARES',
    'Other Transportation': 'TOLLS OTHER_TRANSPORTATION',
  },
  TRAVEL: {
    Flights: 'FLIGHTS',
    Lodging: 'LODGING',
    'Other Travel': 'RENTAL_CARS OTHER_TRAVEL',
  },
  RENT_AND_UTILITIES: {
    'Gas & Electric': 'GAS_AND_ELECTRICITY',
    'Internet & Cable': 'INTERNET_AND_CABLE',
    'Rent/Mortgage': 'RENT',
    'Trash & Recycling': 'SEWAGE_AND_WASTE_MANAGEMENT',
    Phone: 'TELEPHONE',
    Water: 'WATER',
    'Other Bills': 'OTHER_UTILITIES',
  },
}

/** The leaf of each detailed code of the bank feed. */
export const feedDetailedLeaves: ReadonlyMap<string, string> = new Map(
  Object.entries(detailedCodes).flatMap(([primary, leaves]) =>
    Object.entries(leaves).flatMap(([leaf, suffixes]) =>
      suffixes.split(/\s+/).map((suffix): [string, string] => [`${primary}_${suffix}`, leaf]),
    ),
  ),
)
