import { doubtPattern } from '../reader/follow-up-words.ts'
import { withoutRemarks } from '../reader/remarks.ts'
import { words } from '../reader/wording.ts'

/** One sentence of a follow-up, in small letters and without what only leads to it. */
export type FollowUpSentence = {
  text: string
  /** Takes back how the last question was read: "no, I meant April". */
  corrects: boolean
  /** "Add restaurants" counts them with what was told. */
  adds: boolean
}

/** The sentences that say something: "huh, that little? and april" asks about April. */
export function followUpSentences(question: string): FollowUpSentence[] {
  return withoutRemarks(question)
    .toLowerCase()
    .split(sentenceEnd)
    .map(plainSentence)
    .filter(({ text }) => text !== '')
}

// "And the vet, when were we there last" says two things, too, and "of that, how much was salary" one.
const sentenceEnd =
  /(?<=[\p{L}\p{N}'’")])(?:[?!.:;]+(?:\s+|$)|(?<!\bof (?:that|this|it|those|them)(?: \p{L}+)?),\s+(?=(?:what|how|when|where|who|which)\b))/u

const correction =
  /^(?:no(?=\s*[,.]|\s+(?:i|wait|not|sorry|actually|the|just|which|what|how|when|where|who)\b)|nope|nah|sorry|oops|wait|actually|i (?:only |just )?mean(?:t)?|i was (?:asking|talking|speaking|thinking) (?:about|of)|make (?:that|it)|(?:that was the )?wrong (?:one|month|year|shop|category|account)|rather|instead|correction)(?![\p{L}\p{N}])[\s,.!:-]*/u
const opener =
  /^(?:and|n(?= \S)|so(?! far)|ok|okay|now(?=[\s,]+\S)|also|then|but|or|well|(?:hm+|huh)(?!\W*$)|wow|oh|ah|alright|right|yes|yeah|thanks|thank you|cool|great|please|pls|(?:can|could|would|will) you(?: please)?|(?:can|could|may) (?:i|we)(?! (?:pay|afford|cover)(?![\p{L}]))|i (?:want|would like|['’]?d like) to|let me|wh?[au]t about|how about|what of|plus|(?:together|along) with|add(?!.*\b(?:back|in|again|up|together)\b)|(?:once more|again)|(?:let['’]?s |let us )?(?:go |going |getting )?back to|i also want to know about|(?:and )?if you look at|no matter|narrow it down to|limit (?:it|that) to|return to|(?:the )?same (?:thing |question )?(?:for|with|in)|tell me|do the same for|check(?= (?!again$|number)\p{L}))(?![\p{L}\p{N}'’])[\s,.!:-]*/u
const added =
  /^(?:(?:and|so|now|ok|okay|then)[\s,]+)*(?:add|plus|(?:(?:together|along) )?with|incl(?:uding|\.)?)(?!\p{L})/u
/** "Not Target, Costco", "Costco instead of Target", "Target, sorry, Costco" */
const denied =
  /^(?:not|instead of|rather than) [^,]+,\s*(?=\S)|,\s*not (?!(?:counting|including|with)\b)[^,]+$|,?\s+(?:instead of|rather than) [^,]+$|^[^,]{1,30},\s*(?:(?:sorry|wait|oops|actually|i mean(?:t)?|no(?=,| (?:sorry|wait|i mean)))[\s,]+)+(?:no[\s,]+)?(?=\S)/
const closingCorrection =
  /[\s,]+(?:i mean(?:t)?|instead|rather|is (?:an?|my|the) (?:merchant|shop|store|category|account|card))$/
// "Since then" and "back then" tell a time.
const closer =
  /(?<!\b(?:since|until|till|by|from|back|before|after|even))[\s,]+(?:please|pls|plz|thanks|thank you|btw|(?<!(?<!\p{L})(?:did|was|were|had)(?!\p{L}).*)then|though|again|too|as well|also|or|same thing|lol)$|,\s*(?:right|correct|no|or not|i think|i guess|(?:is|was)n['’]?t it)$/u

function plainSentence(sentence: string): FollowUpSentence {
  let text = sentence.replace(/\s+/g, ' ').trim()
  let corrects = false
  const adds = added.test(text)
  // "Check again" is a doubt as it stands, and about no shop called Check.
  for (let before = ''; before !== text && !doubtPattern.test(text); ) {
    before = text
    const corrected = text.replace(denied, '').replace(correction, '').replace(closingCorrection, '')
    // "Only the rides, not the food" takes nothing back.
    corrects ||= corrected !== text && !(denied.test(text) && narrowing.test(text))
    const opened = corrected.replace(opener, '')
    text = (doubtPattern.test(opened) ? opened : opened.replace(closer, '')).trim()
  }
  return { text, corrects, adds }
}

const narrowing = words(
  'only|just|alone|specifically|in particular',
  '(how much|how many|what part|which part) of (it|that|this|them|those|which|these)',
  '(in|within|among|out of|from) (it|there|them|those|these|that)(?! (month|year|quarter|week|day|time|period|same)\\b)',
)

/** Whether a text asks for a part of what was told: "only groceries". */
export function isNarrowing(text: string): boolean {
  return narrowing.test(text)
}
