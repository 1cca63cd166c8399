/*
 * Checks what a question is taken to be about: a merchant, a category, an account, several names
 * at once, or everything. Most tests here are tables whose rows go through scopeOf, which calls
 * readScope and flattens the result into one short string to compare. The names come from
 * namesContext, or from bankNames where merchants are written as banks write them. Since the
 * reading rests on neighbouring words, rows often come in pairs that differ by a word or two and
 * must part ways.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { readScope } from '../../../src/llm/reader/scope.ts'
import { keepsPace } from '../../keeps-pace.ts'
import { namesContext } from './names-context.ts'

/** What a question was read to be about, in short. */
function scopeOf(question: string, context = namesContext): string {
  // The question goes in lower-cased for matching and once more as it was typed, so capitals
  // remain available to the reader. With a context of its own, a table can replace the default
  // names.
  const { scope, account, category, among } = readScope(question.toLowerCase(), context, question)
  const name = scope.kind === 'all' ? 'all' : `${scope.kind} ${scope.name}`
  // Absent parts drop out, so "Costco groceries" gives "merchant Costco in Groceries". The names
  // of `among` are added without their kind, which is why a category beside two cards reads
  // "category Shopping Travel Visa + Cash Back Mastercard".
  return [name, account && `on ${account}`, category && `in ${category}`, among?.names.join(' + ')]
    .filter(Boolean)
    .join(' ')
}

// Target and Next are shops here and everyday words too. "on target" and "the next one" must stay
// "all", while "at target", "My target orders" and "Next clothes" leave room for a shop.
test('a plain word is no shop, and a shop called like one is found where a shop must stand', () => {
  for (const [question, scope] of [
    ['How much did I spend in March?', 'all'],
    ['Am I on target?', 'all'],
    ['That 45 dollar charge', 'all'],
    ['What was next month like?', 'all'],
    ['How much is left to spend?', 'all'],
    ['The other one', 'all'],
    ['How much did I spend at target in May?', 'merchant Target'],
    ['My target orders', 'merchant Target'],
    ['Show me the best ones', 'all'],
    ['What did we spend on Next clothes?', 'merchant Next'],
    ['And without target?', 'merchant Target'],
    ['How much did Next cost me in May?', 'merchant Next'],
    ['How much did the next one cost?', 'all'],
  ])
    equal(scopeOf(question), scope, question)
})

test('a category word is that category, unless a shop stands beside it', () => {
  for (const [question, scope] of [
    ['How much on coffee?', 'category Coffee Shops'],
    ['Coffee in March', 'category Coffee Shops'],
    ['Starbucks coffee in March', 'merchant Starbucks'],
    ['What did I spend at restaurants?', 'category Restaurants & Bars'],
    ['How often did we eat out?', 'category Restaurants & Bars'],
    ['Gas in May', 'category Gas & Fuel'],
    ['My gas bill', 'category Gas & Electric'],
    ['Charity this year', 'category Donations'],
    ['Utilities', 'category Bills & Utilities'],
    ['Medicine in May', 'category Pharmacy'],
    ['What is in Other?', 'category Other'],
    ['May shopping', 'category Shopping'],
    ['Shopping purchases over $50', 'category Shopping'],
    ['Was travel higher in May?', 'category Travel'],
    ['I was shopping in May', 'all'],
    ['Costco groceries', 'merchant Costco in Groceries'],
    ['What do Costco and Target come to?', 'all Costco + Target'],
    ['Whole Foods groceries', 'merchant Whole Foods'],
    ['How much did the food bank get?', 'merchant City Food Bank'],
    ['Gift spending in May', 'category Gifts'],
    ['How much on groceries at Costco?', 'merchant Costco in Groceries'],
    ['Groceries at Whole Foods in May', 'merchant Whole Foods in Groceries'],
    ['Food at restaurants in May', 'category Restaurants & Bars'],
  ])
    equal(scopeOf(question), scope, question)
})

// Accents, apostrophes, "and" for "&" and another script may differ from the ledger, but a
// half-right longer name must not fall back to a shorter one: "Uber Eat" gives "all", not Uber.
// Part of a name needs a place where a shop fits, so "at lina" finds Osteria Lina and "The lina
// trip" does not.
test('a name is found however it is spelled, and the whole name wins over its first word', () => {
  for (const [question, scope] of [
    ['Uber in May', 'merchant Uber'],
    ['Uber Eats in May', 'merchant Uber Eats'],
    ['Spent on Uber Eat in May', 'all'],
    ['Spent with Costco Pay', 'merchant Costco Pay'],
    ['What did Costco pay me?', 'merchant Costco'],
    ['what did trader joes cost me', "merchant Trader Joe's"],
    ['cafe muller', 'merchant Café Müller'],
    ['Bäckerei Schulz in May', 'merchant Baeckerei Schulz'],
    ['h and m this year', 'merchant H&M'],
    ['dm this year', 'merchant dm'],
    ['寿司屋 in May', 'merchant 寿司屋'],
    ['suica in May', 'merchant モバイルSuica'],
    ['How much did Harlow pay me?', 'merchant Harlow Medical Group'],
    ['How much at lina?', 'merchant Osteria Lina'],
    ['The lina trip', 'all'],
    ['How much did I spend on blue jeans?', 'all'],
    ['How much did I spend on my Harlow trip?', 'all'],
    ['How much Kindergeld did we get?', 'merchant Kindergeld'],
  ])
    equal(scopeOf(question), scope, question)
})

// The unknown name ends where a time or an amount begins: "vellmart under $15" and "vellmart three
// months ago, thanks" both leave Vellmart. What follows "at" is not enough by itself, as "the
// airport", "the end of May" and "4.1% APY" show.
test('a shop that the ledger lacks keeps its name, without the time or the bound behind it', () => {
  for (const [question, scope] of [
    ['Spent at vellmart a month', 'merchant Vellmart'],
    ['Spent at vellmart March 2026', 'merchant Vellmart'],
    ['Spent at vellmart under $15', 'merchant Vellmart'],
    ['Spent at vellmart three months ago, thanks', 'merchant Vellmart'],
    ['Spent at blue bottle cafe', 'merchant Blue Bottle Cafe'],
    ['And Whole Foods?', 'merchant Whole Foods'],
    ['Spent at the airport', 'all'],
    ['How much did I send to Anna?', 'merchant Anna'],
    ['What did I have at the end of May?', 'all'],
    ['$12,400 at 4.1% APY', 'all'],
  ])
    equal(scopeOf(question), scope, question)
})

// One word may serve twice: in "Travel on my Travel Visa" the first "Travel" is the category and
// the second belongs to the card. A kind that fits two accounts, such as "credit cards", names
// both through `among`, and "savings rate" names no account.
test('accounts constrain, by their name or their kind', () => {
  for (const [question, scope] of [
    ['What did I spend on my Visa?', 'account Travel Visa'],
    ['And on the mastercard?', 'account Cash Back Mastercard'],
    ['Spent at Costco on my Visa', 'merchant Costco on Travel Visa'],
    ['Spent from my checking account', 'account Everyday Checking'],
    ['Spent with my credit cards', 'all Travel Visa + Cash Back Mastercard'],
    ['What is my savings rate?', 'all'],
    ['Travel on my Travel Visa in May', 'category Travel on Travel Visa'],
    ['Travel on the visa in May', 'category Travel on Travel Visa'],
    ['Coffee on the travel card', 'category Coffee Shops on Travel Visa'],
    ['Shopping on my visa and mastercard', 'category Shopping Travel Visa + Cash Back Mastercard'],
  ])
    equal(scopeOf(question), scope, question)
})

// These rows compare `among` itself, because scopeOf leaves out its kind. The names keep the order
// of the question but take the ledger's wording, so "Power and travel" becomes Gas & Electric,
// then Travel.
test('several names are read one by one, with the shop that the ledger lacks', () => {
  for (const [question, kind, names] of [
    ['How much at Costco and Walmart in May?', 'merchant', ['Costco', 'Walmart']],
    ['Which costs more, Uber or Costco?', 'merchant', ['Uber', 'Costco']],
    ['Groceries vs restaurants', 'category', ['Groceries', 'Restaurants & Bars']],
    ['Power and travel in May', 'category', ['Gas & Electric', 'Travel']],
    ['Shopping and groceries in May', 'category', ['Shopping', 'Groceries']],
    ['Spent on coffee, travel and rent', 'category', ['Coffee Shops', 'Travel', 'Rent/Mortgage']],
  ] as const)
    deepEqual(readScope(question.toLowerCase(), namesContext, question).among, { kind, names })
})

/** Merchants as bank files write them. */
const bankNames = {
  ...namesContext,
  merchants: [
    ...[
      'NEXT RETAIL LTD 0213',
      'GAP 8812 LONDON GB',
      'TESCO STORES 2231',
      'TESCO EXPRESS 3321',
      'MARKS&SPENCER PLC',
    ],
    ...[
      'JB HI FI 221',
      'SEVEN-ELEVEN 0412',
      'AVERAGE JOES GYM',
      'JOE & THE JUICE',
      'FREE PEOPLE LONDON',
      'VISA DIRECT',
    ],
    ...[
      'AMZN MKTP UK*2K3LM',
      'AMAZON PRIME*2R44',
      'CB DECATHLON 221',
      'BP M25 SOUTH',
      'COFFEE BEAN 221',
      'RENT-A-CAR 7',
    ],
    ...['CHECK 1041', 'CHECK 1042', 'スターバックス 渋谷店', 'ローソン', '吉野家', 'PARK CAFE'],
  ],
}

test('a shop is found by what people call it, however the bank does', () => {
  for (const [question, scope] of [
    ['How much at next in May?', 'merchant Next Retail LTD'],
    ['Tesco this year', 'merchant Tesco'],
    ['m&s in May', 'merchant Marks&Spencer Plc'],
    ['jb hifi in May', 'merchant JB HI FI 221'],
    ['Spent at 7-11', 'merchant Seven-Eleven'],
    ['Average Joes in May', 'merchant Average Joes Gym'],
    ['Amazon in May', 'merchant Amazon'],
    ['decathlon in May', 'merchant CB Decathlon 221'],
    ['How much at bp?', 'merchant BP M25 South'],
    ['starbucks in May', 'merchant スターバックス 渋谷店'],
    ['At Lawson and Yoshinoya in May', 'all ローソン + 吉野家'],
    ['What was check 1042?', 'merchant CHECK 1042'],
    ['On my visa in May', 'account Travel Visa'],
    ['Visa Direct in May', 'merchant Visa Direct'],
    ['On my visa and mastercard', 'all Travel Visa + Cash Back Mastercard'],
    ['Tesco and next in May', 'all Tesco Stores + Tesco Express + Next Retail LTD'],
    ['Coffee in March', 'category Coffee Shops'],
    ['Rent in May', 'category Rent/Mortgage'],
    ['Piano lessons in May', 'all'],
    ['How often did I park in April?', 'all'],
    ['Total in May', 'all'],
  ])
    equal(scopeOf(question, bankNames), scope, question)
})

test('a long pasted text is read in a moment', async () => {
  // `repeat` cuts the fraction off its count, so the texts come out at almost the same length: 102
  // times 49 characters and 714 times 7 both make 4998, and 500 times 10 makes 5000. A difference
  // in time then comes from the wording and not from the size.
  const [plain, ...awkward] = [
    'how much did we pay for food when my sister came ',
    'at foo ',
    'groceries ',
  ].map((part) => part.repeat(5000 / part.length))
  // Plain prose is the yardstick. The awkward texts offer a new place for a shop or a category at
  // each repetition, where a reader that starts over from each one would slow down sharply.
  await keepsPace((text) => readScope(text, bankNames), plain, awkward)
})
