/*
 * Strips small talk from the front of a message, so that what is left starts with the request. A
 * judging first sentence goes as a whole, otherwise a leading interjection does, and the function
 * calls itself on the shorter text until neither is found.
 */
import { whole } from './wording.ts'

// "Thanks for that" is all that is said.
const interjection =
  /^\s*(?!(?:thanks|thank you|thx|cheers)(?: \S+){0,3} for (?:that|this|it|everything|your|all|the help|helping)\b)(?:never ?mind|forget (?:it|that|about it)|scratch that|thanks|thank you|thx|cheers|hi|hello|hey|hiya|gm|happy \p{L}+day|(?:morning|afternoon|evening)(?=\s*[!,.])|good (?:morning|afternoon|evening|day)|hallo|guten (?:tag|morgen|abend)|moin|servus|sorry|tadaima|konnichiwa|konbanwa|ohayo|great|good|nice|cool|perfect|awesome|wow|ouch|damn|huh|hm+|um+|uh|ugh+|argh+|yikes|omg|oof|btw|yo|oh (?:dear|man|god|boy)|ah|oh|lol|lmao|haha+|hehe+|okay|ok|alright|all right|got it|i see|interesting|right|well|(?:one |a |just a )?(?:quick|short) (?:question|one))(?: (?:so much|a lot|very much|there|then|to know|one|everyone|again))*(?![\p{L}\p{N}'’])(?:\s*[,.:!…-]+)*\s*/iu

const comment = whole(
  "(that|that's|thats|it|it's|this|this is)? (was|is|seems|looks|sounds|feels)? (about|so|very|really|quite|a bit|way|too|pretty)? (little|much|many|more|less|better|worse|high|higher|low|lower|a lot|good|bad|great|ok|okay|fine|right|fair|normal|reasonable|odd|strange|interesting|expensive|cheap|crazy|insane|weird|surprising|annoying)( than (i|we) (thought|expected))?",
)

/** A message without the remarks before what it asks: "Wow, that's a lot. And in May?" asks about May. */
export function withoutRemarks(text: string): string {
  const [first, ...others] = text.trim().split(/(?<=[\p{L}\p{N}'’”"][?!.…]+)\s+/u)
  // The interjection and end marks go first, for this test alone: "Wow, that's a lot." is judged
  // as "that's a lot".
  const isRemark = comment.test(first.replace(interjection, '').replace(/[?!.…,\s]+$/, ''))
  // A remark that is the entire message stays, as nothing follows it.
  if (others.length > 0 && isRemark) return withoutRemarks(others.join(' '))
  const rest = text.replace(interjection, '')
  // "Thanks!" would leave nothing, so it is returned as it came.
  if (rest === text || !/[\p{L}\p{N}]/u.test(rest)) return text
  // "Good Food" and "well water" begin with a name.
  const said = text.slice(0, text.length - rest.length)
  return mayBeginName.test(said) && !opensQuestion.test(rest) ? text : withoutRemarks(rest)
}

/**
 * Punctuation after the word breaks the match: "Great, food" loses "Great, ", while "Great food"
 * stays whole and "Right how much" still loses "Right ".
 */
const mayBeginName = /^\s*(?:great|good|nice|cool|perfect|right|well|interesting)\s*$/i
const opensQuestion =
  /^(?:and|so|but|(?:how|what|when|where|who)s?|which|did|do|is|are|am|was|were|show|list)\b/i
