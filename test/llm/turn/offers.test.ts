/*
 * Asks the chat the questions that the chat itself puts forward, and checks that each gets an
 * answer: the starters, the question of a notice, and the follow-ups of an answer. The first test
 * needs a ledger without rows, so it has to come before the second, which fills the ledger that
 * both share. The subtests run one after another, because they also share the date in ORVEL_TODAY
 * and the month set by rememberMonth. For three shapes of follow-up question, the expected figure
 * is added up in SQL straight from the rows, so the answer is held against a second way of
 * reckoning.
 */
import { deepEqual, equal, notEqual, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { setPlanned } from '../../../src/budget/figures/plan-lines.ts'
import { setAccount } from '../../../src/budget/ledger/accounts.ts'
import { ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import { ledgerMonths } from '../../../src/budget/ledger/row-operations.ts'
import { formatAmount } from '../../../src/budget/money/money-format.ts'
import { importSample } from '../../../src/import/sample.ts'
import { answerChatTurn } from '../../../src/llm/turn/answer-turn.ts'
import { finishAnswer, withNextSteps } from '../../../src/llm/turn/finish.ts'
import { createTurn } from '../../../src/llm/turn/turn.ts'
import type { ChatAnswer, ChatTurn, TurnState } from '../../../src/llm/turn/turn-records.ts'
import { rememberMonth } from '../../../src/payloads/fragments.ts'
import { briefing } from '../../../src/payloads/shown-briefing.ts'
import { startersForContext } from '../../../src/window/chat/starters.ts'
import { pageTabs } from '../../../src/window/page-tabs.ts'
import { idOf, storeRow } from '../../budget/figures/stored-rows.ts'
import { openFreshLedger } from '../../budget/fresh-ledger.ts'
import { rulesContext } from '../rules-context.ts'

// June 2026 is thereby the running month, with 18 days of it gone. The cut-off in figuresAskedFor
// has to agree with this day.
process.env.ORVEL_TODAY = '2026-06-18'
openFreshLedger()

const ask = (question: string, history: readonly ChatTurn[] = []) =>
  answerChatTurn(rulesContext(), history, question)

test('before anything is imported, the questions to begin with are answered', async () => {
  // These flags are written by hand and have to agree with the ledger, which holds no rows yet.
  const context = {
    tab: 'spending',
    month: '2026-06',
    hasRows: false,
    hasMonthRows: false,
    needsReview: 0,
    hasPlan: false,
  } as const
  // Here only the path 'clarify' counts as a failure. The later test, where rows exist, also
  // refuses 'decline'.
  for (const starter of startersForContext(context))
    notEqual((await ask(starter.ask)).path, 'clarify', starter.ask)
})

/** The sample, and beside it a household in which each kind of notice has its reason. */
function fillLedger() {
  importSample()
  // Amounts are given as positive numbers and stored as negative ones, so 46.8 becomes an expense
  // of -46.8.
  const charge = (date: string, merchant: string, amount: number, category: string) =>
    storeRow({ date, merchant, name: merchant.toUpperCase(), amount: -amount, category, type: 'expense' })
  const months = [
    '2025-09',
    '2025-10',
    '2025-11',
    '2025-12',
    '2026-01',
    '2026-02',
    '2026-03',
    '2026-04',
    '2026-05',
    '2026-06',
  ]
  // The rent stays the same for ten months, while Lantern TV goes from 12 to 14 in June and so
  // gives a rise in price.
  for (const month of months) {
    charge(`${month}-01`, 'Hillside Lofts', 900, 'Rent/Mortgage')
    charge(`${month}-05`, 'Lantern TV', month === '2026-06' ? 14 : 12, 'Streaming')
  }
  charge('2026-01-14', 'Elm Street Garage', 30, 'Other Transportation')
  charge('2026-03-14', 'Elm Street Garage', 1900, 'Other Transportation')
  charge('2026-02-12', 'Cedar Workshop', 640, 'Home Goods')
  charge('2026-06-03', 'Lakeside Stays', 1400, 'Lodging')
  charge('2026-06-05', 'Harbour Inn', 900, 'Lodging')
  // The same merchant and the same amount on two days in a row look like a double charge.
  charge('2026-06-09', 'Blue Harbor Grill', 46.8, 'Restaurants & Bars')
  charge('2026-06-10', 'Blue Harbor Grill', 46.8, 'Restaurants & Bars')
  // The two grill charges come to 93.60, so they overrun this plan of 60 by themselves.
  setPlanned('2026-06', idOf('Restaurants & Bars'), { plannedAmount: 60 })
  setAccount('Checking', 'checking', 4000)
}

/** What an answer says, or a failure that names the question. */
function answered({ path, text, tables, newTurns }: ChatAnswer, question: string): string {
  // The path alone is not enough: an answer whose last new turn is marked as declined fails too.
  // Text and tables are returned joined, so a figure counts as told wherever it appears.
  ok(['query', 'budget', 'briefing'].includes(path), `${question}: ${path}, ${text}`)
  notEqual(newTurns.at(-1)?.state?.declined, true, question)
  return text + tables
}

/**
 * A parameter that is null switches its condition off. The parent's name is matched as well, so
 * asking for a group takes in the categories below it, and the left join keeps categories that
 * have no parent.
 */
const spentQuery = `SELECT sum(-amount), max(-amount) FROM transactions t JOIN categories c ON c.id = t.category_id
  LEFT JOIN categories parent ON parent.id = c.parent_id
  WHERE type = 'expense' AND date BETWEEN $from AND $to
  AND ($category IS NULL OR $category IN (c.name, parent.name)) AND ($account IS NULL OR account = $account)`

/** What the rows of a month up to a day come to, and the largest of them; none of them came back. */
function spentIn(
  monthLabel: string,
  { day = '31', category = null, account = null }: Partial<Record<string, string | null>> = {},
) {
  // 'June 2026' becomes '2026-06'. Without UTC the first of the month would be local midnight,
  // which falls into May once toISOString converts it in a zone ahead of UTC.
  const month = new Date(`1 ${monthLabel} UTC`).toISOString().slice(0, 7)
  // Day 31 does for shorter months too: the dates compare as text, and no day of June sorts after
  // 2026-06-31.
  const rows = { from: `${month}-01`, to: `${month}-${day}`, category, account }
  // raw() gives the columns as an array in the order of the SELECT: the sum first, then the
  // largest.
  const [sum, largest] = ledgerDb().prepare(spentQuery).raw().get(rows) as number[]
  return { sum: formatAmount(sum), largest: formatAmount(largest) }
}

/** The figures that an offered question asks for, added up from the rows alone; none where this does not know them. */
function figuresAskedFor(question: string): string[] {
  // Where the pattern does not match, the empty array leaves each name undefined, and the next
  // pattern gets its turn.
  const [, month, before] = /^Why is (.+) (?:higher|lower) than (.+)\?$/.exec(question) ?? []
  // While June runs, May counts as far as it had come.
  const day = month === 'June 2026' ? '18' : '31'
  // "Why is June 2026 higher than May 2026?" takes both months up to day 18, so that equal
  // stretches are compared. For other months the day is 31, which is the whole month.
  if (before) return [month, before].map((each) => spentIn(each, { day }).sum)
  const [, dear] = /^What were my biggest purchases in (.+)\?$/.exec(question) ?? []
  if (dear) return [spentIn(dear).largest]
  // "What is in Lodging on Visa in May 2026?" gives Lodging, Visa and May 2026. Without the "on"
  // part the account is undefined, spentIn turns that into null, and the sum runs over the
  // accounts together.
  const [, category, account, when] = /^What is in (.+?)(?: on (.+))? in (\w+ \d{4})\?$/.exec(question) ?? []
  return when ? [spentIn(when, { category, account }).sum] : []
}

test('whatever the chat offers, it answers', async (t) => {
  fillLedger()

  await t.test('the question of each notice, with a figure that the notice tells', async () => {
    // Gathered over the three days and the months together, so a kind may be absent on one day as
    // long as another brings it up.
    const kinds = new Set<string>()
    // The last of these days is the date the file began with, so the subtests that follow find it
    // in place again.
    for (const today of ['2026-06-02', '2026-06-08', '2026-06-18']) {
      process.env.ORVEL_TODAY = today
      for (const month of ledgerMonths()) {
        // briefing takes no argument, so the month has to be set before it is called.
        rememberMonth(month)
        for (const { kind, title, body, ask: question } of briefing()!.notices) {
          kinds.add(kind)
          const text = answered(await ask(question), question)
          // Matches amounts such as $1,400 and $46.80. A notice without any amount yields null and
          // makes the next step throw, so each notice must tell a figure; one that the answer
          // repeats is enough.
          const figures = body.match(/\$[\d,]+(?:\.\d\d)?/g)!
          ok(
            figures.some((figure) => text.includes(figure)),
            `${title} ${body}\n${question}\n${text}`,
          )
        }
      }
    }
    // The exact list fails on a missing kind and equally on a new one that the rows above do not
    // foresee.
    deepEqual([...kinds].sort(), ['delta', 'duplicate', 'largest', 'new', 'over', 'pace', 'price', 'renewal'])
  })

  await t.test('the questions to begin with, on each screen and for a month that is over', async () => {
    for (const month of ['2026-06', '2026-04']) {
      rememberMonth(month)
      for (const tab of pageTabs) {
        // Only June was given a plan in fillLedger, so hasPlan is true for June and false for
        // April.
        const context = {
          tab,
          month,
          hasRows: true,
          hasMonthRows: true,
          needsReview: 3,
          hasPlan: month === '2026-06',
        }
        for (const starter of startersForContext(context)) {
          const { path, text } = await ask(starter.ask)
          ok(!['clarify', 'decline'].includes(path), `${starter.ask}: ${path}, ${text}`)
        }
      }
    }
  })

  await t.test('the next questions, and those behind them', async () => {
    rememberMonth('2026-06')
    // Shared by the whole walk: a question offered in several places is asked once, with the
    // history in which it first came up.
    const offered = new Set<string>()
    // Depth 0 is a first question, 1 a follow-up of its answer, and 2 a follow-up of that. A first
    // question must offer something further, while a follow-up may offer nothing but has to be
    // answered with the right figures. Stopping at 2 keeps the walk finite.
    const goOn = async (question: string, history: readonly ChatTurn[], depth: number) => {
      const answer = await ask(question, history)
      if (depth > 0) {
        const way = `${history.at(-2)?.text} > ${question}`
        const text = answered(answer, way)
        for (const figure of figuresAskedFor(question))
          ok(text.includes(figure), `${way}: ${figure}, ${text}`)
      } else notEqual(answer.followUps.length, 0, question)
      if (depth === 2) return
      for (const next of answer.followUps) {
        if (offered.has(next)) continue
        offered.add(next)
        // The question and its new turns go into the history, so the follow-up is read in the
        // conversation that offered it.
        await goOn(next, [...history, { role: 'user', text: question }, ...answer.newTurns], depth + 1)
      }
    }
    for (const question of firstQuestions) await goOn(question, [], 0)
  })

  await t.test(
    'who asked something unreadable is offered questions to begin with, but none beside one of ours',
    async () => {
      const turn = createTurn(rulesContext(), [], 'How much did I spend in June 2026?', () =>
        Promise.reject(),
      )
      // Calls the finishing steps directly, so that the state of the answer can be set by hand
      // instead of being brought about by a question.
      const after = (state: TurnState) =>
        withNextSteps(turn, finishAnswer(turn, { path: 'clarify', text: 'Which?', state })).followUps
      const offers = after({ noReferent: true, declined: true })
      // Not what was just asked.
      equal(offers.length, 1)
      answered(await ask(offers[0]), offers[0])
      // A question of ours is open here, and offers beside it would compete with the reply it
      // waits for.
      deepEqual(after({ pending: { question: 'spending in Juno', token: 'Juno', kind: 'month' } }), [])
    },
  )
})

/**
 * The subtest reads this list after several awaits, when the module body has run to its end, so
 * the constant may be declared below it.
 */
const firstQuestions = [
  'How much did I spend in May 2026?',
  'How much did I spend at Lantern TV?',
  'How much did I spend on groceries in May 2026?',
  'What did I spend the most on in June 2026?',
  'What were my largest purchases in April 2026?',
  'Which merchants did I spend the most at in May 2026?',
  'Show my spending by month',
  'Which subscriptions am I paying for?',
  'What are my account balances?',
  'Am I over my plan in June 2026?',
  'How much came in during May 2026?',
  'What did I spend on my Visa in May 2026?',
  'Spending from Checking in May 2026 by category',
  'How much did I spend on lodging in May 2026?',
  "What's coming up?",
  'Did anything go up in price?',
  'Was I charged twice for anything?',
  'Where could I save?',
]
