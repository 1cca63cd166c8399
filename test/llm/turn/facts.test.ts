/*
 * Checks the answers about plans, income, savings, changes between months, scores and goals, by
 * asking real questions and matching the text. The household ledger is opened once, and plans,
 * goals and today's date stay as one test leaves them, so the tests depend on running in order.
 * Most of them put their own plan in place first. The expected amounts follow from the stored
 * rows, the plan and a today of May 20, 2026.
 */
import { equal, match, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { saveGoal } from '../../../src/budget/figures/goals.ts'
import { clearPlanned, setIncome, setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { flatCategories } from '../../../src/budget/ledger/category-list.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { checkAnswers, converse } from './conversation.ts'

openHousehold()

/** The answers to questions of one conversation. */
async function ask(...questions: string[]): Promise<string[]> {
  // Questions passed together share a history; a new call starts without any.
  return (await converse(...questions)).map(({ text }) => text)
}

/** Puts a plan in the place of all that was planned. */
function plan(targets: Record<string, number>, earlier: Record<string, number> = {}): void {
  // Plans are stored by category id, so the names used in the tests have to match the ledger's
  // category names exactly.
  const ids = new Map(flatCategories().map(({ name, id }) => [name, id]))
  for (const [month, lines] of Object.entries({ '2026-04': earlier, '2026-05': targets })) {
    // Each category is cleared before the new lines are set, or targets from an earlier test would
    // remain and change the totals. April and May are the only months touched.
    for (const id of ids.values()) clearPlanned(month, id)
    for (const [name, plannedAmount] of Object.entries(lines))
      setPlanned(month, ids.get(name)!, { plannedAmount })
  }
}

/** In May 1,200 of rent, 145 of groceries, 100 of books, 15.49 and 4.50 are spent: 1,464.99. */
const wholePlan = { Housing: 1200, Groceries: 300, Shopping: 90, Entertainment: 20, 'Coffee Shops': 10 }

async function check(table: readonly (readonly [string, RegExp])[]): Promise<void> {
  // Every row is a conversation of its own, so no question can lean on the one above it.
  for (const [question, answer] of table) match((await ask(question))[0], answer, question)
}

test('how a month stands against its plan', async () => {
  // The plan for May adds up to 1,620, so 1,464.99 spent leaves 155.01, and over 11 days that is
  // 14.09 a day. Shopping has 100 spent against 90, which is why one category is over while the
  // whole is not. April has 1,300 planned.
  plan(wholePlan, { Housing: 1100, Groceries: 100, Travel: 100 })
  // Groceries has 300 - 145 = 155 left, so another 100 fits and 200 does not. Flights has no
  // target, so the 100 is held against the room in the whole plan instead.
  await check([
    [
      'Am I over my plan in May?',
      /^Taken together you are not over\. \$1,464\.99 spent of \$1,620 planned in May 2026, with \$155\.01 left\. .* Shopping is \$10 over its target\.$/,
    ],
    ['how much is left', /so \$155\.01 is left\. That leaves \$14\.09 a day for the 11 days left\./],
    ['am i on track?', /so \$155\.01 is left/],
    ['did we stay within budget in april', /against \$1,300 planned in April 2026, which is \$\S+ past it/],
    ['how much did I go over in april', /against \$1,300 planned in April 2026, which is \$\S+ past it/],
    ['what percent of my budget have I used', /^90% of the plan for May 2026 is used\./],
    ['was I over budget in March', /^No targets are set for March 2026/],
    ['How much a day is left?', /^\$14\.09 a day for the 11 days left in May 2026/],
    ['what can I spend today', /^\$14\.09 a day/],
    ['what can I spend per day until the end of the month', /^\$14\.09 a day/],
    ['how much can I spend a day for the rest of the month', /^\$14\.09 a day/],
    ['how much a day is left for groceries', /^\$14\.09 a day for the 11 days left in May 2026\. \$155 left/],
    ['where did i overspend', /Shopping/],
    ['any categories over?', /Shopping/],
    ["what's over budget?", /^Shopping is over its target/],
    ['over budget categories', /^Shopping is over its target/],
    ['targets I went over in May', /^Shopping is over its target/],
    ["what's left of the budget?", /so \$155\.01 is left/],
    // Without a target of its own.
    [
      'can I spend $100 on flights',
      /^No target is set on Flights for May 2026, .* the plan has room for that\./,
    ],
    ['can i spend another $100 on groceries without going over', /^Yes/],
    ['can i spend $200 more on groceries', /^No/],
    // These are about a part of it, or another measure.
    ['how much is left for groceries', /^\$155 left of the \$300 plan on Groceries/],
    ['am i over on coffee', /Coffee Shops/],
  ])
  // "Which ones" asks about all categories, so Groceries from the first question must not narrow
  // it.
  const [, over] = await ask('how much is left for groceries', 'which ones am I over on')
  match(over, /^Shopping is over its target/)
})

test('what was planned to come in is not what came in', async () => {
  // No later test takes this planned income away again. April has none, and must say so rather
  // than borrow May's.
  setIncome('2026-05', 2800)
  await check([
    ['how much income did I plan?', /^You planned to earn \$2,800 in May 2026\. \$3,000 came in so far\.$/],
    ['income vs plan in May', /^You planned to earn \$2,800 in May 2026/],
    ['did I earn more than planned in May?', /^You planned to earn \$2,800 in May 2026/],
    ['what did I plan to earn in April', /^No income is planned for April 2026\. /],
    ['what was my income in May', /^\$3,000 came in/],
  ])
})

test('a plan for a few categories is held against what was spent in those', async () => {
  // With Coffee Shops as the sole target, the other 1,464.99 - 4.50 = 1,460.49 counts as spent
  // without one. The allowance is (10 - 4.50) / 11 = 0.50 a day, as spending outside the targets
  // does not use it up.
  plan({ 'Coffee Shops': 10 })
  const [standing, allowance] = await ask('am i over budget?', 'how much a day is left?')
  match(standing, /^You are not over your targets\. \$4\.50 spent of \$10 planned/)
  match(standing, /\$1,460\.49 was spent without a target, most of all on Rent\/Mortgage/)
  match(allowance, /^\$0\.50 a day/)
  // Nobody has planned flights, and the targets do not pay for them.
  await check([['can I spend $5 on flights', /^No target is set on Flights for May 2026[^.]*\.$/]])
})

test('a flight that nobody planned is over the plan, and no category over its target', async () => {
  // The plan now stands in April and May has none. Categories with a target spent 1,866.99 - 423 =
  // 1,443.99, which is 176.01 under 1,620. The 423 without a target turns that into 246.99 over,
  // although no category passed its own target.
  plan({}, wholePlan)
  const flight = /\$423 was spent without a target, most of all on Flights/
  await check([
    ['am I within my budget for April?', /\$246\.99 past it/],
    ['how am I doing on my plan in April', flight],
    ['how did April go?', /You were \$246\.99 over the \$1,620 planned\./],
    [
      'which categories were over in April',
      /^Nothing is over its target in April 2026\. \$423 was spent without/,
    ],
    ['how much is left for travel in April', /^No target is set on Travel/],
  ])
  // The second question has no subject of its own and takes "how much is left" from the first.
  const [, later] = await converse('how much is left in March?', 'and in April?')
  match(later.text, /^\$246\.99 over the plan in April 2026/)
  match(later.tables, /Flights \| \$0 \| \$420 \| \$420 over/)
})

test('what follows a line of the plan goes on from it', async () => {
  plan(wholePlan)
  // The first answer is skipped: pattern 0 is held against answer 1, so the opening question
  // serves only as context.
  const about = (answers: string[], ...patterns: RegExp[]) => {
    for (const [at, pattern] of patterns.entries()) match(answers[at + 1], pattern)
  }
  // The weekly figure comes from the unrounded day: 155.01 / 11 * 7 = 98.64, where 14.09 * 7 would
  // give 98.63.
  about(
    await ask(
      'how much is left in my grocery budget?',
      'how much a day is left?',
      'and per day?',
      'and a week?',
    ),
    /^\$14\.09 a day for the 11 days left in May 2026\. \$155 left of the \$300 plan on Groceries/,
    /^\$14\.09 a day/,
    /^\$98\.64 a week/,
  )
  match((await ask("what's my plan for groceries?"))[0], /^\$300 is planned on Groceries for May 2026/)
  // "Why so much?" has to keep both Shopping and the month, and the last question asks how the
  // figure is worked out.
  about(
    await ask('am I over my plan on shopping?', 'why so much?', 'how did you get that?'),
    /^You spent \$100 on Shopping in May 2026, all of it at Corner Books/,
    /^Spending is what you bought/,
  )
})

test('in which months a plan was not kept', async () => {
  // April is the one finished month with a plan, hence "1 of 1 month". May is still running and is
  // told apart from that count. Groceries went over by 144 - 100 = 44, and parking has no target
  // to go over.
  plan(wholePlan, { Housing: 1100, Groceries: 100, Travel: 100 })
  const [all, groceries, none] = await ask(
    'How many months was I over budget?',
    'how often do I go over on groceries',
    'in which months did I overspend on parking?',
  )
  match(all, /^You were over your plan in 1 of 1 month: April 2026 by \$\S+\. May 2026 .* not over so far\.$/)
  match(groceries, /^You were over your plan for Groceries in 1 of 1 month: April 2026 by \$44\./)
  match(none, /nothing to be over/)
})

test('the last day of a month, one that is over, and one without a plan', async () => {
  plan(wholePlan)
  // On the last day no days are left to divide by, so the whole 155.01 belongs to today. In June
  // the same question about May gets how the month ended, not an allowance.
  process.env.ORVEL_TODAY = '2026-05-31'
  await check([
    ['how much a day is left?', /^Today is the last day of May 2026, so all of it is today's: \$155\.01/],
  ])
  process.env.ORVEL_TODAY = '2026-06-02'
  await check([['how much a day is left in may?', /^May 2026 is over\. It ended with \$155\.01/]])
  // Later tests count on May 20 again, with 20 days gone by and 11 left, so the date is put back
  // here.
  process.env.ORVEL_TODAY = '2026-05-20'
  plan({})
  // Without a plan the allowance rests on the money expected to be left. The 831 is rounded for
  // display: dividing it by 11 would give 75.55, so 75.54 comes from the exact amount. Naming the
  // budget asks for targets, and there are none.
  await check([
    ['how much a day is left?', /^About \$831 would be left on May 31, 2026\. That is about \$75\.54 a day /],
    ['how much a day is left in my budget?', /^No targets are set for May 2026/],
  ])
})

test('what a day costs is the sum over the days that went by', async () => {
  // Today counts as a day gone by: 1,464.99 / 20 = 73.25 and 3,000 / 20 = 150. A finished month is
  // divided by its full length, so April's groceries are 144 / 30 = 4.80.
  await check([
    [
      'how much do I spend a day',
      /^\$73\.25 a day on average, over 20 days\. You spent \$1,464\.99 in May 2026/,
    ],
    ['average daily spending on groceries in april', /^\$4\.80 a day on average, over 30 days\. .*\$144/],
    ['how much do I earn a day', /^\$150 a day on average, over 20 days/],
  ])
  // By day there are rows, but a day costs an amount.
  const [, each, rows] = await ask('groceries in april', 'and per day?', 'list them by week')
  match(each, /^\$4\.80 a day on average, over 30 days/)
  match(rows, /^Orvel groups by month, .* 2 transactions/)
})

test('what is kept, and how long the cash lasts', async () => {
  // The cash is 900, so 300 a month lasts 3 months, and the 624.99 that remains without rent lasts
  // 1.4. An amount named in the question takes the place of actual spending, even when rent is
  // left out too. Figures typed by the person are used as given: (6,100 - 5,400) / 6,100 = 11.5%.
  await check([
    ["what's my savings rate in January?", /^Your savings rate in January 2026 was 4\d\.\d%/],
    ['which month had the highest savings rate', /^Your savings rate was highest in January 2026, at 43\.6%/],
    ['how much of my income did we save this year', /^Your savings rate from January 2026 to May 2026/],
    ['did we put anything aside in january', /more came in than went out during January 2026/],
    ['What is my cash runway?', /^0\.\d months\. That is the \$900/],
    ['how long could we live without income at $300 a month?', /^3 months at \$300 a month/],
    ['how many months would $300 a month last', /^3 months at \$300 a month/],
    ['how long would my cash last at 300 a month', /^3 months at \$300 a month/],
    [
      'how long would my cash last without rent',
      /^Leaving out Rent\/Mortgage: 1\.4 months at \$624\.99 a month/,
    ],
    ['how long would my cash last without rent at $300 a month', /^3 months at \$300 a month/],
    ['how long would my cash last at $100 a week', /^I did not understand/],
    ['I make $6,100 a month and spend $5,400, what is my savings rate?', /= 11\.5% of take-home pay saved/],
    ['What is a good savings rate?', /^Your savings rate is the part of your income that you keep/],
  ])
})

test('what changed is told by category, by the same day while the month runs', async () => {
  // A running month is compared up to the same day of the other one, as 20 days against a full
  // month would look like a saving. Finished months are compared whole. What went down can be
  // asked of a month that cost more in total.
  await check([
    [
      'why was april so expensive?',
      /^April 2026 was \$\S+ more than March 2026: .* What went up: Flights up \$420 from nothing/,
    ],
    [
      'what went down in may',
      /^By May 20, 2026 you had spent \$\S+ less than by April 20, 2026: .* What went down: Flights down \$420 to nothing/,
    ],
    ['compare february and january', /^February 2026 was \$21 more than January 2026/],
    // The other month is counted from the one that is named, on either side and over more than one.
    ['compare march with the month after', /^March 2026 was \$457 less than April 2026/],
    ['compare april with two months before', /^April 2026 was .* than February 2026/],
    ['am I spending more than last month?', /^By May 20, 2026 you had spent .* than by April 20, 2026/],
    ['did I spend more in february?', /^February 2026 was \$21 more than January 2026/],
    ['what went down in april compared with march', /^April 2026 was .* more than .* What went down: /],
    ['which merchants went up in april?', /What went up: Skyline Air up \$420 from nothing/],
    ['which account went down since last month?', /^By May 20, 2026 .* What went down: /],
    ['which shops cost more than in march?', /^By May 20, 2026 .* than by March 20, 2026/],
  ])
  const [told, byHowMuch] = await ask('am I spending more than last month?', 'by how much?')
  // The change is taken from the first answer instead of being written here, and the second must
  // repeat it with its period. Without a match the change is undefined, and the check below fails.
  const [change] = /\$\S+ (?:more|less) than/.exec(told) ?? []
  ok(change && byHowMuch.includes(`${change} April 1 to 20, 2026`), byHowMuch)
})

test('what is left, and whether it was too much, is asked of the category that was told', async () => {
  // Groceries has 150 planned and 144 spent in April, so 6 is left. The month as a whole is far
  // over its 1,250, which tells an answer about the category from one about everything.
  plan(wholePlan, { Housing: 1100, Groceries: 150 })
  const ofGroceries = '$6 left of the $150 plan on Groceries in April 2026: $144 spent.'
  // Each wording starts a new conversation, in which the month and the category are known solely
  // from the question before.
  for (const question of ['how much is left?', 'did I go over?', 'how much is left in that budget']) {
    equal((await ask('groceries in April', question))[1], ofGroceries)
  }
  // "Over by how much?" still gets what is left, since Groceries is not over. "And overall?" drops
  // the category but keeps April.
  const [, , spent, byHowMuch, overall] = await ask(
    ...['groceries in April', 'is that over my budget?', 'how much did I actually spend?'],
    ...['over by how much?', 'and overall?'],
  )
  equal(spent, 'You spent $144 on Groceries in April 2026.')
  equal(byHowMuch, ofGroceries)
  match(overall, /over the plan in April 2026/)
})

test('a question goes on from the month before it, and a follow-up is no question of its own', async () => {
  plan(wholePlan)
  // The savings rate takes April from the question before it, but a daily allowance belongs to the
  // running month and goes back to May. "What's the difference?" names nothing to compare, so its
  // answer must not hold an amount.
  const [, rate, today, other] = await ask(
    'how much did I spend in April?',
    "what's my savings rate?",
    'how much a day is left?',
    "what's the difference?",
  )
  match(rate, /April 2026/)
  match(today, /11 days left in May 2026/)
  ok(!/\$/.test(other), other)
  equal((await ask('should I cancel Streamly?'))[0].startsWith('Orvel does not make that call.'), true)
})

test('what is set against a month, a plan or nothing is told as it was asked', async () => {
  // The budget question relies on the plan left by the test before, which set targets for May and
  // cleared April.
  await checkAnswers([
    [['compare April with April', /A month against itself is no difference/]],
    [['compare April with the budget', /^No targets are set for April 2026/]],
    [['what came in and what went out in April', /came in during April 2026\. .* went out in April 2026/]],
    [['what is my biggest bill', /^1 recurring charge, .* The largest of /]],
    [['how many months of expenses do I have', /months?\. That is /]],
  ])
})

test('the last months are a time, and no question of how long the money lasts', async () => {
  // April's 1,866.99 and May's 1,464.99 so far add up to 3,331.98, so the two months include the
  // running one.
  await check([['the last two months of spending', /^You spent \$3,331\.98 from April 2026 to May 2026\./]])
})

test('the habit score is told with what it is made of', async () => {
  // The score is matched as digits, so these checks hold whatever the ledger's score is; what they
  // pin down is the measures it is explained by.
  await check([
    ['What is my habit score?', /^Your habit score is \d+ of 100\. It is made of bill reliability \(\d+\)/],
    ['why is my score 90 and not 100?', /What takes most from it is [a-z ]+: /],
    ['how can I improve my habit score', /^Your habit score is/],
    [
      'what is bill reliability?',
      /^Bill reliability is one of the measures of your habit score, and stands at/,
    ],
    // How it comes about, and that it is no other score, is explained.
    ['How is my score different from a credit score?', /^The "Habit score" is no credit score/],
  ])
})

test('a goal is told with what is still to go', async () => {
  // This has to come before the goals are saved, as it expects that there are none.
  await check([['how are my goals going?', /^You have no savings goals yet/]])
  saveGoal({ name: 'Bike', targetAmount: 1200, currentAmount: 300, monthlyContribution: 100 })
  saveGoal({ name: 'Trip', targetAmount: 500, currentAmount: 500 })
  // Bike has 1,200 - 300 = 900 to go, nine months at 100 each, and the arrival is matched by shape
  // and not by a fixed date. Trip has its full amount, so it needs no monthly contribution to be
  // told as reached. Asking how to set a goal must not list the saved ones.
  await check([
    [
      'How far is my bike goal?',
      /^Bike: \$300 of \$1,200 is put aside, with \$900 to go\. At \$100 a month it is there around [A-Z][a-z]+ \d+, \d{4}\.$/,
    ],
    ['how are my savings goals doing?', /^Bike: .*Trip: \$500 of \$500 is put aside, so it is reached\.$/],
    ['How do I set a savings goal?', /^(?!Bike)/],
  ])
})

test('who asks how many rows wait for review is told that, and not how many there are', async () => {
  // The first pattern takes either outcome, none or a count. The last one refuses any mention of
  // "imported", so that a count by month does not get the general description of the ledger.
  await check([
    ['how many transactions need review?', /^(None: every|\d+ transactions? needs? review)/],
    ['how many transactions are there?', /transactions in your ledger/],
    ['how many transactions do I have in total?', /transactions in your ledger/],
    ['how many transactions by month?', /^(?!.*imported)\d+ transactions across your whole history/],
  ])
})
