import { isDeepStrictEqual } from 'node:util'
import { isState } from '../../../budget/query/worksheet.ts'
import { contentWords } from '../../reader/content-words.ts'
import { isPlainWord, plainKey } from '../../reader/name-forms.ts'
import { namedMerchants } from '../../reader/named-things.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { isReaderWord, wordSet } from '../../reader/reader-words.ts'
import { isAboutEverything } from '../../reader/scope.ts'
import { changesQuestion, tellsStay } from '../../reader/spoken-text.ts'
import { timeNames } from '../../reader/time-names.ts'
import { words } from '../../reader/wording.ts'
import { askedKindIn } from '../../worksheet/asked-kinds.ts'
import { hasExclusion } from '../../worksheet/left-out.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import type { Reply, Turn } from '../turn.ts'
import { askWith, nameIn, pointing, scopeOf } from './pointing-names.ts'

const statement =
  /^([^?!.]*[\p{L}\p{N})])[.!,]+\s+((?:(?:and|so|but)\s+)?(?:(?:how|what|when|where|who)s?|which|did|do|is|was|were|are|am|will|has|have)\b[^.]*)$/isu

/** "I think Netflix got dearer. What is it now?" is about its first sentence; most of what people tell changes nothing. */
export function ofStatement(turn: Turn): Promise<Reply | null> | null {
  const { said, plan, last } = turn
  const [, first, asked] = statement.exec(said) ?? []
  if (first !== undefined && isRemark(first, asked, turn)) return turn.anew(asked, turn.history)
  const beside = first === undefined ? null : besideStory(first, asked, turn)
  if (beside !== null) return turn.anew(beside, turn.history)
  if (first !== undefined && standsAlone(first, asked, turn)) return askWith(turn, asked, turn.history)
  // "If I ignore rent, what did I spend?" is about all but the rent.
  if (first === undefined || changes(first) || hasExclusion(said)) return null
  // No shop is a whole trip, though one is named after the country.
  if (wholeTrip.test(asked)) return null
  if (!isAboutEverything(scopeOf(asked, turn))) return null
  // "Costco, how much was it?" behind a figure changes that.
  const isSentence = tellsOfDay.test(first) || /[.!]/.test(said.slice(first.length, first.length + 1))
  if (last?.query && !isSentence) return null
  if (isAside(first, asked, turn)) return askWith(turn, asked)
  // "We got a refund from Target. When?" is about that refund, and not about the shop.
  const kind = askedKindIn(asked, plan) ? null : askedKindIn(first, plan)
  // "We were in the Biergarten" says where money went.
  const place = first.replace(/\b(?:in|by|to) (?=(?:the|my|our) )/i, 'at ')
  const name = kind ? first.slice(startOfKind(first, kind.at)) : (nameIn(first, turn) ?? nameIn(place, turn))
  if (name === null || isOneOfList(name, first)) return null
  // "Ikea then Amazon, how much on zorblax?" names another thing, and "how much was it?" one of two.
  const put = pointing.find(([wording]) => wording.test(asked))
  const isNamed = !put && !contentWords(asked).every(isReaderWord)
  const shops = namedMerchants({ text: first.toLowerCase(), typed: first, context: plan })
  if (isNamed || shops.length > 1) return null
  const [time] = namesTime(asked, plan) ? [] : timeNames(first.toLowerCase(), plan)
  // "We had lunch at Costco, how much was that?" is about that one visit.
  const isVisit = !time && kind === null && tellsOfDay.test(first) && ofVisit.test(asked)
  if (isVisit) return askWith(turn, `What was the latest charge at ${name}?`)
  const when = time ? ` in ${first.slice(time.start, time.end)}` : ''
  const plain = asked.replace(/[\s?!.]+$/, '')
  const question = put ? plain.replace(put[0], () => put[1](name)) : `${plain} at ${name}`
  return askWith(turn, `${question}${when}?`)
}

/** "An overdraft fee" is no other fee, and "a Target refund" no other refund. */
function startOfKind(text: string, at: number): number {
  const [named = ''] = /(?<=\b(?:an?|the|my|our) )(?:[\p{L}'’-]+ ){1,3}$/iu.exec(text.slice(0, at)) ?? []
  return at - named.length
}

const ofOneself =
  /^\s*(?:(?:and|so|but|ok|okay|well|ugh|argh|oh|man|hey|hi|hm+)[\s,]+)*(?:i|i['’]m|i['’]ve|we|we['’]re|we['’]ve|my|our)\b/i

/** With these people tell of themselves, and name nothing that a ledger could hold. */
const remarkWords = wordSet(`
  ugh argh man empty again broke poor rich skint wife husband partner girlfriend boyfriend mom mum dad parents roommate
  boss friend says said thinks think feel feels feeling felt worried worry scared stressed annoyed shocked surprised tight
  short crazy mad nuts bad awful terrible always constantly trying try want wants need needs save saving careful afford
  lost job quit fired new baby married divorced moved moving move kids fight fought argue arguing keeps keep running run
  out low lower really totally completely pretty kind sort lot lots swear promised told should better stop cut back down
  vacation holiday trip party birthday wedding weekend
`)

/** "Ugh, my account is empty again, where did it all go?": the first part names nothing that could be counted. */
function isRemark(first: string, asked: string, turn: Turn): boolean {
  const said = first.match(/[\p{L}\p{N}]+(?:['’]\p{L}+)?/gu) ?? []
  return (
    ofOneself.test(first) &&
    said.length > 2 &&
    said.every((word) => isPlainWord(plainKey(word)) || remarkWords.has(plainKey(word))) &&
    isAboutEverything(scopeOf(first, turn)) &&
    !namesTime(first, turn.plan) &&
    !changesQuestion.test(first) &&
    !hasExclusion(turn.said) &&
    askedKindIn(first, turn.plan) === null &&
    !pointing.some(([wording]) => wording.test(asked))
  )
}

const ofVisit =
  /^\W*(?:(?:and|so) )?(?:(?:where|when) (?:was|did (?:i|we) (?:get|buy|order|have)) (?:it|that|this|them|those)|(?:how much|what) (?:was|were|did) (?:it|that|this|they|those)(?: (?:cost|come to|run|set)(?: (?:me|us))?(?: back)?)?)[\s?.!]*$/i
const wholeTrip = words('trip|vacation|holiday|getaway')

const happened =
  'got|had|went|ran|came|took|ate|made|flew|drove|bought|broke|saw|met|lost|felt|did|put|(?!need|seed|speed|feed)\\p{L}{2,}ed'
const someone =
  '(?!(?:if|say|suppose|imagine|assuming|unless|what|how|which|who|where|when|why) )(?:\\p{L}+ ){0,2}?\\p{L}+'
const is =
  'is|are|was|were|am|has|have|keeps?|needs?|wants?|loves?|hates?|feels?|says?|thinks?|turns|starts|graduates|comes|goes'
const tellsOfDay = new RegExp(
  '^\\s*(?:(?:and|so|but|ok|okay|well|because|since|then|today|man|oh|ugh|hey|hi)[\\s,]+)*(?:just )?' +
    `(?:${someone}(?: (?:just|always|really|finally))* (?:${is}|${happened})|(?:i|we|it|he|she|they)['’](?:m|s|re|ve)|\\p{L}+['’]s (?:an?|so|all|too|been|gone|getting)|` +
    `(?:kinda|sorta|feeling|been) \\p{L}+|${happened})(?!\\p{L})`,
  'iu',
)

const occasion = words('night|party|trip|date|game|practice|birthday|bday|wedding|anniversary')

/**
 * "We dropped the kids at practice, how much was gas this month?": what somebody tells of the day changes nothing of a
 * question that names its own thing but its time, nor does a place in it where the time is named as well.
 */
function besideStory(first: string, asked: string, turn: Turn): string | null {
  const { plan, said } = turn
  const isTold =
    (tellsOfDay.test(first) || occasion.test(first)) &&
    !changes(first) &&
    !hasExclusion(said) &&
    namesNoMore(first, asked, turn) &&
    askedKindIn(first, plan) === null &&
    !pointing.some(([wording]) => wording.test(asked))
  if (!isTold) return null
  // "Got a haircut today, what do I usually pay?" asks about no single day.
  if (ofHabit.test(asked) || namesTime(asked, plan)) return asked
  const [time] = timeNames(first.toLowerCase(), plan)
  if (time) return `${asked.replace(/[\s?!.]+$/, '')} in ${first.slice(time.start, time.end)}?`
  return atAPlace.test(first) ? null : asked
}

const ofHabit = words(
  '(do|does) (i|we)',
  'usually|normally|typically|on average',
  '(latest|last) (charge|time)',
)

/** "At practice" is read as the name of a place that the ledger lacks, and a haircut says no more than its salon. */
function namesNoMore(first: string, asked: string, turn: Turn): boolean {
  const { scope, account, among } = scopeOf(first, turn)
  const meant = scopeOf(asked, turn)
  if (account || among || isAboutEverything(meant)) return false
  if (scope.kind === 'category')
    return meant.scope.kind === 'merchant' || isDeepStrictEqual(scope, meant.scope)
  if (scope.kind !== 'merchant' || !scope.members?.length) return true
  // "Took an Uber home, how much on rides this month?"
  return meant.scope.kind === 'category' && namesTime(asked, turn.plan) && !atAPlace.test(first)
}

const atAPlace = words('in|at|on|with|for|from|to')

/** "I just got paid", "just filled up" and "came over" change nothing. */
function changes(first: string): boolean {
  return changesQuestion.test(
    first
      .replace(/\b(?:got|get|been) paid\b/i, '')
      .replace(
        /\b(?:came|went|going|stopped|dropped|ran|cut|got|are|were|was) (?:back|out|over|down|by|off)\b(?! \W?\d)/gi,
        '',
      )
      .replace(/(?:^|(?<=\b(?:i|we|he|she|they|and|so|have|has|had|am|are|['’](?:ve|m|re|s)) ))just\b/gi, ''),
  )
}

/** "Rent and Netflix, how much did I pay?" is not about Netflix alone. */
function isOneOfList(name: string, first: string): boolean {
  const parts = first.split(/\s+(?:and|plus|or|&)\s+/i)
  const isList = parts.length > 1 && parts.every((part) => part.trim().split(/\s+/).length <= 3)
  return isList && !/(?:^|\s)(?:and|&)\s|\S&\S/i.test(name)
}

const moneyCame: ReadonlySet<string | undefined> = new Set([
  'pay',
  'salary',
  'bonus',
  'deposits',
  'tax refunds',
  'side income',
])
/** "I got my bonus in December. How much did I spend in December?" asks for no bonus, and a new sofa changes no sum. */
function isAside(first: string, asked: string, turn: Turn): boolean {
  const { said, plan } = turn
  // "For the kids, how much in May?" goes on behind its comma.
  if (!/[.!]/.test(said.slice(first.length, first.length + 1))) return false
  if (pointing.some(([wording]) => wording.test(asked))) return false
  const read = readQuestionQuery(asked, plan, null, { allowDefault: false })
  // "We just merged our finances. What do we spend in a normal month?" says itself what it wants.
  const isWhole = namesTime(asked, plan) || (read !== null && (read.aggregate === 'average' || isState(read)))
  if (!isWhole) return false
  const kind = askedKindIn(first, plan)?.kind
  if (kind !== undefined) return moneyCame.has(kind)
  return read !== null && nameIn(first, turn) === null && !/\p{N}|\s\p{Lu}\p{Ll}/u.test(first)
}

/** "My rent is due soon. How much is in checking?" asks about checking, and the rent changes nothing of it. */
function standsAlone(first: string, asked: string, turn: Turn): boolean {
  const { said, plan, last } = turn
  // "Gas prices are nuts, how much did I spend on gas?" names it twice.
  const [told, meant] = [first, asked].map((text) => scopeOf(text, turn))
  const isSame = !isAboutEverything(told) && isDeepStrictEqual(told, meant)
  if (!isSame && !/[.!]/.test(said.slice(first.length, first.length + 1))) return false
  if (changes(first)) return false
  if (pointing.some(([wording]) => wording.test(asked))) return false
  // "We were in Hamburg. How much was the train?" is about that time, which nobody knows here.
  if (!last?.query && tellsStay.test(first) && !namesTime(asked, plan)) return false
  const isDated = namesTime(first, plan) && !namesTime(asked, plan)
  const isBalance = readQuestionQuery(asked, plan)?.metric === 'balance'
  return isBalance || (!isDated && !isAboutEverything(scopeOf(asked, turn)))
}
