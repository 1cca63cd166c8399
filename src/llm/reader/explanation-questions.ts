import type { PlanContext } from '../../payloads/plan-context.ts'
import { merchantNames } from './ledger-names.ts'
import { setsEarningAgainstSpending } from './metric.ts'
import { plainKey } from './name-forms.ts'
import { accountsListed } from './several-accounts.ts'
import { readSeveralNames } from './several-names.ts'
import { timeNames } from './time-names.ts'
import { words } from './wording.ts'

/** Whether a question wants a reason or advice and no figure of the ledger. */
export function isExplanationQuestion(question: string, context: PlanContext): boolean {
  const text = question.toLowerCase().trim()
  return (
    explanationWording.test(text) ||
    (differenceBetween.test(text) && timeNames(text, context).length === 0) ||
    (onAverage.test(text) && dailyWording.test(text)) ||
    payoffQuestionPattern.test(text) ||
    asksAboutStatementCode(question, context) ||
    (versusWording.test(text) && !comparesFigures(text, context)) ||
    verdictWording.test(text)
  )
}

// "Between groceries in May and in April" wants two figures.
const differenceBetween = words('differences? between')
const onAverage = words('average')
const explanationWording = new RegExp(
  [
    words('should i', 'would you', 'do you think', 'is it worth'),
    // Who asks what a line of the statement is wants no sum.
    words('(what.?s|what is|explain) (this|that)[^?]{0,20}? (charge|transaction|line|payment|debit)'),
    words('explain the[^?]{0,20}? (charge|transaction|line|payment|debit)'),
    /^(?:why|how come)\b/,
    words('why (is|are|was|were|did|does|do|am|would)'),
    words('differs?', 'different (from|than)', 'what makes .{0,40}? different'),
    words('what does .{1,30}? (mean|stand for)', 'figure out what (this|that) is'),
    words('how (long|many months)\\b[^?]* (last|cover|covered|stretch|left|survive|go on)'),
    // "The last six months of spending" are a time.
    words(
      '(?<!\\b(last|past|previous|first) (\\S+ )?)months? of (expenses|spending|runway|savings)',
      'runway',
    ),
    words('how long (would|will|can) (my|the|i)'),
    words(
      '(saving|savings|burn|spend|spending) rate',
      'what (percent|percentage|share|proportion) of my income',
    ),
  ]
    .map(({ source }) => source)
    .join('|'),
  'iu',
)

/** Whether "vs" sets two figures of the ledger against each other, and no two things of the world. */
function comparesFigures(text: string, context: PlanContext): boolean {
  if (planOrUsual.test(text) || setsEarningAgainstSpending(text)) return true
  return (
    timeNames(text, context).length > 0 ||
    readSeveralNames(text, context) !== null ||
    accountsListed(text, context) !== null
  )
}

const dailyWording = words('(per|a|each) day', 'daily')

const versusWording = words('vs', 'versus')
const planOrUsual = words('plan(ned)?|budget(ed)?|targets?|usual')

const verdictWording =
  /^(?:is|are|am i|was|were)\b.*\b(?:a lot|too (?:much|little|high|low|expensive)|excessive|reasonable|normal|ok|okay|fine|worth it)\s*\??$/

/** "What is the BLFNCH 0423 charge": capitals with a digit or a mark are the code of a statement, an account's are not. */
function asksAboutStatementCode(question: string, context: PlanContext): boolean {
  if (/^\s*(?:(?:please\s+)?(?:show|list|find|give|display)|how (?:much|many))\b/i.test(question))
    return false
  if (!/\b(?:charge|transaction)|what(?:['’]?s| is)\b|explain\b/i.test(question)) return false
  const accountWords = new Set(context.accounts.flatMap((account) => plainKey(account).split(' ')))
  return Array.from(question.matchAll(capitals)).some(({ 0: code, index }) => {
    if (accountWords.has(code.toLowerCase())) return false
    if (/\d/.test(code) || /^\s?[\d*#]/.test(question.slice(index + code.length))) return true
    const isShop = merchantNames(context).byLetters.has(code.toLowerCase())
    return !isShop && codeBehind.test(question.slice(0, index))
  })
}

const capitals = /(?<![\p{L}\p{N}])[A-Z][A-Z\d]{2,}(?![\p{Ll}])/gu
const codeBehind = /(?:what(?:['’]?s| is)|explain)\s+(?:the\s+)?$/i

const timeWording =
  /\b(?:how (?:long|many|soon)|when|until|(?:can|could) i|this (?:month|year)|months?|years?)\b/.source
const payoffWording = [
  String.raw`\b(?:pay|paying|paid|clear|clearing|cleared)\b[^?.]{0,30}?\b(?:off|down)\b`,
  String.raw`\b(?:clear|clearing|cleared)\s+(?:(?:my|the|this|that|it|a)\s+)?(?:\w+\s+)?(?:(?:balance|debt|card|loan|mortgage)\b|\d|[$€£¥]\d)`,
  String.raw`\b(?:payoff|debt[- ]free|out of debt|cleared|it'?s gone|is gone|be gone)\b`,
].join('|')

/** Whether a question asks when or how fast a debt can be paid off. */
export const payoffQuestionPattern: RegExp = new RegExp(
  String.raw`^(?!\s*(?:how much|did|when (?:did|have))\b)(?=.*(?:${payoffWording}))(?=.*(?:${timeWording}))`,
  'is',
)
