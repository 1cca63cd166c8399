import type { PlanContext } from '../../payloads/plan-context.ts'
import { withoutRemarks } from './remarks.ts'
import { isAboutEverything, readScope } from './scope.ts'
import { timeNames } from './time-names.ts'
import { words } from './wording.ts'

/** A message without what people say around a question: greetings, remarks and politeness. */
export function plainMessage(text: string, plan: PlanContext): string {
  return withoutAfterthought(withoutRemarks(inSentences(text)), plan)
}

/** "How much on gas this month, prices are nuts" asks what stands before its last comma. */
function withoutAfterthought(text: string, plan: PlanContext): string {
  const [, asked, remark] = /^(.*[\p{L}\p{N})])[,.!?]+\s+([^,.!?]+)[.!]*$/su.exec(text) ?? []
  if (asked === undefined || !opinion.test(remark) || tellsMore.test(remark) || changesQuestion.test(remark))
    return text
  const lower = remark.toLowerCase()
  const isAboutNothing =
    isAboutEverything(readScope(lower, plan, remark)) && timeNames(lower, plan).length === 0
  return isAboutNothing ? asked : text
}

const opinion =
  /^(?:(?:because|cause|cuz|and|but|so) )?(?:(?:(?:it|that|this|they|these|those|everything|prices|(?:i|we)(?= (?:feel|swear|bet|hate|love|know|am|are|was|were)\b))(?: (?:just|really|always|all))* (?:is|are|was|were|am|feels?|felt|seems?|looks?|sounds?|adds? up|swear|bet|hate|love|know)|(?:it|that)['’]?s|they['’]?re|i['’]?m|we['’]?re|feels|seems|looks|sounds)\b)/i
/** A place, a person or an amount may be a part of what is asked. */
const tellsMore = /\d|\b(?:in|at|on|with|for|from|by|during|to|of)\b/i

/** What a remark says that changes the question before it. */
const changesQuestion = words(
  'not|meant|mean|no|only|without|except|instead|back|how|what|which|when|where|who|add|drop|leave|count|counts|half|third|share|paid|split|plus|minus|until|since|before|after',
)

/**
 * A message with the sentences that it was typed without: "i'm broke lol how much is in checking", "we got paid today what
 * came in".
 */
function inSentences(text: string): string {
  return withoutSmileys(text)
    .replace(sigh, '. ')
    .replace(exclamation, (_, mark = ',') => `${mark} `)
    .replace(closingExclamation, '')
}

/** A smiley ends a sentence: "hello :) which bills are due?" */
function withoutSmileys(text: string): string {
  return text.replace(smiley, (_, next: string) => (next ? '. ' : ''))
}

const smiley =
  /\s*(?<![\p{L}\p{N}.!?])(?:[:;]-?[)(DPp]|\^\^|\p{Extended_Pictographic}\uFE0F?)+(?:[.!?]*\s+(?=(\S))|[.!?]*$)/gu
const exclaimed = '(?:lol|lmao|rofl|ugh+|omg|smh|haha+|hehe+|argh+|sigh|yikes)'
// "Filled up again lol how much is that": the question behind it begins anew.
const exclamation = new RegExp(`(?<=\\S)(?:([,.!?])| )\\s*${exclaimed}\\b[\\s,.!]+(?=\\S)`, 'gi')
const closingExclamation = new RegExp(`(?<=\\S)[\\s,]+${exclaimed}(?:[\\s.!]*$)`, 'i')

const questionAhead =
  "(?=(?:how (?:much|many|often)|(?:what|when|where|who|which)(?:['’]?s| \\S+)? (?:did|do|does|is|are|was|were|have|has|my|our|the|i|we|came|went|comes|goes)|what(?:['’]?s| is| was| did| do| are)|(?:did|do|have|am|are) (?:i|we))\\b)"
const sigh = new RegExp(`(?<=[\\p{L}\\p{N}]),? ${exclaimed},? (?:(?:so|and|ok|but) )*${questionAhead}`, 'giu')
