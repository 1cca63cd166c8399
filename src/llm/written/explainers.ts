/*
 * Answers questions about how the application arrives at its figures and rules, from a list of
 * question patterns with prepared texts. A question goes through the list in order, so the broad
 * pattern for "why is this filed there" stands near the end, behind the narrower ones. A text may
 * differ between local and connected use, and some entries carry a function that adds a sentence
 * with the user's own figures. Those functions return an empty string when the figures would say
 * nothing useful, and otherwise begin with a space, so that the result can follow the text
 * directly.
 */
import { plainDayLabel } from '../../budget/money/day-labels.ts'
import { roundToUnit } from '../../budget/money/money-format.ts'
import { formatReceiptMoney } from '../../budget/query/claims.ts'
import type { ChatFacts } from '../../payloads/chat-facts.ts'
import { monthNamePattern } from '../reader/month-words.ts'
import { words } from '../reader/wording.ts'
import { findAnswer, gap, type Mode, type ToldAnswer, type WrittenAnswer } from './written-answer.ts'

/**
 * How the application's own figures and rules come about; null for a question about anything else. `facts` are those of
 * the month that the question is about, `firstDay` is that of the ledger.
 */
export function explainerAnswer(
  question: string,
  facts: ChatFacts | null,
  mode: Mode,
  firstDay: string | null = null,
): ToldAnswer | null {
  // Without facts the whole pair becomes null, and the first day goes with it. This is what lets
  // `besideSpending` take its facts apart with no null check, while `monthForScale` accepts null
  // because it is exported and can be called on its own.
  return findAnswer(explainers, question, mode, facts && { facts, firstDay })
}

/** What the screens call things, often in quotes. */
const ownWord = '\\W?(merchants?|categor(y|ies))\\W?'
const atEnd = '(?=\\s*[?.!]*$)'
/**
 * This and the pieces below are strings that get pasted into longer patterns, so each keeps its
 * own parentheses. Without them the "|" would split the whole pattern, and a bare "why" would be
 * enough to match an entry that also asks for a balance or a missing row.
 */
const why = '(why|how come)'
/**
 * Stands on either side of `moneyOut` in the entry that compares the two, because people ask in
 * both orders: "money out vs spending" and "spending vs money out". A form added here therefore
 * widens each of those patterns at once.
 */
const spending = '(spending|spend|spent)'
/**
 * The word "out" alone is far too common to count, so it needs a noun behind it, such as column,
 * figure or total. One character that is no space may stand on each side of it, which lets quotes
 * through: the "out" column. "Money out" and "outflow" are clear enough without a noun.
 */
const moneyOut =
  '(money out|outflows?|outgoings|(the|my)? \\S?out\\S? (column|figure|number|amount|total|line))'
/**
 * Holds both directions, since the same gap can be asked about from either end: why money out is
 * higher than spending, or why spending is lower than money out. These words count only with
 * "than", "from", "to" or "as" and the other quantity behind them. "Why is my money out higher
 * this month?" compares months and does not fit; only "different" and "not the same" may end the
 * question.
 */
const unlike = '(more|higher|bigger|larger|greater|less|lower|smaller|different)'
/**
 * Participles only, for questions such as "How is the forecast calculated?". The entries for
 * forecast, runway and habit score use it. Questions with the verb in its base form, such as "How
 * do you calculate the runway?", need a pattern of their own beside it, as the forecast and runway
 * entries have.
 */
const workedOut = '(worked out|calculated|computed|made|determined|estimated|measured)'

// "Why is my rent higher in May?" has the shape of "why is Netflix in Entertainment?".
const compared =
  '(spen\\w*|costs?|higher|lower|more|less|up|down|so|too|much|many|high|low|over|account|balance|money|i|we)'
/**
 * Serves in a negative lookahead behind "in" or "under", where the name of a category is expected.
 * A month, a year, "this", "last" or "next" in that place asks about a time, and "debt" or "red"
 * about a state, so the answer on how rows are filed would miss the point. "Entertainment" is none
 * of these and goes through.
 */
const time = `(${monthNamePattern}|this|last|next|debt|red|\\d+)`

/** The first that matches explains. */
export const explainers: readonly WrittenAnswer[] = [
  {
    re: words(
      'key ?chain|key ?ring|kwallet|safe storage|confidential information',
      `why (did|does|do|is) (it|orvel|the app|this app|you) ${gap} (ask|asks|asking|want|wants) ${gap} (password|permission)`,
    ),
    text: {
      local:
        'That question comes from your desktop, not from Orvel. Orvel leaves the keyring alone unless a bank has been connected here: the one secret that it ever keeps is the token for that, and it reads nothing else there.',
      connected:
        "That question comes from your desktop, not from Orvel. Bank sync keeps one secret on this machine, the token with which it asks for your new transactions, and the key to it lies in your desktop's keyring. Reading that key is what makes the desktop ask. The entry holds no transactions, no questions and no password of yours, and Orvel reads no other.",
    },
  },
  {
    re: words(
      `${why} ${gap} ${moneyOut} ${gap} (${unlike}|not the same) (than|from|to|as) (my|the|what i|what we)? (total|actual)? ${spending}`,
      `${why} ${gap} ${moneyOut} ${gap} (different|not the same)${atEnd}`,
      `${why} ${gap} ${spending} ${gap} (${unlike}|not the same) (than|from|to|as) (my|the)? ${moneyOut}`,
      `${moneyOut} (vs|versus|against|compared (to|with)|and) (my|the)? ${spending}`,
      `${spending} (vs|versus|against|compared (to|with)|and) (my|the)? ${moneyOut}`,
      `differences? between ${gap} (${moneyOut} ${gap} ${spending}|${spending} ${gap} ${moneyOut})`,
    ),
    text: 'Spending is what you used up; money out is everything that left you for good. What lies between them is loan payments: that money is gone, yet it went towards something you own. Money moved between your own accounts is neither, and nor is what you pay to a card: its purchases counted on the day you made them.',
    figures: besideSpending,
  },
  {
    re: words(
      `(${why}|is|are|does|do) ${gap} card payments? ${gap} (not|isn't|isnt|aren't|arent|excluded|counts?|counted|left out|missing|spending)`,
    ),
    text: 'What you buy with a card counts as spending on the day you buy it. To count the payment as well would charge you twice for the same thing, so it is neither spending nor money out. If a card is not in Orvel, what you bought with it is missing from your spending: import its file too.',
  },
  {
    re: words(
      `what (is|are|does|do|means?) (an?|the)? ${ownWord}( (mean|stand for))?${atEnd}`,
      `what (does|do)? (the)? (word)? ${ownWord} means?`,
      `what (is|does|means?) (the)? \\W?other\\W? (mean|category|in (the|my) categories|as a category)`,
    ),
    text: 'A merchant is whoever you paid or who paid you: a shop, a landlord, an employer. A category says what the money was for, such as Groceries. Under Other stands what fits no other category, and what Orvel could not place yet.',
  },
  {
    re: words(
      `${why} ${gap} uncategori[sz]ed`,
      `what (does|do|is|are|happens (to|with)) (an?|the|being)? uncategori[sz]ed (transactions?|rows?|charges?|mean|things?)* ${atEnd}`,
      `needs review ${gap} (matter|why|important|mean)|(${why}|what) ${gap} needs? review`,
    ),
    text: 'A row that Orvel could not place is counted under Other until you file it. Your totals are right all the same, but the category that it belongs to looks smaller than it is. These rows wait on the Transactions screen, under "Needs review".',
  },
  {
    re: words(
      'how do (the|my|these)? rules work',
      `(what's|what is|what are) (an?|the)? rules? (${gap} )?(here|in orvel|in (this|the) app)`,
      `rules? ${gap} work`,
    ),
    text: 'A rule knows a merchant by its name, and files every new transaction from it under a category, shows it by another name, or both; renaming comes first. Before you save one, you see how many past transactions match, and any other rule that disagrees. Orvel also learns rules when you file rows with "Move to…", and changes a learned one only when two of your last three choices agree. You find them all on the Categories screen, under "Rules".',
  },
  {
    re: words(
      `(differences? between|what .{0,4}s the difference) ${gap} (groups?|parents?) ${gap} (subcategor\\w*|categor\\w*|leaf|child)`,
      `differences? between ${gap} (subcategor\\w*|categor\\w*|leaf|child) ${gap} (groups?|parents?)`,
      '(groups?|parents?) (vs|versus|and|or) (an?)? subcategor\\w*',
    ),
    text: 'A subcategory is where a transaction sits, and a group is the total of its subcategories: Groceries and Coffee Shops are subcategories, and Food & Dining adds them up. No transaction sits on a group itself, so no money is counted twice.',
  },
  {
    re: words(
      'what (counts as|is|makes) (an?)? recurring (bills?|charges?|payments?)',
      `how (do|does|did|can) (you|orvel|it|this app|the app) (find|detect|know|recogni[sz]e|spot|tell|work out|decide) ${gap} (bills?|recurring|subscriptions?)`,
      'what makes .{0,20} recurring',
    ),
    text: 'Three things: at least three charges, or two for what comes once a year; a regular gap between them, from weekly to yearly; and an amount that hardly moves, or changed in one step. Bills such as electricity or the phone may vary. Groceries, restaurants, fuel and taxis never count, so your coffee every Monday is no subscription.',
  },
  {
    re: words(
      `how (is|are|was|were|do you|does (orvel|it)) ${gap} (forecasts?|projections?|estimates?) ${gap} ${workedOut}`,
      'how (does|do) (the|your|my|this) (forecasts?|projections?) work',
      `how (do|does|did) (you|orvel|it) (make|calculate|work out|come up with|estimate) ${gap} (forecasts?|projections?)`,
      'where (does|do) (the|your|this) (forecasts?|projections?) come from',
      'what (is|are) (the|your|this) (forecasts?|projections?) based on',
    ),
    text: 'The forecast is your bills plus everything else. The bills are the charges that repeat in your own history, each with its next date. Everything else is what a typical month takes without them, the middle one of the last three, so that one unusual month does not move it for good. Until you have three whole months it is a first estimate.',
  },
  {
    re: words(
      `${why} ${gap} balances? ${gap} (wrong|(?<!\\b(pay|paid|paying) )off|different|incorrect|not right|(doesn|don).?t match|(does|do) not match|out of date|outdated|old)`,
      "balances? (doesn't|doesnt|does not|don't|dont|do not) match",
      'balances? (is|are|looks?|seems?) (wrong|off|incorrect|out of date|outdated)',
    ),
    text: {
      local: `Orvel does not work out a balance from your transactions. It shows what was last entered on the Habits screen, under "Accounts and balances", because a bank's file carries no balance: bring it up to date there. Spending and money out come from the transactions, so they are right whatever the balance says.`,
      connected: `Orvel does not work out a balance from your transactions. A connected bank sends its own along with them, so that one is as old as the last update; any other is what you entered on the Habits screen, under "Accounts and balances". Spending and money out come from the transactions, so they are right whatever the balance says.`,
    },
  },
  {
    re: words(`(how|where) (is|do you|does (it|orvel)) ${gap} savings? rate`),
    text: 'Your savings rate is on the Analysis screen, under "Cash flow". Only months that are over count: early in a month the pay may be in and the bills still to come, which always looks like a triumph. Money that does not come every month, such as a tax refund or a bonus, is left out of it.',
  },
  {
    re: words(
      "(what is|what's|whats|what does|explain) (an?|the)? (cash)? runway( mean)?",
      `how (is|do you|does orvel|are) ${gap} runway ${gap} ${workedOut}`,
      'how (do|does|did) (you|orvel|it) (work out|calculate|compute|get) (the|my)? (cash)? runway',
    ),
    text: 'Runway is how long you could carry on if nothing came in: the money in your checking and savings accounts, divided by what goes out in an average month. Three months is the usual floor, and six reads as comfortable. It needs your balances: they are on the Habits screen, under "Accounts and balances".',
  },
  {
    re: words(
      `(how|why) (is|does) (this|the|my|your) (\\S+ )?score ${gap} (different|differ|compare) ${gap} credit`,
      '(is|are) (this|the|it|that) (orvel|habit)? (score)? (an?|my|the)? (real|actual|same as (an?|my))? credit score',
      "not a credit score|(what is|what's|whats|explain) (the|my|this) habits? score",
      `how (is|do you|does (orvel|it)) (${gap} )?(this|the|my|habits?) (habits? )?score ${workedOut}`,
      'differences? between (this|the|my|your) (\\S+ )?score and (an?|my) credit score',
    ),
    text: 'The "Habit score" is no credit score and cannot change one: no bureau is asked, and nothing is reported. It is worked out here from how you pay your bills, what you owe, the cash you hold, how your months end and how far back your records go. A credit file sees little of that, and no rent or electricity paid on time. Its weights follow those of the familiar credit score, so that the two can be compared, and that is all they share.',
  },
  {
    re: words(
      'what (does|do) (credit|card|credit card)? utili[sz]ation (actually|really)? (measure|mean)',
      "(what is|what's|whats) (an?|the)? (credit|card|credit card) utili[sz]ation",
    ),
    text: 'Card utilisation is how much of your cards\' limits you owe. Under 30% reads as healthy, and the best credit scores go with less than 10%. It resets with every statement, so nothing else in the "Habit score" moves as fast. A card without a limit is left out rather than guessed at: enter it on the Habits screen, under "Accounts and balances".',
  },
  {
    re: words(
      `should i split ${gap} (bills?|charges?|transactions?|purchases?)`,
      'when should i split',
      'is it worth (it to split|splitting)',
    ),
    text: 'Splitting is worth it when one charge covers two things that you follow separately; a shared bill is the usual case. The parts add up to the whole, so money moves between categories and what you spent stays the same. Whether that is worth the minute is up to you: nothing else changes either way.',
  },
  {
    re: words(
      'what would (an?|the|my) (sensible|good|reasonable|realistic|first) (first|monthly)? (plan|budget) look like',
      'how (should|do|can|would) (i|we) (set|start|build|make|create|begin) (up)? (an?|my|our|the)? (first|monthly|new)? (budget|plan)',
      'where (do|should|would) (i|we) (start|begin) (with)? (an?|my|the)? (budget|plan|budgeting)',
      'what should (my|our) (\\S+ )?(budget|target|plan) be',
    ),
    text: 'The most honest first plan is what you already spend. "Plan tools" on the Spending screen sets every target to your average of the last three months: a plan that you have lived with, and a start to argue with. Rules of thumb such as "50 / 30 / 20" are there too, and fill only the categories without a target. Orvel does not decide the numbers; they are yours.',
    figures: monthForScale,
  },
  {
    re: words(
      `can i see last year${atEnd}`,
      `how far back (can|do|does|will|would|is|are|did)? (i|we|you|it|orvel|this|my|the)* (\\S+ )?(go|see|look|reach|have|cover|history|data)${atEnd}`,
      'how much history',
      '(see|show) (me)? (older|earlier|previous) (months|years)',
      `what (dates|months|period) (do i have|does (this|it|my ledger|orvel) cover)${atEnd}`,
    ),
    text: 'Orvel goes back as far as what was imported, and no further. The month at the top of the Spending screen opens the list of all months, and the line at the foot of the window shows the first and the last day. For more, get a longer range from your bank and open it with "Import": rows that are there already are left alone.',
    // The facts are not needed here, only the first day. A ledger without one adds no sentence,
    // and the general text still stands by itself.
    figures: (_, firstDay) => (firstDay ? ` Your ledger begins on ${plainDayLabel(firstDay)}.` : ''),
  },
  {
    re: words(
      `(why|i|we|there's|there|it|orvel|shows|says) ${gap} only \\d[\\d,.]* (transactions?|rows?)`,
      '(fewer|less) (transactions?|rows?) than (i|we) (have)? imported',
      'where (did|are|is|have) (the|all)* (rest|other|others|missing) (of)? (the|my|our)? (transactions?|rows?)',
      `(where (did|have|has)|what happened to) (\\S+ ){0,3}(transactions?|rows?) (go|gone)?${atEnd}`,
      `${why} ${gap} (transactions?|rows?|purchases?|money) (missing|gone|not (there|here|shown|showing|in the list))`,
      `(transactions?|rows?) (is|are) (missing|gone)${atEnd}`,
      '(imported|uploaded) \\d[\\d,.]* (transactions?|rows?)? but',
      '\\d[\\d,.]* (of|out of) (the|my)? \\d[\\d,.]* (transactions?|rows?)',
    ),
    text: 'What you imported is still there. The Transactions screen lists one month until you choose "All months". Money moved between your own accounts is listed apart, under "Internal moves": it is no spending, so the totals leave it out, and the line at the foot of the window counts such rows. A row that was in the ledger before is not added again.',
  },
  {
    re: words(
      `why (is|are|was|were|did) (?!there |${gap} ${compared} )[^?]{2,40}? (in|under|filed under|categori[sz]ed as|put in|listed as)\\s+(?!(the)? ${time} )(the)? [\\p{L}\\d&/_\\s-]{3,30}(,? (and)? not (in|under)? [\\p{L}\\d&/_\\s-]{3,30})?${atEnd}`,
    ),
    text: 'The first that knows a transaction decides: one of your rules, then the category in the bank\'s file, then how you filed that merchant before, and last the words in its name. "Edit" on the Transactions screen, the three dots at the end of the row, tells you if it was a rule. What you change there is for that row; one tick makes it a rule for the merchant.',
  },
  {
    re: words(
      `(what is|what's|whats) (an?|the|orvel)? rollover${atEnd}`,
      `how (does|do) (the|a)? rollovers? work`,
      `carry (it|money|unspent money|what's left)? (over|forward) ${gap} (budgets?|plans?|targets?)`,
      `(budgets?|plans?|targets?) ${gap} (carry|roll) (over|forward)`,
    ),
    text: 'With rollover, what you leave of a target is added to it in the next month. Only what is left goes on: going over does not follow you as a debt. Press the target on the Spending screen and tick "Carry unspent money between months." A new month also takes over last month\'s plan, and says so once.',
  },
]

/** How far a month's money out lies beyond its spending. */
function besideSpending({ monthLabel, spent, outflow, refundCredit, inProgress }: ChatFacts): string {
  // With nothing gone out there are no two sums to compare. This ends the refund sentence too: a
  // month with an outflow of 0 and a refund credit of 30 adds nothing at all.
  if (outflow <= 0) return ''
  // The leading space joins the sentence to the text before it. "So far" marks a month that is
  // still running, whose sums can yet change. Both worded cases below begin with this, so the
  // month is named in each.
  const when = ` In ${monthLabel}${inProgress ? ' so far' : ''}`
  // Subtracting sums of decimals can leave a trace, as 0.1 + 0.2 − 0.3 gives about 5.6e-17 and not
  // 0. Rounding has to come before the comparisons below, or such a trace would be told as a loan
  // payment. A result of negative zero does no harm, as `===` takes it for 0.
  const difference = roundToUnit(outflow - spent)
  // Three cases. An outflow of 3,000 with 2,600 spent gives 400, told as the part that was
  // payments. Equal sums say outright that there were no loan payments. If spending is the larger,
  // nothing is said, because "of it was spending" would not hold: the spending could not be a part
  // of what left.
  const figures =
    difference > 0
      ? `${when}, ${formatReceiptMoney(outflow, 'outflow')} left your accounts and ${formatReceiptMoney(spent, 'spend')} of it was spending: a difference of ${formatReceiptMoney(difference, 'payments')}.`
      : difference === 0
        ? `${when} the two are the same, ${formatReceiptMoney(outflow, 'outflow')}: there were no loan payments.`
        : ''
  // Decided apart from the difference, so it can follow either of the worded cases. A month
  // without a refund credit gets no mention of refunds, not a sentence with a zero in it.
  const refunds =
    refundCredit > 0
      ? ` Another ${formatReceiptMoney(refundCredit, 'refundCredit')} came back in refunds beyond the purchases they were for: a refund credit, which is added to the net and never makes spending negative.`
      : ''
  // Either part may be empty, and so may both. The refund sentence has to come second: its
  // "Another" carries on from the sums told before it.
  return figures + refunds
}

/** What a month came to, beside what is still to be decided. One that has only begun is no measure. */
export function monthForScale(facts: ChatFacts | null): string {
  // For a running month the one before it is taken: asked in the middle of May, the answer speaks
  // of April. A finished month stands for itself. Null facts pass through the optional access and
  // come out as null, to be caught on the next line together with a running month that has no
  // predecessor.
  const month = facts?.inProgress ? facts.previous : facts
  // A month without spending gives no scale for a plan, so the general text stays alone. The test
  // has to come before the lines below, which read from the month without further checks.
  if (!month || month.spent <= 0) return ''
  // A separate clause, so that a month with spending but no income still gives a whole sentence.
  // With an income of 0 it is left out, and the sentence ends after the spending.
  const income = month.income > 0 ? ` against ${formatReceiptMoney(month.income, 'income')} coming in` : ''
  // The label is that of the month chosen above, not that of the month asked about, so the reader
  // can tell which one the sums belong to. For April with 3,100 spent and 4,500 earned, the
  // sentence names April and sets the first sum against the second.
  return ` For scale, ${month.monthLabel} was ${formatReceiptMoney(month.spent, 'spend')} of spending${income}.`
}
