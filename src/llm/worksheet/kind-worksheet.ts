import {
  hasGroups,
  isKeyword,
  isNamedMerchant,
  type Period,
  type Worksheet,
} from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { unexplainedWords } from '../reader/content-words.ts'
import { asksWhatIsLeftOfPay } from '../reader/fact-patterns.ts'
import { readQuestionQuery } from '../reader/read-question.ts'
import { salaryNouns, windowParts } from '../reader/reader-words.ts'
import { everywhere, words } from '../reader/wording.ts'
import { type AskedKind, askedKindsIn, worksheetOfKind } from './asked-kinds.ts'
import {
  inPlainOrder,
  standInFor,
  type WithStandIn,
  withPaymentsOnCard,
  withStandIn,
} from './kind-stand-in.ts'
import { applyExclusions, splitLeftOut } from './left-out.ts'
import { namedBonus } from './named-bonus.ts'
import { namesTime } from './named-time.ts'
import { askForUnread, type QuestionBack } from './read-or-ask.ts'
import { askForOtherName } from './unknown-names.ts'
import { accountOf } from './with-thing.ts'

/** A question about kinds of rows: a worksheet for each kind that it names. */
type KindReading =
  | {
      kinds: readonly { kind: AskedKind; worksheet: Worksheet }[]
      /** Both that was paid and that was earned may be meant, so the one without rows is left out. */
      isOpen: boolean
      /** Whether the question names a time. */
      hasPeriod: boolean
      /** The question without its kinds: what else it says must be in the answer. */
      readAs: string
    }
  | QuestionBack

/**
 * Reads a question about fees, pay, cash and the like. The kind only says which rows count and which way their money went:
 * all else is read as if the question were about a category. Null when it names no kind, or asks for no figure.
 */
export function kindWorksheet(question: string, plan: PlanContext, typed = question): KindReading | null {
  if (noFigure.test(question) || asksWhatIsLeftOfPay(question)) return null
  // "How much less interest" leaves no interest out.
  const { body, things } = splitLeftOut(question.replace(howMuchLess, 'how much '), plan, typed)
  const said = inPlainOrder(withPaymentsOnCard(body, plan))
  const found = askedKindsIn(said, plan)
  // "How much cash do I have?" asks for a balance, and what was bought with cash is in no ledger.
  if (found.every(({ at, end }) => said.slice(at, end).toLowerCase() === 'cash') && otherCash.test(said))
    return null
  const standIn = found.length > 0 && standInFor(body, plan)
  const asked = standIn && withStandIn(said, found, standIn, plan)
  if (!asked) return null

  const unclear = askForUnread(asked.text, plan)
  if (unclear) return unclear
  const plain = asked.text.replaceAll(standIn, ' ')
  const read = readFigure(asked.text, plan)
  if (!read) return null
  const { scope, account, category, among, accountKind } = read
  const isNewShop = isNamedMerchant(scope) && !scope.members
  const [unknown] = isNewShop
    ? [scope.name]
    : unexplainedWords(plain, { scope, account, category, among }, plan)
  if (unknown !== undefined) return askForWord(unknown, question, plan)
  const hasAccount = scope.kind === 'account' || account || among || accountKind || read.groupBy === 'account'
  if (ownAccount.test(plain) && !hasAccount) return null
  const narrowed = withoutStandIn(read, standIn, asked)
  const excluded = narrowed && applyExclusions(narrowed, things, plan)
  if (!excluded || 'clarify' in excluded) return excluded

  const hasTime = namesTime(body, plan)
  const isOfAll = !hasTime && everyOne.test(question)
  const isTimed = hasTime || isOfAll
  const [{ kind, at, end }, ...others] = found
  const period = isOfAll ? ({ kind: 'all' } as const) : excluded.worksheet.period
  const time = isTimed ? { asked: period } : {}
  const bonus = kind === 'bonus' && others.length === 0 ? namedBonus(said.slice(at, end), time) : null
  const season = bonus && 'period' in bonus ? bonus.period : undefined
  const worksheet = { ...excluded.worksheet, period, ...(isTimed || !season ? bonus : {}) }
  const isAllPay = asked.kinds.includes('salary') && asked.kinds.includes('bonus')
  const kinds = isAllPay ? (['pay'] as const) : meantKinds(asked.kinds, body, worksheet, plan)
  const inTime = (kind: AskedKind) =>
    withPayers(
      kind,
      isTimed ? worksheet : inItsTime(kind, worksheet, { isOne: asked.isOne, question: body, season }),
    )
  const ofKind = (kind: AskedKind) => {
    return { kind, worksheet: worksheetOfKind(kind, inTime(kind)) }
  }
  return {
    kinds: kinds.map(ofKind),
    isOpen: kinds.length > asked.kinds.length,
    hasPeriod: isTimed || season !== undefined,
    readAs: [plain, ...things.map(({ thing }) => thing)].join(' excluding '),
  }
}

function readFigure(text: string, plan: PlanContext): Worksheet | null {
  const read = readQuestionQuery(text, plan, { metric: 'spend' })
  return read && measuresOfKind.has(read.metric) ? read : null
}

const otherCash = words(
  'have|has|own|hold|hand|left|spend|spent|pay|paid|pays|buy|bought|need|last|there|flow|balance|runway|(in|with|by) cash',
)

/** An account that the reader did not find must not be passed over. */
const ownAccount = words(
  '(on|with|by|at|for|from|to|into) (my|our|the)? (\\S+ )?(checking|savings|credit|debit|cards?|accounts?)',
)

function askForWord(word: string, question: string, plan: PlanContext): QuestionBack {
  const at = question.toLowerCase().indexOf(word.toLowerCase())
  // "Blue Bank" is asked about whole.
  const [token] = (at >= 0 && /^[^\s?!.,]+(?: \p{Lu}[^\s?!.,]*)*/u.exec(question.slice(at))) || [word]
  return { clarify: askForOtherName(token, plan), pending: { token, kind: 'account' } }
}

/** "List all ATM withdrawals", "total refunds": whoever wants each of them means no month. */
const everyOne = words(
  '((show|list|see|give me|what are|display) (me)?|list of|(?<=^\\W*)) (all|every)(?! (right|good|in)\\b)',
  'totals?|combined',
)

const howMuchLess = /\bhow much (?:less|more|fewer) (?=.* than )/i

const measuresOfKind: ReadonlySet<Worksheet['metric']> = new Set([
  'spend',
  'count',
  'income',
  'outflow',
  'any',
])

// How the ledger counts, what a word means and what is still to come are no figures.
const noFigure = words(
  'why|how come|should (i|we)|avoid|reduce|lower my|waived?|dispute',
  'how (do|can|could|would|does) (i|we|you|it) (?!(earn|pay|get|spend|make|have|owe|withdraw)\\b)',
  '(count|counts|counted|treated|considered) (as|in|towards?|for)',
  '(what is|what.s|whats|what are) an? |what does|meaning|compound(ed|ing)?',
  'how (is|are|was|were|do|does) (\\S+ ){0,3}(works?|calculated|computed|charged|accrued?|worked out)',
  `(the|this|an?) (\\S+ )?(${windowParts}|app)`,
  'will|would|going to|next (week|month|year|paycheck|payday|salary|fee|deposit)|upcoming|due|expect|if (i|we)',
  // How far a question looks ahead, and no pay that came in.
  `(until|till|til|before) (my|the|our)? (next)? (${salaryNouns}|payday|pay day)`,
  'interest rates?|percent|percentage|share of|part of|how much of|(?<!how much (money )?)went to|go to rent|% of',
)

/** The worksheet with the kind's own constraints in the place of its stand-in; null where they do not fit beside a shop. */
function withoutStandIn(
  worksheet: Worksheet,
  standIn: string,
  { word, category: own }: WithStandIn,
): Worksheet | null {
  const { category: read, ...rest } = worksheet
  const isStandIn = rest.scope.kind === 'category' && rest.scope.name === standIn
  // "Refunds at Amazon and Target" are told for each of them.
  const isOfSeveral = rest.among !== undefined && !rest.among.names.includes(standIn) && word === null
  if (!isStandIn && rest.scope.kind === 'all' && !isOfSeveral) return null
  const category = own ?? (read === standIn ? undefined : read)
  const narrowed = { ...rest, ...(category !== undefined && { category }) }
  if (isStandIn) {
    const named = word === null ? null : ({ kind: 'merchant', name: word, keyword: true } as const)
    return { ...narrowed, scope: named ?? { kind: 'all' } }
  }
  if (word === null) return narrowed
  const { scope, account } = narrowed
  if (scope.kind !== 'account' || account !== undefined) return null
  return { ...narrowed, scope: { kind: 'merchant', name: word, keyword: true }, account: scope.name }
}

const earnedWords = words(
  'earns?|earned|earning|earnings|(get|got)(?! charged)|receive|received|made|make|savings?|income|credited',
  '(bank|account|it|they) (pay|pays|paid|give|gave)|(pay|pays|paid) (me|us)|from (the|my|our) bank',
)
const earnedPhrases = everywhere(
  '(savings|bank|account|it|they) (account)? (pay|pays|paid|give|gave)|(pay|pays|paid) (me|us)',
)
const paidWords = words(
  'pay|paid|paying|charge|charged|charges|owe|cost|costs|lose|lost|losing|(credit)? cards?|loans?',
)

/** "Interest" alone is what was paid or what was earned, as the words around it and the account say; else both. */
export function meantKinds(
  kinds: readonly AskedKind[],
  body: string,
  worksheet: Worksheet,
  { accountKinds }: PlanContext,
): readonly AskedKind[] {
  if (kinds.length !== 1 || kinds[0] !== 'interest') return kinds
  const name = accountOf(worksheet)
  // "How much is in savings?" names the only account of its kind by that.
  const onAccount = name === undefined ? worksheet.accountKind : accountKinds[name]
  const isEarned = earnedWords.test(body) || onAccount === 'savings' || onAccount === 'checking'
  const isPaid = paidWords.test(body.replace(earnedPhrases, ' ')) || onAccount === 'credit'
  if (isEarned === isPaid) return ['interest', 'interest earned']
  return isEarned ? ['interest earned'] : kinds
}

/** No row says what was earned on the side, so the answer tells who paid. */
function withPayers(kind: AskedKind, worksheet: Worksheet): Worksheet {
  const { groupBy, aggregate, metric, compare, pick } = worksheet
  const isPlain = groupBy === 'none' && aggregate === 'total' && metric !== 'count' && compare === 'none'
  return kind === 'side income' && isPlain && !pick ? { ...worksheet, groupBy: 'merchant' } : worksheet
}

/** Without a time one thing is looked for in all of them: the newest, where it is one fee or the pay. */
function inItsTime(
  kind: AskedKind,
  worksheet: Worksheet,
  { isOne, question, season = { kind: 'all' } }: { isOne: boolean; question: string; season?: Period },
): Worksheet {
  const { scope, period, aggregate, pick, latest, groupBy, metric, compare, ranked } = worksheet
  // "My yearly salary" is read as a year of whole months.
  if (period.kind === 'months' && aggregate === 'total') return worksheet
  const whole: Worksheet = { ...worksheet, period: season }
  const isPay = kind === 'pay' || kind === 'salary'
  if (isPay && howOften.test(question)) {
    return { ...whole, groupBy: 'month', aggregate: 'average', sort: 'name' }
  }
  const isPlain =
    !hasGroups(worksheet) && aggregate === 'total' && metric !== 'count' && compare === 'none' && !pick
  const everyRow: Worksheet = { ...whole, groupBy: 'transaction', sort: 'date' }
  // There are one or two a year, and "the Christmas bonus" is told by its day.
  if (isPlain && kind === 'bonus' && !newest.test(question)) return everyRow
  if (isPlain && (isOne || kind === 'bonus' || (isPay && groupBy === 'none'))) {
    return { ...everyRow, pick: { start: 0, count: 1 } }
  }
  // A month has one payment on a loan.
  const isRare = kind === 'loan payments' && (metric === 'count' || paidSoFar.test(question))
  const isNarrow = isRare || aggregate !== 'total' || pick || latest || ranked || isKeyword(scope)
  return isNarrow ? whole : worksheet
}

// "How much have I paid on the car loan?" adds up all of them.
const paidSoFar = words('how much (money)? (have|has) (i|we) (already)? (paid|put|sent)')
const howOften = words('how (often|frequently|many times)')
// "Did my bonus come in?" asks about the one that was due.
const newest = words(
  'last|latest|newest|most recent',
  '(did|has) (my|our|the) bonus (already)? (come|arrived?|landed?|hit)',
)
