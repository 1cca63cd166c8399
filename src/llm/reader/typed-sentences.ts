/**
 * A message with the sentences that it was typed without: "i'm broke lol how much is in checking", "we got paid today what
 * came in".
 */
export function inSentences(text: string): string {
  return withoutSmileys(text)
    .replace(sigh, '. ')
    .replace(ownStory, '$1. ')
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
const sigh = new RegExp(
  `(?<=[\\p{L}\\p{N}]),? (?:${exclaimed}|anyways?),? (?:(?:so|and|ok|but) )*${question}`,
  'giu',
)
/** What a question hangs on is no story: "I want to know how much", "I spent what I got". */
const ownStory = new RegExp(
  `^(\\W*(?:(?:ok|so|hey|hi|well|and|man) )*(?:(?:i|we)(?:['’](?:m|re|ve))?|(?:my|our|the) \\p{L}+(?: \\p{L}+)? (?:is|are|was|were|has|had|needs?|wants?|just|got|lost|broke|started|keeps?|went|came|turned))(?: (?!(?:know|see|wonder\\w*|curious|sure|remember|forg\\w+|figur\\w+|tell|ask\\w*|find|check\\w*|understand|idea|look\\w*|out|about|of|on|for|to|and|or|if|than|with|at|in|that|only|exactly|not)\\b)[\\p{L}\\p{N}'’]+| (?:of|on|for|to|and|with|at|in|not|about|out) (?!${question})(?!(?:know|see|find|check|figure|understand|tell|ask|wonder|look)\\b)[\\p{L}\\p{N}'’]+){2,12}?) (?:(?:so|and|but) )?${question}`,
  'iu',
)
