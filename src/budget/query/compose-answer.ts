/*
 * Turns a query result into the text of its answer. The words for the result are worked out once
 * and handed to one teller after another; a teller returns null where the result is not of its
 * form, and the first text ends the search. The teller of exclusions also receives composeAnswer
 * itself, so it can send a result through the whole list again.
 */
import { tellAverageGroup, tellAverageRow, tellExtreme, tellRankPastEnd } from './aggregate-sentences.ts'
import { tellNet, tellSavingsRate } from './cash-flow-sentences.ts'
import { comparisonSentence } from './comparison-sentence.ts'
import { tellNothing } from './empty-sentences.ts'
import { tellExclusions } from './exclusion-sentences.ts'
import { tellGroups } from './group-sentences.ts'
import { headlineSentence } from './headline.ts'
import { tellCount, tellListing } from './listing-sentences.ts'
import { tellBalances, tellPassedTargets, tellRecurring } from './plan-sentences.ts'
import type { QueryResult } from './query-records.ts'
import { type ResultWords, resultWords } from './result-words.ts'
import { joinSentences } from './sentence-words.ts'

/** The sentences that tell a result: those of the first form that fits it. */
export function composeAnswer(result: QueryResult): string {
  const words = resultWords(result)
  for (const tell of forms) {
    const text = tell(result, words)
    // Only null passes the result on: an empty string would count as the answer.
    if (text !== null) return text
  }
  return tellFigure(result, words)
}

// An earlier form hides a later one.
const forms: ((result: QueryResult, words: ResultWords) => string | null)[] = [
  tellSavingsRate,
  (result, words) => tellExclusions(result, words, composeAnswer),
  tellNothing,
  tellCount,
  tellRankPastEnd,
  tellExtreme,
  tellAverageRow,
  tellAverageGroup,
  tellNet,
  tellRecurring,
  tellListing,
  tellBalances,
  tellPassedTargets,
  tellGroups,
]

function tellFigure(result: QueryResult, words: ResultWords): string {
  // The comparison is an empty string where the result has no other side.
  return joinSentences([`${headlineSentence(result, words)}.`, comparisonSentence(result), result.note])
}
