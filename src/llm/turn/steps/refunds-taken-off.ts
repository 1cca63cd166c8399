/*
 * Tells whether the sum just given already has refunds taken off. It runs the last worksheet three
 * ways: as it was, for its refunds alone, and with refunds left out. The gap between the first and
 * the third is what refunds really took off, and comparing that with the refunds themselves gives
 * the verdict. A last answer that was no plain spending sum yields null.
 */
import { isSameAmount, roundMoney } from '../../../budget/money/money-format.ts'
import type { Worksheet } from '../../../budget/query/worksheet.ts'
import { whole } from '../../reader/wording.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import type { Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** "Are the refunds already taken off?" behind a sum that was spent; null for all else. */
export function refundsTakenOff({ typed, last, context }: Turn): Answer | null {
  const query = last?.query
  if (!query || !isSpendingSum(query) || !asked.test(typed.replace(/[\s?.!]+$/, ''))) return null
  const run = (worksheet: Worksheet) => runWorksheet(worksheet, context.runQuery)
  const spent = run(query)
  // Grouping is undone here and in the next run, so that the first result holds one total for
  // everything.
  const refunds = run({ ...query, rows: 'refunds', groupBy: 'none' })
  const without = run({ ...query, groupBy: 'none', exclude: [{ refunds: true, label: 'refunds' }] })
  const [total, back, bought] = [spent, refunds, without].map(({ results }) => results?.[0].total)
  if (total === undefined || back === undefined || bought === undefined) return null
  // With 500 bought and 460 told, 40 was taken off. Refunds of 40 make that all of them, refunds
  // of 60 only part; a gap of 0 with refunds present means none.
  const takenOff = roundMoney(bought - total)
  const isAll = isSameAmount(takenOff, Math.abs(back))
  const verdict = isAll
    ? 'Refunds are taken off already.'
    : `The refunds are ${takenOff === 0 ? 'not' : 'only partly'} taken off here.`
  // Without refunds there is nothing to judge, so their own sentence leads and no verdict is
  // given.
  const told = back === 0 ? [refunds.text, spent.text] : [verdict, spent.text, refunds.text]
  // The reason may already stand in the text of the sum, and is not said twice.
  if (!isAll && !spent.text.includes(why)) told.push(why)
  return {
    ...spent,
    text: told.join(' '),
    results: [spent, refunds].flatMap(({ results = [] }) => results),
    readAs: '',
  }
}

const why = 'A refund lowers only its own category in its own month.'

/**
 * Rows and exclusions must be unset, because the runs above put their own in those places and
 * would lose what the query had.
 */
function isSpendingSum({ metric, rows, aggregate, groupBy, compare, share, exclude }: Worksheet): boolean {
  const isPlain = !rows && !share && !exclude && compare === 'none'
  return isPlain && metric === 'spend' && aggregate === 'total' && groupBy !== 'transaction'
}

const refunds = '((the|my|any|all|those) )*(refunds?|returns)'
const inIt =
  '(in|from|of|off) (there|that|this|it|the total|that total|this total|that figure|the figure|that number)'
const off = `(taken off|taken out|subtracted|deducted|removed|netted( out)?|included|counted|accounted for|off)`
/**
 * Takes the wording with or without the place: "taken off", "in there" or "included in that
 * total".
 */
const done = `((already|all|also|still|even) )*(${off}|${inIt}|${off} ${inIt}) (already)?`

const asked = whole(
  `((and|so|but|ok|okay) )*(is|are|was|were|have|has|did) (you|i|we)? ${refunds} (been)? ${done}`,
  `((and|so|but|ok|okay) )*(is|was|does|did) (that|this|it|the total) (already|also)? (include|count|contain|have|subtract|deduct|take off) ${refunds}( off| in it| taken off)?`,
  `((and|so|but|ok|okay|what about|how about|is that|is this|is it|was that) )*((before|after) or)? (less|minus|after|before|net of|including) ${refunds}( or (before|after))?`,
  `((and|so|but|ok|okay) )*(less|minus|after|net of) ${refunds},? or (is|are) (they|those|these|it|that|the refunds) ${done}`,
)
