/*
 * Checks the written answers of the chat: the explanations, the limits of what it can do, and the
 * directions for work it is told to do. One table of questions serves two tests, one for which
 * answer is found and one for whether that answer names things the window has. The table must keep
 * the order of the joined catalogue, since positions in the two are compared. The last test opens
 * the household ledger and checks the sentences with figures that are added to a written
 * explanation.
 */
import { deepEqual, equal, match, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { collectClaims } from '../../../src/budget/query/claims.ts'
import { checkAnswerFigures } from '../../../src/budget/query/figure-check.ts'
import {
  capabilityAnswer,
  capabilityLimits,
  setBudgetPattern,
} from '../../../src/llm/written/capabilities.ts'
import { explainerAnswer, explainers } from '../../../src/llm/written/explainers.ts'
import { answerArithmetic } from '../../../src/llm/written/word-problems.ts'
import type { Mode } from '../../../src/llm/written/written-answer.ts'
import { chatFacts } from '../../../src/payloads/chat-facts.ts'
import { englishTexts } from '../../../src/window/texts/text-tables.ts'
import { openHousehold } from '../../budget/query/household.ts'

/**
 * Explanations come first, the same precedence as in answerTo below. Changing the order shifts the
 * positions that the first test compares.
 */
const catalogue = [...explainers, ...capabilityLimits]
/**
 * The facts are null, so an explanation comes back without figures. The capabilities are tried
 * only when no explanation was found.
 */
const answerTo = (question: string, mode: Mode = 'local') =>
  explainerAnswer(question, null, mode) ?? capabilityAnswer(question, mode)

/** In the order of the catalogues: what the window offers to ask, then what people type. */
const asked: readonly [answer: RegExp, ...questions: string[]][] = [
  [/from your desktop/, 'Why did it ask for my keychain password?', 'what is the keyring for'],
  [
    /^Spending is what you used up/,
    'Why is money out more than spending?',
    'why is the out column different',
  ],
  [/charge you twice/, 'Why is a credit card payment not spending?'],
  [
    /^A merchant is whoever/,
    ...[
      "What means 'category'?",
      'i dont get what "merchant" means here',
      'What does Other mean in my categories?',
    ],
  ],
  [/counted under Other/, 'Why does an uncategorised transaction matter?', 'what does needs review mean'],
  [/^A rule knows a merchant/, 'How do rules work here?'],
  [/a group is the total/, 'What is the difference between a group and a subcategory?'],
  [/at least three charges/, 'What counts as a recurring bill?', 'how do you find my subscriptions'],
  [/your bills plus everything else/, 'How is the forecast worked out?'],
  [/does not work out a balance/, 'why is my balance wrong', "my balance doesn't match"],
  [/Only months that are over count/, 'how is my savings rate calculated'],
  [/if nothing came in/, 'what does runway mean'],
  [/no credit score/, 'How is this score different from a credit score?', 'is this a credit score'],
  [/your cards' limits/, 'What does card utilisation actually measure?'],
  [/^Splitting is worth it/, 'Should I split a shared bill or leave it?'],
  [
    /^The most honest first plan/,
    'What would a sensible plan look like?',
    'what should my grocery budget be?',
  ],
  [/as far as what was imported/, 'how far back does my ledger go', 'can I see older months'],
  [/is still there/, 'Where did the rest of my transactions go', 'why are there only 120 transactions'],
  [/^The first that knows/, 'Why is Netflix in Entertainment?', 'why is it in there?'],
  [/going over does not follow you/, 'how does rollover work'],
  [
    /^Call the bank that issued the card/,
    ...['My card was stolen', "There's a charge I didn't make", "I don't recognise this charge"],
    ...['Block my card!', 'dispute this charge', 'I think somebody used my card'],
  ],
  [/when a debt will be paid off/, 'When will my mortgage be paid off?'],
  [/does not change your plan/, 'Set the grocery budget to $500', 'increase my dining budget by 50'],
  [/nobody can be invited/, 'Can we collaborate on this?', 'can my wife use this'],
  [/sends no reminders/, 'Do you remind me when a bill is due?'],
  [
    /never moves money/,
    ...['Send 50 dollars to my sister.', 'please pay my electricity bill', 'cancel netflix'],
    ...['move $200 from checking to savings', 'How do I cancel a subscription?'],
  ],
  [/how your net worth has changed/, 'How has my net worth changed?', 'track my net worth'],
  [/^No AI/, 'do you use AI to categorise'],
]

test('each written answer is found by what people ask', () => {
  for (const [at, [answer, ...questions]] of asked.entries()) {
    for (const question of questions) {
      match(answerTo(question)?.text ?? '', answer, question)
      // Matching the text is not enough, so the position is checked as well. findIndex returns the
      // first entry whose pattern fits, which means an earlier and broader pattern that takes over
      // a question is noticed here.
      equal(
        catalogue.findIndex(({ re }) => re.test(question)),
        at,
        question,
      )
    }
  }
  // An entry added at the end of the catalogue would not shift any position above; comparing the
  // lengths is what demands a row for it.
  equal(asked.length, catalogue.length)
})

// These are orders that lead to directions. The line is fine: "change my budget" is told which
// button to press, while "Set the grocery budget to $500" in the table above is told that the chat
// does not change the plan.
test('work that the chat is told to do finds how it is done', () => {
  for (const [answer, ...questions] of [
    [/^On Spending, press "Set target"/, 'change my budget', 'delete the grocery budget'],
    [/^On Habits, under "Savings goals"/, 'create a savings goal'],
    [/^"Data & export"/, 'Export my transactions', 'save my data as csv'],
    [/choose "Split"/, 'split this charge'],
    [/under "Merchant"/, 'rename this merchant'],
    [/pick another one/, 'Netflix is in the wrong category', 'tag my purchases'],
    [/choose "New rule"/, 'set up a rule for Amazon'],
    [/press "Add"/, 'add a transaction', 'record an expense'],
    [/choose "Delete"/, 'delete this transaction'],
    [/said where its transactions go/, 'Remove the income category'],
    [/^"Start fresh"/, 'delete everything'],
    [/"Connect a bank"/, 'connect my bank', 'can you sync my accounts'],
  ] as const)
    for (const question of questions) match(capabilityAnswer(question, 'local')?.text ?? '', answer, question)
})

test('a question for a figure, a wish for another answer and a general one find none', () => {
  for (const question of [
    ...[
      'how much do I pay for subscriptions',
      'do I pay more for subscriptions than last year',
      'pay in May',
    ],
    ...['what share of my income goes to rent', "what's in my joint account", 'did I cancel my gym'],
    ...['will I make it under budget at the end of the month', "what's my budget for groceries"],
    ...['what is my savings rate', 'how much came in last month', 'what bills did I pay in May'],
    ...['why is my rent higher in May', 'why is eating out higher than last month', 'why is this in the red'],
    ...['difference between spending in May and spending in April', 'what uncategorised charges are in May'],
    ...['show only 5 transactions', 'remove rent', 'add up my accounts', 'remind me what I spent in May'],
    ...['split groceries in May by merchant', 'sort the purchases by amount'],
    ...['how does interest work', 'how do I save money', 'how is the forecast for this month'],
    ...['send me my spending in May', 'should I stop? my subscriptions cost a lot'],
  ])
    equal(answerTo(question), null, question)
  for (const [told, question] of [
    [true, 'set my grocery budget to $400'],
    [true, 'budget for dining at $200'],
    [false, 'what is my budget'],
    [false, 'how do I set a budget'],
    [false, 'did I set my budget to 400'],
  ] as const)
    equal(setBudgetPattern.test(question), told, question)
})

test('an answer names only what the window has, and no question that it answers itself', () => {
  // The chat's own texts are left out, so a label counts only if it stands elsewhere in the
  // window. Otherwise a quote could be confirmed by the chat itself.
  const { chat, ...screens } = englishTexts
  const labels = new Set(textsIn(screens))
  const tabs: readonly string[] = Object.values(englishTexts.shell.tabs)
  // The first question of a row is enough to reach its answer. Both modes are tried because the
  // text may differ between them.
  for (const [, question] of asked) {
    for (const mode of ['local', 'connected'] as const) {
      const { text } = answerTo(question, mode)!
      for (const [, quoted] of text.matchAll(/"([^"]+)"/g)) {
        // A quoted question must lead somewhere other than these written answers. The === binds
        // tighter than ??, so an arithmetic result is taken as it is, and only without one does
        // the check ask whether answerTo finds nothing.
        if (!quoted.endsWith('?')) ok(labels.has(quoted), `${quoted}: ${text}`)
        else ok(answerArithmetic(quoted) ?? answerTo(quoted) === null, quoted)
      }
      // The capture takes the single word before "screen", which must be the name of a tab.
      for (const [, screen] of text.matchAll(/the (\S+) screen/g)) ok(tabs.includes(screen), text)
    }
  }
})

/**
 * Strings are the leaves; anything that is neither string nor object adds nothing, and null is
 * excluded because its typeof is "object".
 */
function textsIn(texts: unknown): string[] {
  if (typeof texts === 'string') return [texts]
  return typeof texts === 'object' && texts !== null ? Object.values(texts).flatMap(textsIn) : []
}

test('the figures of a month stand behind the written part, each of them claimed', () => {
  openHousehold()
  // The household must be open before the facts are read. Both months are real results, and the
  // rows below override single fields to reach the rarer sentences.
  const may = chatFacts('2026-05')!
  const april = chatFacts('2026-04')!
  const [difference, plan] = ['Why is money out more than spending?', 'how do I start a budget']
  // In May, 1,774.99 less 1,464.99 leaves the 310 that is told. Setting April's outflow to its
  // spending makes the difference zero and brings the "the same" sentence, and an outflow of 0
  // adds no sentence. With an income of 0, the part about money coming in is dropped.
  for (const [question, facts, expected] of [
    [
      difference,
      may,
      ' In May 2026 so far, $1,774.99 left your accounts and $1,464.99 of it was spending: a difference of $310.',
    ],
    [
      difference,
      { ...april, outflow: april.spent, refundCredit: 12.5 },
      ' In April 2026 the two are the same, $1,866.99: there were no loan payments. Another $12.50 came back in refunds beyond the purchases they were for: a refund credit, which is added to the net and never makes spending negative.',
    ],
    [difference, { ...may, outflow: 0 }, ''],
    // A month that has only begun is no measure.
    [plan, may, ' For scale, April 2026 was $1,866.99 of spending against $3,007 coming in.'],
    [plan, { ...april, income: 0 }, ' For scale, April 2026 was $1,866.99 of spending.'],
  ] as const) {
    // The explanation has to be built inside the callback, so that the claims made along the way
    // are collected with its text.
    const { value, claims } = collectClaims(() => explainerAnswer(question, facts, 'local')!)
    equal(value.text, value.written + expected)
    // The added sentences alone are checked, so a figure in them without a claim, even a derived
    // one such as the $310, would fail.
    deepEqual(checkAnswerFigures(expected, '', claims), { ok: true })
    equal(explainerAnswer(question, null, 'local')!.text, value.written)
  }
})
