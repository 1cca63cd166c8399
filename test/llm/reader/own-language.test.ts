/*
 * Checks in tables how a question that mixes languages is turned into English, first its months,
 * dates and particles through inEnglish, then its everyday things through withEnglishThings.
 * Neither function takes a country: both depend on the region that setCurrentRegion last stored,
 * so the region has to be set before each call. The last test chains the two in that order and
 * expects plain English to come out unchanged.
 */
import { equal } from 'node:assert/strict'
import { after, test } from 'node:test'
import { regionTable, setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { withEnglishThings } from '../../../src/llm/reader/everyday-things.ts'
import { inEnglish } from '../../../src/llm/reader/own-language.ts'
import { namesContext } from './names-context.ts'

/**
 * The spread must come first, so that this list replaces the merchants of the shared fixture as a
 * whole. Accounts, categories and merchantOfBankWord stay as they are there.
 */
const context = {
  ...namesContext,
  merchants: [
    'セブン-イレブン',
    'Juni Lindqvist',
    'スターバックス',
    'すき家',
    'ほっともっと',
    'ダイソー',
    'BAECKEREI SCHULZ',
    'DoorDash',
    'Geico',
  ],
}

// Runs once, when the tests are through. Between tests the region stays as the last row left it,
// which is why each row sets its own.
after(() => setCurrentRegion('US'))

// Position decides: 'Juni' after 'paid' stays a name, after 'in' it becomes June. Dotted dates
// need a country that writes them, so '16.3.' is March 16 for DE and untouched for US, and they
// need a possible day and month: '3.50.' and '40.13.' have no such month and stay.
test('months may be named in the language of the country, and Japanese names have their particles', () => {
  for (const [country, question, english] of [
    ['DE', 'Rent in Mai and März 2025?', 'Rent in May and March 2025?'],
    ['DE', 'Maerz vs Februar', 'March vs February'],
    // The name of a shop, a person or a thing wins where no month must stand.
    ['DE', 'paid Juni in Juni', 'paid Juni in June'],
    ['ES', 'at Mayo Clinic in mayo', 'at Mayo Clinic in May'],
    ['MY', 'my Mac in Mac', 'my Mac in March'],
    ['PL', '5 maja', '5 May'],
    ['US', 'in Mai', 'in Mai'],
    // A dot behind a date ends no sentence, but where another one begins.
    ['DE', 'from 16.3. till 31.3.', 'from March 16 till March 31'],
    ['DE', 'I was away until 5.6. How much after that?', 'I was away until June 5. How much after that?'],
    ['DE', 'over 3.50. and 40.13.', 'over 3.50. and 40.13.'],
    ['US', 'from 16.3. till 31.3.', 'from 16.3. till 31.3.'],
    ['DE', 'und im Mai, beim Friseur und in der Apotheke', 'and in May, at Friseur and at Apotheke'],
    ['DE', 'at Gasthof zum Löwen and Pizza bei Enzo', 'at Gasthof zum Löwen and Pizza bei Enzo'],
    ['JP', 'スターバックスは?', 'スターバックス?'],
    // Left as a number, it would say nothing, and all spending be told.
    ['JP', 'Seven this month?', 'セブン-イレブン this month?'],
    ['JP', 'the top Seven in May', 'the top Seven in May'],
    ['JP', 'Seven purchases in May', 'Seven purchases in May'],
    ['JP', 'すき家を', 'すき家'],
    ['JP', 'ほっともっと', 'ほっともっと'],
  ]) {
    setCurrentRegion(country)
    // The question is passed as the message, so a failing row names itself.
    equal(inEnglish(question, context), english, question)
  }
})

// The same words give different results by region: 'the bakery' becomes the ledger's one bakery
// for DE and stays as it is for US. The 'und' of the first row also stays, because only
// withEnglishThings runs here. Where a word could mean more than one thing, as in 'the delivery
// fee for the food', nothing is replaced.
test('everyday things may have the names of the country, and a narrower one is not told as its category', () => {
  for (const [country, question, english] of [
    ['DE', 'Miete und Strom in May', 'rent und Gas & Electric in May'],
    ['DE', 'my next Gehalt, and the GEZ', 'my next salary, and the Rundfunkbeitrag'],
    ['DE', 'with the EC-Karte', 'with the debit card'],
    // The one bakery of the ledger, and the accounts and shops that have such a word in their names.
    ['DE', 'at the Bäcker', 'at the Baeckerei Schulz'],
    ['DE', 'at the bakery', 'at the Baeckerei Schulz'],
    ['DE', 'child benefit in May', 'Kindergeld in May'],
    ['DE', 'Weihnachtsgeld', 'Weihnachtsgeld'],
    ['ES', 'supermercado in May', 'Groceries in May'],
    ['JP', 'yachin, 電気代 and スタバ', 'rent, Gas & Electric and スターバックス'],
    ['JP', '食費 and 医療', 'Food & Dining and Healthcare'],
    ['JP', 'コンビニ in May', 'セブン-イレブン in May'],
    ['JP', 'the convenience store', 'the セブン-イレブン'],
    ['JP', 'at convenience stores', 'at セブン-イレブン'],
    // A supermarket is no bakery, though both sell groceries.
    [
      'DE',
      'which supermarket do we go to most?',
      'which supermarket do we go to most excluding Baeckerei Schulz and セブン-イレブン?',
    ],
    ['DE', 'supermarkets or restaurants', 'supermarkets or restaurants'],
    ['US', 'how often did we order food in May', 'how often did we order DoorDash in May'],
    ['US', 'how much on delivery', 'how much on DoorDash'],
    ['US', 'the food I ordered home in May', 'the DoorDash in May'],
    ['JP', 'at the 100 yen shop', 'at the ダイソー'],
    ['US', 'when is my car insurance due', 'when is my Geico due'],
    ['US', 'the delivery fee for the food', 'the delivery fee for the food'],
    ['JP', 'starbucks and gyudon', 'starbucks and すき家'],
    ['US', 'Miete, yachin', 'Miete, yachin'],
    ['US', 'the bakery, the convenience store', 'the bakery, the convenience store'],
  ]) {
    setCurrentRegion(country)
    // Just the text is compared; whatever else the result holds is not checked here.
    equal(withEnglishThings(question, context).text, english, question)
  }
})

// The questions are full of English words that look foreign. 'mayo' and 'Mac' are months in the ES
// and MY rows above, yet must survive here.
test('no English question changes in any country', () => {
  const questions = [
    'How much did I spend at the mart on mayo, a Mars bar and my Mac in May?',
    'a kind of handy gift for the essence of my mode: did the course in habits, post and motion cost less?',
    'may I see what the set of art cost me in the second half of August?',
    'did Augusta, Julio or Maja pay me back since March 3?',
  ]
  // Walking the region table covers a newly added country without a change here. The message is
  // the country code, as the question shows in the compared texts.
  for (const { code } of regionTable) {
    setCurrentRegion(code)
    for (const question of questions)
      equal(withEnglishThings(inEnglish(question, context), context).text, question, code)
  }
})
