/*
 * Checks pairTransfers() against a slow, plain search written out in the test, on 2000 random
 * rows, and then checks that its time does not explode on a large input without pairs. The
 * generator starts from a fixed seed.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { randomNumbers } from '../../../bench/made-up-ledger.ts'
import { addDays, daysBetween } from '../../../src/bridge/days.ts'
import { pairTransfers } from '../../../src/budget/ledger/transfer-pairs.ts'
import type { TransferCandidate } from '../../../src/budget/ledger/transfer-tests.ts'
import { keepsPace } from '../../keeps-pace.ts'

function row(id: number, day: number, amount: number, accountId: string, isMove: boolean): TransferCandidate {
  const pfcPrimary = isMove ? 'TRANSFER_OUT' : null
  return {
    id: String(id),
    date: addDays('2026-01-01', day),
    amount,
    accountId,
    pfcPrimary,
    pfcDetailed: null,
  }
}

test('the pairs are those of a search through all later rows', () => {
  const random = randomNumbers(1)
  const oneOf = <Choice>(choices: readonly Choice[]) => choices[Math.floor(random() * choices.length)]
  // Sizes lie a cent or two apart, or a rounding error apart as 0.1 + 0.2 and 0.3 do, to press on
  // the one-cent limit.
  const sizes = [0, 0.01, 0.02, 0.1, 0.1 + 0.2, 0.3, 20, 20.01, 20.02, 1e15]
  const rows = Array.from({ length: 2000 }, (_, id) =>
    row(id, Math.floor(id / 8), oneOf([-1, 1]) * oneOf(sizes), oneOf(['A', 'B', 'C']), random() < 0.4),
  )

  // Zero has a sign of its own here: 0 and -0.01 fit, while 0 and -0 do not, since -0 === 0.
  const fit = (one: TransferCandidate, other: TransferCandidate) =>
    other.accountId !== one.accountId &&
    Math.sign(other.amount) !== Math.sign(one.amount) &&
    Math.abs(other.amount + one.amount) <= 0.01 &&
    Math.abs(daysBetween(one.date, other.date)) <= 5 &&
    (one.pfcPrimary ?? other.pfcPrimary) !== null

  const expected = new Map<string, string>()
  for (const [index, one] of rows.entries()) {
    if (expected.has(one.id)) continue
    // With eight rows a day, five days reach at most 47 rows ahead and the ten days that
    // isOfAnotherMove() can span at most 87, so 199 rows lose nothing.
    const later = rows.slice(index + 1, index + 200).filter(({ id }) => !expected.has(id))
    // A row that is not filed as a move leaves a filed one alone when a later filed row fits that
    // one.
    const isOfAnotherMove = (other: TransferCandidate) =>
      one.pfcPrimary === null && later.some((half) => half.pfcPrimary && other.pfcPrimary && fit(half, other))
    const fitting = later.filter((other) => fit(one, other) && !isOfAnotherMove(other))
    const other = fitting.find(({ pfcPrimary }) => pfcPrimary !== null) ?? fitting[0]
    if (!other) continue
    for (const { id } of [one, other]) expected.set(id, [one.id, other.id].sort().join('_'))
  }
  // Guards against a comparison of two nearly empty maps.
  ok(expected.size > 500)
  deepEqual(new Map([...pairTransfers(rows).groups].sort()), new Map([...expected].sort()))
})

test('many rows of one size on the same days take no minutes', async () => {
  const pair = (length: number) => {
    // Opposite amounts within five days, but all in account A: there are plenty of candidates and
    // none may pair.
    const rows = Array.from({ length }, (_, id) =>
      row(id, Math.floor((id * 5) / length), id % 2 ? 5 : -5, 'A', true),
    )
    equal(pairTransfers(rows).groups.size, 0)
  }
  // The same number of rows, in a hundred ledgers and in one.
  await keepsPace((ledgers) => ledgers.forEach(pair), Array(100).fill(1000), [[100_000]])
})
