/*
 * Answers questions about how a month goes and about charges that repeat, and keeps short
 * follow-ups tied to the answer before them. `last.told` holds that answer's subject and merchant
 * names, which `moreOfTold` uses to find the charges again. Fresh questions go by subject through
 * `tell`, the same table that serves follow-ups about another month or charge. A charge name that
 * the ledger lacks is asked back, with the known ones listed.
 */
import { nextAmount } from '../../../budget/figures/charge-prices.ts'
import { formatMonthLabel } from '../../../budget/money/day-labels.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { costsThere } from '../../reader/fee-names.ts'
import type { MonthSubject } from '../../reader/month-questions.ts'
import { isPlainWord } from '../../reader/name-forms.ts'
import { words } from '../../reader/wording.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import { hasMoved, type PriceDetail, priceDetail, pricesOf } from '../../written/changed-prices.ts'
import { nextDates } from '../../written/coming-charges.ts'
import { askFor } from '../asking-back.ts'
import { briefingAnswer, nextAfterTold, tell } from '../steps/briefing-answers.ts'
import { readBriefingQuestion, readSameOfOther } from '../steps/briefing-question.ts'
import { monthAsked, monthBeside, soon } from '../steps/briefing-times.ts'
import type { Reply, Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** How a month goes, what is odd in it, what is coming, and what repeating charges cost now and cost before. */
export const briefing: Stage = {
  name: 'briefing',
  when: ({ plan }) => plan.months.length > 0,
  steps: [moreOfTold, aboutMonth, unknownCharge],
}

function aboutMonth(turn: Turn): Answer | null | Promise<Reply> {
  const asked = readBriefingQuestion(turn)
  const [month, other] = asked?.subject === 'going' ? [monthAsked(turn, asked), monthBeside(asked)] : []
  if (month && other && month !== other) {
    return turn.anew(`Compare ${formatMonthLabel(month)} with ${formatMonthLabel(other)}`, turn.history)
  }
  return asked && tell[asked.subject](turn, asked)
}

/**
 * The name may have one or two words, and the kind of charge has to follow it directly.
 */
const chargeNamed =
  /\b(?:my|the|our|an?) (?<name>[\p{L}\p{N}][\p{L}\p{N}'’&+-]*(?: [\p{L}\p{N}'’&+-]+)?) (?<kind>subscription|membership|bill|charge|payment)\b/iu
const listedCharges = 4

/** "Did the acme subscription go up?" To the readers below it would be any subscription. */
function unknownCharge(turn: Turn): Answer | null {
  const { said, plan, context } = turn
  const { name, kind } = chargeNamed.exec(said)?.groups ?? {}
  if (name === undefined || costsThere(name, plan)) return null
  // Each word of the name has to be more than a plain word, so one plain word in it is enough to
  // give up the match.
  const isName = (word: string) => !isPlainWord(word.toLowerCase())
  if (!name.split(' ').every(isName)) return null
  const isOfCharges = /^(?:subscription|membership)$/i.test(kind)
  // Bill, charge and payment are looser words than subscription. For them the question without the
  // name must still read as a briefing question: "did the acme bill go up?" is tried as "did the
  // bill go up?".
  if (!isOfCharges && !readBriefingQuestion({ ...turn, said: said.replace(`${name} `, '') })) return null
  const all = context.pricedCharges().map(({ merchant }) => nameInAnswer(merchant))
  // Six charges are listed as four names and "2 more"; with four or fewer the rest is zero or
  // negative and nothing is added.
  const more = all.length - listedCharges
  const known = [...all.slice(0, listedCharges), ...(more > 0 ? [`${more} more`] : [])]
  const those = all.length > 0 ? `Those that repeat are ${joinWithAnd(known)}.` : 'Nothing repeats in it yet.'
  return {
    path: 'clarify',
    text: `No repeating charge in your ledger is called "${nameInAnswer(name)}". ${those}`,
    state: askFor(turn, { token: name, kind: 'account' }),
  }
}

/**
 * The first matching entry wins, so the order decides mixed wordings: "by how much since then?"
 * fits both size and since, and is read as size.
 */
const details: readonly [detail: PriceDetail, wording: RegExp][] = [
  [
    'before',
    words('before|previous(ly)?|used to|original(ly)?|old price|from what|earlier|last time|until then'),
  ],
  ['size', words('by how much|how much (more|less|higher|lower)|difference')],
  ['since', words('when|since|what (day|date|month)|how long')],
]
/**
 * A follow-up counts as short only if all its words are in this set. A month or a shop is not, so
 * "and in April?" goes to `sameOfOther` and is not taken for a question about a detail.
 */
const shortWords = new Set(
  `and so ok okay but since from when was were is are did do does has have had that it they them those these this the a by how much
  what which day date month long go went gone going up down happen happened change changed start started each before previously previous used to cost be
  original originally old price prices earlier more less higher lower difference exactly pay paid i we charged charge charges then until for year because of last time most one total altogether together all in`.split(
    /\s+/,
  ),
)

/** "Since when?", "how much were they before?", "and in April?", "and Spotify?" behind one of these answers. */
function moreOfTold(turn: Turn): Reply | null | Promise<Reply> {
  const { last, said, context } = turn
  if (!last?.told || last.pending) return null
  const text = said.toLowerCase()
  const { about, names } = last.told
  // For coming charges the dearest and the next one are tried before the word check, since words
  // like "biggest" are not in `shortWords`.
  const further = about === 'coming' ? (dearestOf(turn, names) ?? nextAfterTold(turn)) : null
  if (further) return further
  const isShort = (text.match(/[\p{L}\p{N}']+/gu) ?? []).every((word) => shortWords.has(word))
  const detail = isShort ? details.find(([, wording]) => wording.test(text))?.[0] : undefined
  if (!detail) return sameOfOther(turn, about)
  const known = context.pricedCharges()
  // Going through the names keeps the order in which they were told, and drops those without a
  // priced charge now.
  const charges = names.flatMap((name) => known.find(({ merchant }) => merchant === name) ?? [])
  if (about === 'prices' && charges.length > 0) {
    // A detail such as the old price exists only for charges that moved. If none did, the prices
    // of all the told charges are given instead.
    const moved = charges.filter(hasMoved)
    return briefingAnswer('prices', () =>
      moved.length > 0 ? priceDetail(moved, detail) : pricesOf(charges, 'any', false),
    )
  }
  if (about === 'coming' && charges.length > 0) {
    return briefingAnswer('coming', () => nextDates(charges, soon(turn)))
  }
  // One name behind an "odd" answer is treated like a doubled charge. Asked since when, it gets
  // the last query run again; other details return null.
  const isDoubled = about === 'doubled' || (about === 'odd' && names.length === 1)
  return isDoubled && last.query && detail === 'since'
    ? { ...runWorksheet(last.query, context.runQuery), readAs: '' }
    : null
}

const dearest =
  /^\W*(?:(?:and|so|which|what|one|bill|charge|is|was|will be|of (?:them|those|these)|the|my)\s+)*(?:biggest|largest|highest|most expensive|dearest|priciest)(?:\s+(?:one|bill|charge|of (?:them|those|these)))*\W*$/i

/** "Which is the biggest?" */
function dearestOf(turn: Turn, names: readonly string[]): Answer | null {
  const charges = turn.context.pricedCharges().filter(({ merchant }) => names.includes(merchant))
  // Charges are ranked by `nextAmount`, as the question is about what is coming. `toSorted`
  // returns a new array, and a lone charge has no others to exceed.
  const [first, ...others] = charges.toSorted((one, other) => nextAmount(other) - nextAmount(one))
  return dearest.test(turn.said) && first && others.length > 0
    ? briefingAnswer('coming', () => nextDates([first], soon(turn)))
    : null
}

/** The same question about another month or another charge. */
function sameOfOther(turn: Turn, about: string): Answer | null {
  const asked = isSubject(about) ? readSameOfOther(turn, about) : null
  return asked && tell[asked.subject](turn, asked)
}

/**
 * Narrows the stored word to a subject that `tell` has an entry for. Words such as "doubled" may
 * have none, and `sameOfOther` then returns null.
 */
function isSubject(about: string): about is MonthSubject {
  return Object.hasOwn(tell, about)
}
