/*
 * Checks the arithmetic that sumsMeant offers on a message such as "split it between me and my 2
 * roommates". Each row becomes a short history of one question and its answer, and its known
 * figures are laid over empty defaults. A row passes when one of the sums found has the expected
 * result in its text.
 */
import { ok } from 'node:assert/strict'
import { test } from 'node:test'
import type { Reading } from '../../../../src/llm/host/message-reader.ts'
import { sumsMeant } from '../../../../src/llm/turn/heard/sums-meant.ts'

const head = { is: '-', sure: 1 } as const
/**
 * Carries no spans and nothing taken over, so the amounts have to come from the texts or from the
 * known figures.
 */
const reading: Reading = {
  ...{ ask: { is: 'sum', sure: 1 }, otherAsks: [], by: head, pick: head, against: head, change: head },
  ...{ spans: [], carries: [], scores: [] },
}
/**
 * The month matters for sums that run up to a date: from June to December there are 6 months to
 * come, so $10 a month saves $60.
 */
const nothing = {
  asked: [],
  newest: [],
  together: [],
  inYear: [],
  sumBefore: undefined,
  thisMonth: '2026-06',
}

/** What was said before, with what was told; the message, what is known of it, and the result of one of the sums. */
const sums: [said: string, told: string, message: string, known: object, is: string][] = [
  ['The power bill? There are three of us.', 'You spent $66.', 'so what does each of us pay', {}, '$22.00'],
  ['groceries', 'You spent $90.', 'split it between me and my 2 roommates', {}, '$30.00'],
  ['rent', 'You spent $840.', 'the new one is 1300 and we pay half. how much cheaper', {}, '$190.00'],
  ['savings', 'Savings: $900.', 'If I take 250 from it, what stays?', {}, '$650.00'],
  ['I want 2000 in there. How much is it?', 'Savings: $900.', 'how far off am I', {}, '$1,100.00'],
  ['hotel', 'You spent $500.', 'when it gets 10 percent more expensive?', {}, '$550.00'],
  [
    'my allowance',
    'It went up from $255 to $259: $4 more.',
    'and minus the gym?',
    { newest: [59] },
    '$200.00',
  ],
  ['studio', 'They paid $400.', 'if taxes take 25% of it what is left', {}, '$300.00'],
  ['phone', 'Phone is $40 a month.', 'If the new plan is 15 dollars, what do I save?', {}, '$25.00'],
  ['lunch', 'You spent $90.', 'only half as often, what is that in a year', { inYear: [600] }, '$300.00'],
  ['lunch', 'You spent $90.', 'at most 30 a month, how much less a year', { inYear: [600] }, '$240.00'],
  ['tv', 'Streamly is $10 a month.', 'if I stop it now, what do I save until December?', {}, '$60.00'],
  ['insurance', 'It has come every 6 months, and was $600.', 'how much is that a month?', {}, '$100.00'],
  ['power', '$66.00 ÷ 3 = $22.00.', 'wifi the same way', { asked: [60], sumBefore: '$66 / 3' }, '$20.00'],
]

test('a sum is worked out with what was told, and with what a message or one before it names', () => {
  // The roommates make 2 + 1 = 3 people, so $90 becomes $30. Half of 1300 is 650, which is $190
  // below $840. At most 30 a month is 360 a year, $240 less than the 600 known for the year.
  for (const [said, told, message, known, result] of sums) {
    const history = [
      { role: 'user' as const, text: said },
      { role: 'assistant' as const, text: told },
    ]
    const found = sumsMeant(message, history, reading, { ...nothing, ...known })
    const texts = found.map(({ answer }) => answer.text)
    ok(
      texts.some((text) => text.includes(result)),
      `${message}: ${result} is not in ${texts.join(' | ')}`,
    )
  }
})
