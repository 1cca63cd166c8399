/*
 * Invents transactions for the feed of a made-up bank. History is filled in day by day from a
 * seeded generator and is booked at once, while a passing moment uses chance, books some of what
 * was pending and adds one new pending purchase. Both end in the same helper, which chooses the
 * account and draws the amount. Spending is above zero, and income below it.
 */
import { addDays, dayOfMonth } from '../../src/bridge/days.ts'
import { seededRandom } from '../connected/bank-model.ts'
import type { MadeUpBank } from './banks.ts'

/** Merchants that do not exist. The code's first word is the category's group. */
type Merchant = [text: string, name: string, code: string, from: number, to: number]

/** What is paid on the same day of each month; money in is below zero. */
const monthly: [day: number, ...Merchant][] = [
  [1, 'BRIARWOOD APARTMENTS RENT', 'Briarwood Apartments', 'RENT_AND_UTILITIES RENT', 1450, 1450],
  [1, 'FERNHILL DESIGN PAYROLL PPD', 'Fernhill Design', 'INCOME WAGES', -2310.4, -2310.4],
  [5, 'CITY LIGHT & POWER WEB PMT', 'City Light & Power', 'RENT_AND_UTILITIES GAS_AND_ELECTRICITY', 60, 120],
  [8, 'MOONBEAM TV 8885550142', 'Moonbeam TV', 'ENTERTAINMENT TV_AND_MOVIES', 13.99, 13.99],
  [12, 'NORTHWIRE INTERNET AUTOPAY', 'Northwire', 'RENT_AND_UTILITIES INTERNET_AND_CABLE', 55, 55],
  [15, 'FERNHILL DESIGN PAYROLL PPD', 'Fernhill Design', 'INCOME WAGES', -2310.4, -2310.4],
  [20, 'IRON OAK GYM MONTHLY DUES', 'Iron Oak Gym', 'PERSONAL_CARE GYMS_AND_FITNESS_CENTERS', 39, 39],
]

/**
 * These have no fixed day and are drawn with equal chance. Being in this list also sends a
 * purchase to the credit card, if the bank has one.
 */
const daily: Merchant[] = [
  ['SQ *BLUE KETTLE COFFEE 0417', 'Blue Kettle Coffee', 'FOOD_AND_DRINK COFFEE', 3.5, 9],
  ['GREENLEAF MARKET #112', 'Greenleaf Market', 'FOOD_AND_DRINK GROCERIES', 18, 140],
  ['TST* SMALL PLATES KITCHEN', 'Small Plates Kitchen', 'FOOD_AND_DRINK RESTAURANT', 14, 75],
  ['HILLTOP FUEL 00321', 'Hilltop Fuel', 'TRANSPORTATION GAS', 28, 62],
  ['METRO TRANSIT MOBILE', 'Metro Transit', 'TRANSPORTATION PUBLIC_TRANSIT', 2.75, 2.75],
  ['PARCEL & PINE ONLINE 9X2', 'Parcel & Pine', 'GENERAL_MERCHANDISE ONLINE_MARKETPLACES', 9, 180],
  ['WELLSPRING PHARMACY 77', 'Wellspring Pharmacy', 'MEDICAL PHARMACIES_AND_SUPPLEMENTS', 6, 45],
]

/** Gives a bank the booked transactions of the days before `today`: the same ones each time. */
export function fillWithHistory(bank: MadeUpBank, today: string, days = 150): void {
  // The seed is the length of the id, 6 for "harbor". Each draw moves the sequence on, so a
  // merchant or a draw added anywhere changes what comes after it.
  const random = seededRandom(bank.id.length)
  // Goes from the oldest day to yesterday; today itself is left out.
  for (let ago = days; ago > 0; ago--) {
    const date = addDays(today, -ago)
    for (const [day, ...merchant] of monthly) {
      if (day === dayOfMonth(date)) addPurchase(bank, merchant, date, false, random)
    }
    // A day has no such purchase with a chance of 0.45, and about 1.2 of them on average.
    while (random() < 0.55) addPurchase(bank, oneOf(daily, random), date, false, random)
  }
}

/** Lets a moment pass at a bank: what was pending is booked, some with a tip, and something new is bought. */
export function passMoment(bank: MadeUpBank, today: string, random = Math.random): void {
  for (const pending of [...bank.feed.transactions.values()].filter((each) => each.pending)) {
    // Restaurants add a tip of 18 percent, rounded to cents: 20 becomes 2360 / 100 = 23.6.
    const amount = pending.name.startsWith('TST*') ? Math.round(pending.amount * 118) / 100 : pending.amount
    if (random() < 0.5) bank.feed.book(pending, { amount })
  }
  // Added after the loop, so a new purchase stays pending at least until the next moment.
  addPurchase(bank, oneOf(daily, random), today, true, random)
}

function addPurchase(
  { accounts, feed }: MadeUpBank,
  [name, merchant_name, code, from, to]: Merchant,
  date: string,
  pending: boolean,
  random: () => number,
): void {
  // At Harbor Credit Union coffee goes on the card and rent on the first account. A bank without a
  // card has both on its first account.
  const isForCard = daily.some(([text]) => text === name)
  const account = accounts.find(({ type }) => isForCard && type === 'credit') ?? accounts[0]
  // With a range of 3.5 to 9, a draw of 0.5 gives 6.25. Equal ends give a fixed amount but still
  // use up a draw.
  feed.add({
    ...{ date, name, merchant_name, pending, account_id: account.account_id },
    amount: Math.round((from + random() * (to - from)) * 100) / 100,
    personal_finance_category: code.split(' ')[0],
    personal_finance_category_detailed: code.replace(' ', '_'),
  })
}

function oneOf<T>(list: readonly T[], random: () => number): T {
  // The draw must stay below 1, or the index would fall past the end of the list.
  return list[Math.floor(random() * list.length)]
}
