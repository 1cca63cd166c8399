/**
 * A message with the sentences that it was typed without: "i'm broke lol how much is in checking", "we got paid today what
 * came in".
 */
export function inSentences(text: string): string {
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

const question =
  "(?=(?:how (?:much|many|often)|(?:what|when|where|who|which)(?:['’]?s| \\S+)? (?:did|do|does|is|are|was|were|have|has|my|our|the|i|we|came|went|comes|goes)|what(?:['’]?s| is| was| did| do| are)|(?:did|do|have|am|are) (?:i|we))\\b)"
const sigh = new RegExp(`(?<=[\\p{L}\\p{N}]),? ${exclaimed},? (?:(?:so|and|ok|but) )*${question}`, 'giu')
