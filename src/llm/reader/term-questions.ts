/** The term that a question wants explained, as written; null for one that asks something else. */
export function termAsked(question: string): string | null {
  const plain = question.replace(/["“”]/g, '').replace(politeLead, '')
  const asked = [asksWhatItIs, asksWhatItMeans, asksItsMeaning]
    .map((wording) => wording.exec(plain)?.groups?.term)
    .find((term) => term !== undefined)
  return asked === undefined || notATerm.test(asked) || ofPerson.test(plain) ? null : asked
}

const politeLead =
  /^\s*(?:(?:(?:can|could|would|will) you(?: please| kindly)?|please|tell me|i(?:['’]d| would) like to know|i(?:['’]m| am) (?:not sure|wondering)|help me understand|quick (?:question|one)|just curious|so|and|ok|okay|hey|hi)[\s,:]+)+/i
const term = String.raw`(?:an? )?(?<term>[\p{L}\d][\p{L}\p{M}\d /&'’(),.+%-]{1,70}?)`
const end = String.raw`(?: (?:again|exactly|please|then))*[\s.?!]*$`
const asksWhatItIs = new RegExp(
  String.raw`^\s*(?:what(?:['’]?s| is| are)|whats|define|explain(?: to me)?(?: what)?|clarify) ${term}(?: (?:means?|is|are))?${end}`,
  'iu',
)
const asksWhatItMeans = new RegExp(String.raw`^\s*what (?:does|do) ${term} (?:mean|stand for)${end}`, 'iu')
const asksItsMeaning = new RegExp(
  String.raw`^\s*(?:what(?:['’]?s| is) )?(?:the )?(?:meaning|definition) of ${term}${end}`,
  'iu',
)

/** "What is that?" points at an answer, "what is left?" asks for a figure. */
const notATerm =
  /^(?:this|that|these|those|the|it|they|left|remaining|over|under|owed|due|in|on|at|more|less|higher|lower|up|down|next|new|coming|my|our|going|happening|wrong|planned|budgeted|expected)\b/i
const ofPerson = /\b(?:my|mine|i|i['’]ve|i['’]m|me|we|our|us)\b/i

const asksOwnFigure =
  /^\s*(?:(?:and|so|ok|okay)[\s,]+)*(?:what(?:['’]?s| is| are| was)|how (?:much|high|big) (?:is|are)) (?:my|our) (?<subject>[\p{L}][\p{L}\d '’&-]{2,60}?)[\s?.!]*$/iu

/** What a question wants to know of the person's own: "what is my cost basis?" */
export function ownFigureAsked(question: string): string | null {
  return asksOwnFigure.exec(question)?.groups?.subject ?? null
}
