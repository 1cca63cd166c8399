import { accountKindMatches } from '../../budget/query/row-choice.ts'
import type { AccountKind, Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import {
  cutNameFromText,
  cutTellingWords,
  isMerchantOrCategory,
  isOtherName,
  readAccountNamed,
} from './account-names.ts'
import { isDateWordsOnly } from './month-words.ts'
import { holdsKey, plainKey } from './name-forms.ts'
import { wordSet } from './reader-words.ts'
import { titleCase } from './spellings.ts'
import { whole, words } from './wording.ts'

/** The account whose balance a plain question asks for: "what's in my joint savings?" */
export function readBalanceAccount(question: string, context: PlanContext): string | null {
  const text = question.trim().replace(/[?!.\s]+$/, '')
  const named = balanceShapes
    .map((shape) => shape.exec(text)?.groups?.name)
    .find((name) => name !== undefined)
  const name = plainKey((named ?? '').replace(/^(?:the|my|our)\s+|\s+(?:account|acct)s?$/gi, ''))
  const nameWords = name.split(' ')
  if (name.length < 3 && !/[^\p{ASCII}]{2}/u.test(name)) return null
  if (nameWords.length > 5 || nameWords.every((word) => kindNouns.has(word))) return null
  if (isMerchantOrCategory(name, context)) return null
  const accounts = context.accounts.filter((account) =>
    nameWords.every((word) =>
      [word, word.replace(/s$/, '')].some((form) => holdsKey(plainKey(account), form)),
    ),
  )
  return accounts.length === 1 ? accounts[0] : null
}

/** The plainest question for the balance of an account. */
export function balanceQuestion(account: string): string {
  return `What is my ${account} balance?`
}

/** A question for the balance of one account in its plainest form; null for one that has it, and for all else. */
export function plainBalanceQuestion(question: string, context: PlanContext): string | null {
  const account = readBalanceAccount(question, context)
  const plain = account === null ? null : balanceQuestion(account)
  return plain === question.trim() ? null : plain
}

const nameGroup = '(?<name>\\S.*?)'
const balanceShapes = [
  whole(
    `(and|so|ok|okay)? (what's|whats|what is|what was|how much (money|cash)? (is|(do|have) (i|we) (have|got|owe)|(is|are) there|sits|is left|is still)?|what do (i|we) (have|owe)) (still)? (left|sitting)? (to pay (off)?)? (in|on) (my|the|our)? ${nameGroup} (right now|now|today|currently|at the moment)?`,
  ),
  whole(`(and|so)? (what's|whats|what is|what was|how much is) (the|my|our)? ${nameGroup} balance`),
  whole(`(and|so)? (what's|whats|what is)? (the)? balance (on|of|in|for) (the|my|our)? ${nameGroup}`),
  whole(
    `(and|so)? (what's|whats|what is|where's|where is|how much is) (the|my|our)? ${nameGroup} (standing|sitting)? (at|up to) (right now|now|today|currently)?`,
  ),
  // "How much is my mortgage?" asks what it costs a month.
  whole(`(and|so)? how much is (my|our|the) (?!\\S*mortgage)${nameGroup} (right now|now|today|currently)?`),
]

const kindNouns = wordSet('savings checking card cards credit loan loans bank account accounts cash')

/** A phrase like "Sapphire Card" that names no account of the ledger. */
export function readUnknownAccount(question: string, context: PlanContext): string | null {
  if (readAccountNamed(question, context) !== null) return null
  const phrases = accountPhrases.flatMap((pattern) =>
    Array.from(question.matchAll(pattern), ({ 1: phrase }) => phrase),
  )
  const unknown = phrases.find((phrase) => isNameOfAccount(phrase.toLowerCase(), context))
  return unknown === undefined ? null : titleCase(unknown.replace(/\s+/g, ' '))
}

const accountNoun = '(?:card|account|loan|mortgage|checking|savings)'
/** A phrase never runs across a word of place, or one that leaves something out. */
const placeWords = 'on|in|from|at|with|of|for|and|or|to|by|using|via'
const leavingWords =
  'excluding|excludes?|excepting|except|without|minus|leaving|leave|not|but|ignoring|ignore|apart|aside|other|besides|sans|barring|omitting|skipping|dropping|removing|discounting|outside|save'
const nameBefore = (stops: string) => `(?:(?!(?:${stops})\\b)[\\p{L}\\p{N}&'.-]+\\s+){1,4}?`
const accountPhrases = [
  new RegExp(
    `\\b(?:on|from|in|with|of|for)\\s+(?:(?:my|our|the)\\s+)?(${nameBefore(`${placeWords}|${leavingWords}`)}${accountNoun})\\b`,
    'giu',
  ),
  new RegExp(
    `\\b(?:is|what['’]?s)\\s+(?:my|our|the)\\s+(${nameBefore(placeWords)}${accountNoun})\\s+balance\\b`,
    'giu',
  ),
]

function isNameOfAccount(phrase: string, context: PlanContext): boolean {
  const phraseWords = phrase.split(/\s+/)
  if (genericAccount.test(phrase) || pointingWords.has(phraseWords[0])) return false
  if (phraseWords.slice(0, -1).some((word) => isDateWordsOnly(word))) return false
  return !isOtherName(plainKey(phrase), context)
}

const genericAccount = whole(
  '(the|my|our|an?)? (credit|debit|bank|checking|savings|current|gift)? (card|account|loan|mortgage|checking|savings)',
)
const pointingWords = wordSet(
  'that this these those same top biggest largest which each every another other any your its their one',
)

/** The one loan that words like "my house" or "the car loan" point at. */
export function readLoanAccount(question: string, { accounts, accountKinds }: PlanContext): string | null {
  const asked = loanWordIn(question)
  if (asked === null) return null
  const loans = accounts.filter(
    (account) => (accountKinds[account] ?? 'loan') === 'loan' && isOfFamily(account, familyOf(asked)),
  )
  return loans.length === 1 ? loans[0] : null
}

/** "The car" as the loan that it was bought with, in a text about what is owed. */
export function withLoanNamed(text: string, plan: PlanContext): string {
  const thing = loanWordIn(text.toLowerCase())
  const loan = readAccountNamed(text, plan) === null ? readLoanAccount(text, plan) : null
  return loan === null || thing === null
    ? text
    : text.replace(new RegExp(`\\b${thing}\\b(?: loan)?`, 'i'), () => loan)
}

/** "Mortgage" where all loans of the ledger say in their names that they are others: the car loan would pass for it. */
export function readMissingLoan(question: string, { accounts, accountKinds }: PlanContext): string | null {
  const asked = loanWordIn(question)
  const loans = accounts.filter((account) => accountKinds[account] === 'loan')
  if (asked === null || loans.length === 0) return null
  const others = loanFamilies.filter((family) => !family.includes(asked)).flat()
  const isOther = (loan: string) => isOfFamily(loan, others) && !isOfFamily(loan, familyOf(asked))
  return loans.every(isOther) ? asked : null
}

function loanWordIn(question: string): string | null {
  const text = question.toLowerCase()
  if (severalLoans.test(text)) return null
  const [first] = [loanBefore.exec(text), loanBehind.exec(text)]
    .flatMap((found) => (found ? [{ at: found.index, word: found[1] }] : []))
    .sort((one, other) => one.at - other.at)
  return first?.word ?? null
}

function familyOf(loan: string): readonly string[] {
  return loanFamilies.find((words) => words.includes(loan)) ?? []
}

function isOfFamily(account: string, family: readonly string[]): boolean {
  return family.some((word) => holdsKey(plainKey(account), word))
}

const loanFamilies = [
  ['mortgage', 'home', 'house'],
  ['auto', 'car', 'vehicle'],
  ['student', 'school'],
]
const loanWord = `(${loanFamilies.flat().join('|')})`
const severalLoans = words(
  'total|all|every|combined|altogether',
  `(including|incl|plus|counting|with|and) (the|my|our)? ${loanWord}`,
)
const loanBefore = new RegExp(`\\b${loanWord}(?: (?:loans?|balance|debt|note)\\b|[\\s?.!]*$)`)
const loanBehind = new RegExp(
  `\\b(?<=(?:the|my|our|for|on) )${loanWord}\\b(?! (?:goods|improvement|insurance|repairs?|maintenance|wash|payments?|fuel|care)\\b)`,
)

/** Turns "my savings" or "the mortgage" in a question for a balance into a kind of account, or into the one account. */
export function refineBalanceScope(worksheet: Worksheet, text: string, context: PlanContext): Worksheet {
  if (worksheet.metric !== 'balance') return worksheet
  const { accountKind: _kind, account: _account, category: _category, among: _among, ...plain } = worksheet
  if (worthWithThings.test(text)) return { ...plain, scope: { kind: 'all' } }

  const { scope, account } = worksheet
  const several = accountsOfKinds(worksheet, text, context)
  if (several) return { ...plain, scope: { kind: 'all' }, ...several }
  const kind = balanceKinds.find(([wording]) => wording.test(text))?.[1]
  if (!kind || (kind === 'debt' && scope.kind === 'account')) return worksheet
  if (worksheet.among?.kind === 'account' && !areAllOfKind(worksheet.among.names, kind, context))
    return worksheet
  if (scope.kind !== 'account' && !account) {
    const only = accountOfNoun(text, context) ?? readLoanAccount(text, context)
    if (only !== null) return { ...plain, scope: { kind: 'account', name: only } }
  }
  if (scope.kind === 'account' && !kindAlone.test(scope.name)) {
    const isNamed = text.includes(scope.name.toLowerCase()) || readAccountNamed(text, context) === scope.name
    if (isNamed) return worksheet
  }
  const { among: _accounts, ...rest } = worksheet
  return { ...rest, scope: { kind: 'all' }, accountKind: kind }
}

/** "My cards and the car loan", "savings and the visa": the accounts that are named, and all of each kind beside them. */
function accountsOfKinds(
  { among }: Worksheet,
  text: string,
  context: PlanContext,
): Pick<Worksheet, 'among' | 'accountKind'> | null {
  const only = readAccountNamed(text, context)
  // An account that is called "Savings" is one of them.
  const named = (among?.kind === 'account' ? among.names : [only ?? '']).filter(
    (name) => name !== '' && !kindAlone.test(name),
  )
  const rest = named.reduce((left, name) => cutTellingWords(cutNameFromText(left, name), name, context), text)
  const isOfKind = (name: string, kind: AccountKind) => context.accountKinds[name] === kind
  // "My visa card" says it twice.
  const kinds = singleKinds.flatMap(([wording, kind]) =>
    wording.test(rest) && !named.some((name) => isOfKind(name, kind)) ? [kind] : [],
  )
  const names = context.accounts.filter(
    (name) => named.includes(name) || kinds.some((kind) => isOfKind(name, kind)),
  )
  if (kinds.length + Math.min(named.length, 1) < 2 || names.length < 2) return null
  const all = (['cash', 'debt'] as const).find((kind) => areAllOfKind(names, kind, context))
  return all ? { accountKind: all } : { among: { kind: 'account', names } }
}

/** "My credit cards" are a kind, "my Visa and Mastercard" only where there are no more. */
function areAllOfKind(
  names: readonly string[],
  kind: AccountKind,
  { accounts, accountKinds }: PlanContext,
): boolean {
  const ofKind = accounts.filter((account) => accountKindMatches(accountKinds[account], kind))
  return ofKind.length === names.length && ofKind.every((account) => names.includes(account))
}

const worthWithThings = /\bnet worth\b(?=.*\b(?:including|incl|with|counting|plus|and)\b)/

const singleKinds: readonly [RegExp, AccountKind][] = [
  [words('savings'), 'savings'],
  [words('checking'), 'checking'],
  [words('(credit)? cards?'), 'credit'],
  [words('loans?', 'mortgage'), 'loan'],
  [words('investments?', 'brokerage'), 'investment'],
]
const balanceKinds: readonly [RegExp, AccountKind][] = [
  ...singleKinds,
  [words('cash', 'in the bank', 'bank accounts?'), 'cash'],
  [words('debts?', 'owe'), 'debt'],
]

const kindAlone = whole('savings|checking|credit|card|loan|investment')

/** "My mortgage" is the one account with that word in its name. */
function accountOfNoun(text: string, { accounts }: PlanContext): string | null {
  const [, noun] = /\b(?:the|my|our) (?:credit )?(mortgage|loan|card)\b/.exec(text) ?? []
  const named = noun ? accounts.filter((account) => holdsKey(plainKey(account), noun)) : []
  return named.length === 1 ? named[0] : null
}
