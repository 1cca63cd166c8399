/*
 * Picks a prewritten answer by pattern: first from a table of yearly figures, then, if no entry
 * fits, a reply that live data cannot be seen. A table entry needs its subject and an asking word
 * within one question, in either order. The live reply works by elimination: questions with an
 * amount of their own or about one's own money drop out before the market words are tried. Null
 * means that neither applies.
 */
import { words } from '../reader/wording.ts'

/** A yearly figure of the United States that people ask for, or what to say to a question about live prices; else null. */
export function answerFixedFact(question: string): string | null {
  // An entry ruled out by its `except` does not end the search; the entries after it are still
  // tried.
  const fact = fixedFacts.find(({ test, except }) => test.test(question) && !except?.test(question))
  return fact?.text ?? liveReply(question)
}

/** "What is the IRA limit?", "what is the maximum for an IRA?" */
const factOn = (thing: string, asked: string) =>
  words(`${thing}(?:(?!\\?).)*(${asked})`, `(${asked})(?:(?!\\?).)*${thing}`)
/**
 * Bare alternatives without parentheses; `factOn` puts the group around them, so they can be
 * joined to others with a further "|".
 */
const limit = 'limits?|max|maximum'
const limitOfPlan = `${limit}|how much (can|could|may|am) (i|we|you|one) (allowed to)? (put|contribute|pay|save)`

/**
 * Where two entries fit, the earlier one answers. Years and amounts are plain text that nothing
 * here compares with the calendar, so new figures have to be written in.
 */
const fixedFacts: readonly { test: RegExp; except?: RegExp; text: string }[] = [
  {
    test: factOn(String.raw`401\(?k\)?`, limitOfPlan),
    // "What is the limit of my employer's match?"
    except: /^[^?]*\bmatch/i,
    text: 'The 401(k) employee contribution limit is $24,500 for 2026 ($23,500 in 2025), with an extra $8,000 catch-up at 50 or older (IRS, announced November 2025). Employer contributions do not count toward it.',
  },
  {
    test: factOn('iras?', limitOfPlan),
    text: 'The IRA contribution limit is $7,500 for 2026 ($7,000 in 2025), plus a $1,100 catch-up at 50 or older (IRS). Roth eligibility phases out above income thresholds that also move yearly.',
  },
  {
    test: factOn('hsas?', limitOfPlan),
    text: 'HSA contribution limits for 2026 are $4,400 for self-only coverage and $8,750 for family coverage, plus $1,000 catch-up at 55 or older (IRS).',
  },
  {
    test: factOn('standard deduction', "how much|amount|limit|figure|20\\d\\d|what('s| is) the(?= standard)"),
    text: 'The standard deduction for 2026 is $16,100 single and $32,200 married filing jointly (IRS inflation adjustment, October 2025).',
  },
  {
    test: factOn('fdic', `how much|amount|${limit}|per depositor|(covered|insured) up to`),
    text: 'FDIC insurance covers $250,000 per depositor, per insured bank, per ownership category. Joint accounts get $250,000 per co-owner.',
  },
  {
    test: factOn('(gift tax|annual gift)', `how much|amount|exclusion|${limit}|20\\d\\d`),
    text: 'The annual gift tax exclusion is $19,000 per recipient for 2026 (IRS). Gifts above that use part of the lifetime exemption; they rarely create tax due.',
  },
]

const live = words(
  "current|currently|right now|today|today's|latest|now|this week|at the moment|as of now|live",
)
const market = words(
  'price|quote|trading at|stock price|share price|fed funds|federal funds|(interest|mortgage) rates?|apy at|exchange rate',
  'index|s&p|nasdaq|dow|vix|bitcoin|btc|eth|crypto price|return last year|ytd|year to date|news|headline|earnings today',
  'market (open|close)|closed at',
)
/**
 * Makes a time word needless: "What is the price of gold?" has "price" for the market and "what is
 * … price" here, and gets the reply about live prices.
 */
const asksValue = words(
  "(what's|what is|how much (is|are)|where (is|did))(?:(?!\\?).)*(price|trading|close|closed|return|rate|worth)",
)
/** "How much do I pay for news?", "did my tax return come this year?" */
const ofOwnMoney = words(
  'my|our|costs? (me|us)|(did|do|have) (i|we)|(i|we) (\\S+ )?(spend|spent|pay|paid|buy|bought)',
)
const asksYear = words('last year|this year|ytd')
const indexes = words('return|s&p|index|market|nasdaq|dow')
const ownAmount = /\$\s?\d/
/**
 * Keeps a question with an amount in play: "What is $500 at the current exchange rate?" goes on to
 * the market test.
 */
const asOfNow = words('current|right now|today|latest|as of now')

/**
 * The first match names the kind, so the empty pattern, which matches anything, must stay last. It
 * is also why the lookup in `liveReply` cannot come back empty.
 */
const kindsOfFigures: readonly [RegExp, string][] = [
  [words('fed funds|federal funds|(interest|mortgage) rates?|apy'), 'current rates'],
  [words('news|headline'), 'news'],
  [words('return|ytd|year to date|last year'), 'market returns'],
  [/(?:)/, 'live prices'],
]

function liveReply(question: string): string | null {
  // With an amount of its own it is a sum, or about the ledger.
  if (ownAmount.test(question) && !asOfNow.test(question)) return null
  if (ofOwnMoney.test(question)) return null
  const asksMarket = market.test(question) && (live.test(question) || asksValue.test(question))
  // The second way in needs no time word from `live`: "How did the S&P do last year?" passes by
  // "last year" and "s&p", and is told of market returns.
  if (!asksMarket && !(asksYear.test(question) && indexes.test(question))) return null
  const [, kind] = kindsOfFigures.find(([pattern]) => pattern.test(question))!
  return `I run entirely on this machine and have no internet connection, so I cannot see ${kind}. A brokerage app, the Federal Reserve site or a financial news site has the live figure. I can help with the arithmetic once you have it.`
}
