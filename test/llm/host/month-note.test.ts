/*
 * Checks the path a month takes from ledger rows to a stored note: rows become a facts text, a
 * model writes sentences from it, and those that hold against the facts are put in the second
 * person and kept. Each test starts from the same six rows in an emptied ledger, with today held
 * at 10 June 2026. The ledger, the settings and the loaded models are shared state, so the order
 * of calls within a test matters: a charge stored between two writes is what makes the second one
 * ask again.
 */
import { equal, match } from 'node:assert/strict'
import { beforeEach, test } from 'node:test'
import { monthBriefing } from '../../../src/budget/figures/briefing.ts'
import { monthFactsText } from '../../../src/budget/figures/month-note.ts'
import { setSetting } from '../../../src/budget/ledger/settings.ts'
import { readNote } from '../../../src/budget/ledger/stored-notes.ts'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { loadedModels } from '../../../src/llm/host/loaded-models.ts'
import { runNarrator, writeMonthNote } from '../../../src/llm/host/narrator.ts'
import { checkNoteSentences, toSecondPerson } from '../../../src/llm/host/note-sentences.ts'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { emptyLedger, openFreshLedger } from '../../budget/fresh-ledger.ts'
import { scriptedModel } from './scripted-model.ts'

openFreshLedger()
beforeEach(() => {
  // With today on the 10th, June is still running, so May is compared only up to its 10th. The
  // charge of 30 May therefore stays out and May counts $70, not $100.
  process.env.ORVEL_TODAY = '2026-06-10'
  emptyLedger()
  for (const [date, amount] of [
    ['2026-04-01', -10],
    ['2026-05-04', -70],
    ['2026-05-30', -30],
    ['2026-06-02', -90],
  ] as const) {
    storeRow({ name: 'MARKET', category: 'Groceries', date, amount, type: 'expense' })
  }
  // The name carries a tag on purpose: the facts text writes it as "AIR < b>". Flights count under
  // Travel there, and Groceries under Food & Dining.
  storeRow({ name: 'AIR <b>', category: 'Flights', date: '2026-06-03', amount: -410.5, type: 'expense' })
  storeRow({ name: 'EMPLOYER', category: 'Paycheck', date: '2026-06-01', amount: 3000, type: 'income' })
})

const june = () => monthBriefing('2026-06', null)

test('a running month is told beside as much of the month before', () => {
  // June spent 90 + 410.50 = $500.50, of which Travel is 82%. Against the $70 of early May that is
  // $430.50 more.
  equal(
    monthFactsText(june()),
    `Month: June 2026 (still running, day 10 of 30).
Spent: $500.50 across 2 transactions.
Income: $3,000.
Largest category: Travel $410.50, 82% of spending.
Next: Food & Dining $90.
Biggest single charge: AIR < b> $410.50 on Jun 3.
Compared with May 2026 up to the same day ($70): $430.50 more. Biggest move: Travel up $410.50, mostly AIR < b> (new this month).
New merchants: AIR < b>.`,
  )
})

test('only sentences that hold against the facts are kept', () => {
  const facts =
    'Month: June 2026 (complete).\nSpent: $1,200 across 40 transactions.\nLargest: Travel $410.50, 42% of it.'
  // Amounts match by value, so $1,200.00 holds against $1,200, but the kind of figure counts too:
  // 42 without its percent sign fails, and 1,200 is no number of payments. Days of the month pass
  // without standing in the facts. The last note is dropped although its amount is right, so a
  // true figure alone does not save a sentence.
  for (const [note, kept] of [
    ['You spent $1,200.00 in all of June 2026.', true],
    ['You spent $1,201 in all of June.', false],
    ['Travel was 42% of what you spent.', true],
    ['Travel was 43% of what you spent.', false],
    ['Travel was 42 of what you spent.', false],
    ['The largest charge was on the 14th, or June 14.', true],
    ['You made 40 payments in all.', true],
    ['You made 1,200 payments in all.', false],
    ['You spent it in May 2025.', false],
    ['I think you spent a lot.', false],
    ['You should fly less next month.', false],
    ['An index fund would have been there too.', false],
    ['You spent $1,200.', false],
  ] as const) {
    equal(checkNoteSentences(note, facts), kept ? note : '', note)
  }
  const five = [1, 2, 3, 4, 5].map((day) => `You paid something on June ${day}.`)
  // At most three sentences stay, the first ones, and the line breaks between them become spaces.
  equal(checkNoteSentences(five.join('\n'), facts), five.slice(0, 3).join(' '))
  // Amounts are read in the way of the current region, here with a no-break space between the
  // thousands and the currency behind.
  setCurrentRegion('NO')
  const krone = 'You spent 1\u00a0200 kr in all of June.'
  equal(checkNoteSentences(krone, 'Spent: 1\u00a0200 kr.'), krone)
  equal(checkNoteSentences(krone, 'Spent: 1\u00a0300 kr.'), '')
})

test('a note speaks to the person', () => {
  equal(
    toSecondPerson('I spent $5, and I paid rent. My income rose. All in all my spending fell, I think.'),
    'You spent $5, and you paid rent. Your income rose. All in all your spending fell, I think.',
  )
})

test('a note is written once for what is known of a month', async () => {
  // Of the first text one sentence survives: the income of $4,000 contradicts the $3,000 in the
  // facts, and "And then" is unfinished.
  const { model, asked } = scriptedModel(
    'I spent $500.50 in June so far. Your income of $4,000 is higher. And then',
    'Nothing.',
    '',
  )
  const write = (by = model) => writeMonthNote(by, june())
  const noteText = () => readNote('2026-06')?.text
  equal(await write(), 'written')
  equal(noteText(), 'You spent $500.50 in June so far.')
  match(asked[0].prompt, /Facts:\nMonth: June 2026.*\n\nWrite the two sentences\./s)
  equal(await write(), 'kept')

  // Each new charge changes the facts.
  const charge = () => storeRow({ name: 'MARKET', category: 'Groceries', type: 'expense' })
  charge()
  // Counting tokens fails before anything is written, so this attempt adds nothing to asked, and
  // the note from before stays in place.
  const broken = { ...model, countTokens: () => Promise.reject(new Error('the process has gone')) }
  equal(await write(broken), 'failed')
  equal(noteText(), 'You spent $500.50 in June so far.')
  // A rejected text is stored as an empty note for these facts, so the next call answers 'kept'
  // and does not ask the model again. The charge at the end of a round makes the facts new for the
  // next one.
  for (const _ of ['too short', 'empty']) {
    equal(await write(), 'rejected')
    equal(noteText(), '')
    equal(await write(), 'kept')
    charge()
  }
  // One request for the note that was written and one for each rejected text.
  equal(asked.length, 3)
  // February has no rows, so there is nothing to tell.
  equal(await writeMonthNote(model, monthBriefing('2026-02', null)), 'kept')
})

test('notes are written only where somebody sees them', async (t) => {
  t.mock.method(console, 'log', () => {})
  const { model, asked } = scriptedModel('This was a month like many others.')
  loadedModels.model = model
  // The loaded model is shared by the whole process and has to be taken out again.
  t.after(() => delete loadedModels.model)
  await runNarrator()
  equal(asked.length, 0)
  setSetting('narrator.show', '1')
  await runNarrator()
  // One request for each month with rows: April, May and June.
  equal(asked.length, 3)
  equal(readNote('2026-04')?.text, 'This was a month like many others.')
})
