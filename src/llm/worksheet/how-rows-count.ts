/*
 * Keeps fixed sentences on how the ledger counts kinds of rows, and finds which of them a question
 * touches. Every pattern is run over the text, and the matches compete with the shop names found
 * in the same text, so that a word inside a shop's name does not bring up a rule. What survives is
 * put in the order of the text, with one entry for each rule. The flags and the `byName` wording
 * are not acted on here: the chosen rule is handed back whole, with its span, and the caller
 * decides what to do with them.
 */
import type { PlanContext } from '../../payloads/plan-context.ts'
import { longestApart, type Span } from '../reader/text-spans.ts'
import { everywhere, words } from '../reader/wording.ts'
import type { AskedKind } from './asked-kinds.ts'
import { namesInQuestion } from './names-in-question.ts'

/** How the ledger counts one kind of row, in the words that answers give. */
export type CountingRule = {
  /**
   * Needs the global flag, because `rulesInText` hands it to `matchAll`, which throws a TypeError
   * on a pattern without one. `matchAll` works on a copy of the pattern, so these shared objects
   * keep no position from one question to the next. The text is searched as it was passed in and
   * is not lowered first, which is why the pattern for the category Other, written out by hand,
   * accepts both a capital and a small first letter.
   */
  test: RegExp
  /**
   * The same fact is told by several rules, so a change in how the ledger counts has to be carried
   * to each of them. That net is money in plus refund credits minus money out stands in the rules
   * for refund credits, for loan payments and for what is part of the net; that paying your own
   * card is an internal move stands in those for card payments and for credit cards. A `byName`
   * text repeats its rule in full and has to change along with it.
   */
  rule: string
  /** The same with how these rows are found, where a word in their name tells them. */
  byName?: { word: string; kinds: readonly AskedKind[]; rule: string }
  /** Says how something counts, and what only where nothing else does: "are card payments counted twice?" */
  isManner?: true
  /** No question can list or add up these rows. */
  isUnlisted?: true
}

/** Where two of them match the same words, the earlier one is meant. */
export const countingRules: readonly CountingRule[] = [
  {
    test: everywhere('interest'),
    rule: 'Interest paid is spending in its category and money out; interest received is money in.',
    byName: {
      word: 'interest',
      kinds: ['interest', 'interest earned'],
      rule: 'Interest paid is spending in its category and money out; interest received is money in. Orvel reads it from the statement line, a row with "interest" in its name.',
    },
  },
  {
    test: everywhere('((atm|bank|account|(credit)? card|transfer|withdrawal|wire) )?fees?'),
    rule: 'A fee is spending in its category (Bank Fees, usually) and money out.',
    byName: {
      word: 'fee',
      kinds: ['fees'],
      rule: 'A fee is spending in its category (Bank Fees, usually) and money out, read from the statement line, a row with "fee" in its name.',
    },
  },
  {
    test: everywhere(
      '(which|what) (month|period) [^?]*? refund(s|ed)? [^?]*? (count|land|fall|go|belong|show)\\p{L}*( in)?',
      'refund(s|ed)? [^?]*? (which|what) month [^?]*',
      'when (do|does|will) (an?|my|the)? refunds? count',
      '(refund(s|ed)? [^?]*?)? month (of the purchase|(it|they) (lands?|landed|arrives?) in|i bought it( in)?)',
    ),
    rule: "A refund counts in the month it lands in, against that month's purchases in its category; it never reaches back to the month of the purchase.",
    isManner: true,
  },
  {
    test: everywhere("(what(['’]?s| is| are) (an?|the)?)? refund credits?"),
    rule: "A refund credit is the part of a category's refunds beyond its purchases in the month; it cannot make spending negative, so it is shown on its own under Cash movement and added to the net: money in plus refund credits minus money out.",
  },
  {
    test: everywhere('chargebacks?|reversed|reversals?'),
    rule: 'A chargeback or a reversed charge is a refund when its category is stated by the file, a rule or your history for that merchant; otherwise it is money in, flagged for review. Either way it nets against the purchase in its category once filed there.',
  },
  {
    test: everywhere(
      'refund(s|ed)?|money back|came back',
      'returns(?= (counted|count|lower|reduce|offset|come))',
      'return(s|ed)? (anything|something|any|stuff|items?|it|them)',
      '(gave|give|given) (it|that|them|anything|something|any|some)? (money)? back',
    ),
    rule: 'A refund is not income: it nets against the purchases in its category, and a refund larger than those purchases becomes a refund credit, never negative spending. A credit is a refund only when its category was stated; an unexplained bank credit is money in, flagged for review.',
  },
  {
    // A mortgage lies under Rent/Mortgage, and is spending.
    test: everywhere(
      '(car|student|personal|auto)? (loan|debt) (re)?payments?|car payments?|(car|student|personal|auto) loans?',
    ),
    rule: 'A loan payment is money out and not spending: money out is spending plus loan and card payments to outside lenders, and net is money in plus refund credits minus money out.',
  },
  {
    test: everywhere(
      '(credit)? card payments?|payments? to my (own)? (credit)? cards?',
      'pay(ing)? (off)? (my|the|a) (own)? (credit)? (cards?|visa|mastercard|amex)( (off|bills?))?',
    ),
    rule: 'Paying your own card from your own checking is an internal move, in neither spending nor money out; the purchases on the card were counted on their days. A payment to an outside lender is money out and not spending.',
  },
  {
    test: everywhere(
      'transfers?|transferred|internal moves?|between my (own)? accounts|money moved',
      '(moved|moving|move) (money|cash)|(moved|moving|move|put|putting) (money|cash)? (in)?to savings',
      "what(['’]?s| is| are) (an?|the)? internal moves?",
    ),
    rule: 'A move between your own accounts is an internal move: in neither spending nor money out, listed on Transactions under Internal moves. It is a transaction, and it counts in nothing.',
    isUnlisted: true,
  },
  {
    test: everywhere('pending', 'what does pending mean'),
    rule: 'A pending row counts in every total and carries the pending pill; when a later import brings the same charge posted, the pill goes and the category stays.',
    isUnlisted: true,
  },
  {
    test: everywhere('split(s|ting)?'),
    rule: "A split's parts add up to the whole and only the parts count; the parent is never counted, so a split counts once and moves money between categories without changing what was spent.",
  },
  {
    test: everywhere('hidden|hide|hid|hiding( (an?|the) (row|transaction|charge))?'),
    rule: 'A hidden row stays in the ledger and out of every total: not spending, not money out, not a count. The Hidden view on Transactions lists them, with Restore.',
    isUnlisted: true,
  },
  {
    test: everywhere(
      '(dated)? after today|scheduled|future month|(dated)? in the future|future[-\\s]dated',
      'next (week|month)(?= [^?]* count)',
    ),
    rule: 'Month to date ends today and includes it. A row dated after today in the running month is scheduled: shown under the Spending hero and added to the forecast, never inside month-to-date or the pace; a row in a future month counts in its own month. It counts on its day.',
  },
  {
    test: everywhere(
      'flagged|needs? review|(no|without a) (category|merchant( name)?)|uncategori[sz]ed',
      'lacks? (a|its)? (merchant|category|name)',
    ),
    rule: 'A row the importer could not place is flagged for review and counts under Other until you file it; a row with no merchant name is filed by its description. Flagged rows are in every total.',
    isUnlisted: true,
  },
  {
    test: everywhere('duplicates?|identical (charges|purchases|transactions)|twice|double|doubled'),
    rule: 'A file imported twice adds only the rows that are new, so a re-export never doubles a charge. Two real identical purchases both count; a charge the bank itself sent twice is one to hide.',
    isManner: true,
  },
  {
    test: everywhere(
      '(rounded|rounding|round) (up|down|off)? to (the|a)? (nearest|whole|full|next)* \\S+',
      'rounded|rounding|round (up|down|off|amounts|totals|numbers|figures)|cents',
    ),
    rule: "Amounts are stored as cents and never rounded on the way in; a total is the exact sum of its rows. A template's targets are cut in cents with the remainder spread one cent at a time.",
    isManner: true,
  },
  {
    test: everywhere('tips?|tipping|gratuity'),
    rule: 'A tip is a purchase like any other, in the category of the charge it rode on; Orvel does not separate tips from the bill.',
  },
  {
    test: everywhere('dividends?'),
    rule: 'A dividend is money in when it arrives in an account the ledger holds; Orvel has no investment view, so it is a deposit like any other.',
  },
  {
    test: everywhere('deposits?|employer|paychecks?|paycheques?|salary|wages|bank credits?'),
    rule: 'Money in is every deposit that is not a transfer between your own accounts. A credit is a refund only when its category was stated; an unexplained bank credit is money in, flagged for review, and it never erases outflow.',
  },
  {
    test: everywhere(
      'credit cards?|(on|with) (a|my) card|card (purchases?|charges?|spending)|(purchases?|charges?) on (a|my) (credit)? card',
    ),
    rule: 'A purchase on a card is spending on the day it is dated, in its category; paying the card later is an internal move. A refund on a card nets against its category like any refund.',
  },
  {
    test: everywhere('subscriptions?|recurring'),
    rule: 'A subscription is spending in its category like any charge; Orvel also lists it as a repeating charge once it has come three times about a month apart.',
  },
  {
    test: everywhere('negative|already zero|below zero'),
    rule: "A category's net is floored at zero: refunds beyond its purchases become a refund credit, shown under Cash movement and added to the net, never negative spending.",
    isManner: true,
  },
  {
    test: /(?<=(?:in|under|category) )[Oo]ther(?= *[?.!,]| *$| +(?:this|last|next|in|on|at|as|counted|counts|count|spending|money|income|a|an|the)\b)/dg,
    rule: 'Other is a category like any other: a charge in it is spending and money out, and rows the importer could not place sit there, flagged, until filed.',
  },
  {
    test: everywhere(
      '(cash|atm) withdrawals?|withdrawals?|(cash|money) i (withdraw|withdrew|took out|take out)|atm',
      '(take|taking|withdraw|withdrawing) (out)? (cash|money) (out)?',
    ),
    rule: 'Cash you take out is neither spending nor money out once it is filed under Withdrawal. Until you file it, it counts as spending under Other; what it bought is not in the ledger.',
  },
  {
    test: everywhere('merchant credits?'),
    rule: 'A merchant credit is a refund when its category was stated by the file, a rule or your history for that merchant; otherwise it is money in, flagged for review.',
  },
  {
    test: everywhere('part of (the)? net|in the net|counted in (the)? net'),
    rule: 'Net is money in plus refund credits minus money out, and money out includes loan and card payments to outside lenders, so a loan payment is in the net.',
  },
]

/** A rule with the words that name its kind of row. */
type NamedRule = Span & { rule: CountingRule }

/** The rules for the kinds of rows that a text names, in its order. A shop called "Round Table" is none. */
export function rulesInText(text: string, plan: PlanContext): NamedRule[] {
  // One rule can match several times and several rules can match the same words, so this list
  // still holds overlaps. It follows the order of `countingRules` and not that of the text, which
  // keeps the earlier rule in front where two match alike. In "atm fee" the fee rule finds all
  // seven characters and the cash rule only the first three; such a pair is settled further down,
  // by length.
  const found = countingRules.flatMap((rule) =>
    Array.from(text.matchAll(rule.test), ({ index, 0: match }) => {
      // A match can end in blanks, since some patterns run on to the question mark or to the end
      // of the text. Those blanks must not make a span longer than its words, because length
      // decides between overlapping spans. A match of 12 characters at place 5 that ends in two
      // blanks gives an end of 5 + 10 = 15, the place just after its last word.
      return { rule, at: index, end: index + match.trimEnd().length }
    }),
  )
  // Shops serve only to take words away from rules, so without a match there is no need to look
  // for names.
  if (found.length === 0) return []
  // A name that holds a word for a kind of row must not compete. "Late Fee" has eight characters
  // and would win over the three of "fee", and a question about that fee would then find no rule.
  // Other names stay in and can claim their words. The test runs on one shared pattern for name
  // after name, so that pattern must not be global: `test` would then go on from where the last
  // hit ended.
  const shops = namesInQuestion(text.toLowerCase(), text, plan).filter(({ name }) => !wordOfRows.test(name))
  // Rules and shops have to go through this together, as a shop can only push out a rule that it
  // overlaps. Where a shop's name contains "double", the whole name is the longer span and takes
  // the word from the rule on duplicates. The shop itself has no `rule` and is dropped by the
  // filter after it has done this, so nothing is left for those words. Both kinds of spans must
  // count their places in the same text for the overlap to mean anything.
  const free = longestApart<Span & { rule?: CountingRule }>([...found, ...shops])
    .filter((span): span is NamedRule => span.rule !== undefined)
    .toSorted((one, other) => one.at - other.at)
  // Keeps the first mention of each rule. In "do fees count, and is a wire fee spending" both
  // "fees" and "wire fee" belong to the fee rule; the second one finds index 0 where its own is 1,
  // and goes. Rules are compared as objects, so the entries of `countingRules` must be passed
  // along as they are and not copied. This has to come after the sort, or the mention that is kept
  // might not be the first in the text.
  return free.filter(({ rule }, at) => free.findIndex((other) => other.rule === rule) === at)
}

// The bank's own rows are called "Late Fee" and "Interest Charge".
const wordOfRows = words(
  'fees?|interest|refunds?|deposits?|withdrawals?|payments?|transfers?|dividends?|salary|wages|credit card|other',
)
