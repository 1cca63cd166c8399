/*
 * Each constant here is plain data: patterns and sample questions that recognise a question about
 * how rows are counted, and a fixed text that answers it. They work only through `helpEntries`,
 * which tries the tests in its own order, so the order of declaration here decides nothing, and a
 * new entry has to be listed there. An entry with `isFigure` steps back when the question asks for
 * the amount itself. The texts are the same in both modes. Several repeat the same counting rules,
 * such as what a card payment or a refund does, so a change to one rule can touch more than one
 * text.
 */
import { words } from '../../reader/wording.ts'
import type { HelpEntry } from '../help-entries.ts'

// How rows are counted.

export const refunds: HelpEntry = {
  examples: [
    'I sent something back to the shop, where does that money go?',
    'I took the shoes back, is that in my total?',
    'If I return something does my total go down?',
    'Can what I spent on clothes fall below zero?',
  ],
  test: words(
    'refunds? .* (show up|appear|go|land|end up|sit|counted|count|handled|treated|net|nets|netted|against)',
    // "Where is my refund?" looks for the row.
    'where (does|do|is|are) (an?|the)? refunds?',
    'refund credits?|refund (bigger|larger|more) than',
  ),
  answer:
    'A refund is on Transactions like any other row, and it lowers what its category has cost in the month in which it arrives. What goes beyond that cost stands on Spending, under "Cash movement", as "Refund credits". If Orvel took one for income, give it the category of the purchase.',
}

/**
 * No wording in the test names a card bill, so "Why is my card bill not in my spending?" is
 * reached through the examples alone. "Does a card payment count as spending?" goes to `moneyOut`
 * by its wording, which is why both answers explain card payments and have to agree.
 */
export const internalMoves: HelpEntry = {
  examples: [
    'I moved money to my savings, is that spending?',
    'Does it count when I pay my own credit card?',
    'Why is my card bill not in my spending?',
    'Is money spent when it only goes from checking to savings?',
    'Why does it leave out what I sent to my other account?',
    'Why is what I sent to my other account not counted?',
    'How does it treat money that I send to myself?',
    'I sent money to my own account, what happens with it?',
    'Is my credit card bill counted?',
  ],
  test: words(
    'between my (own)? accounts|from one account to another',
    'internal (move|transfer)s?',
    '(transfers?|transferred) (between|to my own)',
  ),
  answer:
    'Moves between your own accounts are on Transactions, under "Internal moves". They count neither as spending nor as money out, and paying your own card is one of them: what the card bought is counted already.',
}

/**
 * With 500 of purchases by card, a refund of 50, 200 paid on a loan and 450 paid to the card,
 * spending is 500 - 50 = 450 and money out is 450 + 200 = 650. The 450 for the card adds to
 * neither.
 */
export const moneyOut: HelpEntry = {
  examples: [
    'Why is more leaving my account than I spent?',
    'Why is more going out than what I spent?',
    'Are my student loan instalments spending?',
    'Is what I pay on my loan part of what I spent?',
  ],
  test: words(
    '(loan|mortgage|card) payments? .* (money out|spending|count)',
    'money out .* (spending|against|versus|vs)|spending .* money out',
  ),
  answer:
    'Spending is what you bought, less refunds. Money out is that and what you pay on a loan: it leaves your account, but buys nothing new. Payments of your own card are in neither, since what the card bought is counted already.',
}

export const splitCounted: HelpEntry = {
  examples: [
    'Does it add up the parts and the whole?',
    'Is my total still right after I cut a purchase into parts?',
    'If I break a purchase into parts is it counted once?',
  ],
  test: words('split .* (twice|double|both parts|counted|count)|(twice|double) .* split'),
  answer:
    'A split transaction counts once: its parts add up to the whole, and only the parts count. What you spent stays the same, and some of it moves to another category.',
}

/**
 * "Can you tell me my income?" fits the first wording through "tell … income", yet it wants an
 * amount; `isFigure` keeps this explanation from answering it. This entry is tried before
 * `feesAndInterest`, so "How does it count interest as income?" ends here.
 */
export const income: HelpEntry = {
  isFigure: true,
  examples: [
    'How does it recognise my salary?',
    'What makes it think that I earned something?',
    'Why does it think this is my salary?',
  ],
  test: words(
    '(decides?|knows?|tells?|treats?|counts?|reads?) .* (income|money in|a deposit|a credit)',
    'what counts as (income|money in)|income or a refund',
  ),
  answer:
    'What comes in counts as money in, unless it comes from one of your own accounts or its category says that a shop paid it back. To change that, give the row another category on Transactions.',
}

/**
 * The direction of interest decides its side: a fee of 5 and 10 of interest paid add 15 to
 * spending, while 3 of interest received is money in. The first wording needs a verb such as
 * "treat" or "count" before the noun, so that merely naming fees is not enough.
 */
export const feesAndInterest: HelpEntry = {
  isFigure: true,
  examples: [
    'How does it find what my bank charges me?',
    "What does it do with the bank's own charges?",
    'How does it count what my bank charges for the account?',
  ],
  test: words(
    '(treats?|reads?|counts?|handles?|knows?|recogni[sz]es?) .* (interest|fees?)',
    '(do|does) (\\S+)? (interest|fees?) (count|go|land|show)',
    'what counts as (an? fee|interest)',
  ),
  answer:
    'Orvel knows fees and interest by the words on the statement line, or by their category. Fees and the interest you pay are spending; interest that you are paid is money in. Ask "How much did I pay in fees this year?"',
}

/**
 * With whole months of 900 and 1,100 and a running month at 200, the average month is 1,000,
 * because the 200 is left out. Four purchases that total 120 average 30. The test wants a word
 * like "computed" or "work out" besides "average", so "What is my average per month?" does not
 * match it.
 */
export const averages: HelpEntry = {
  isFigure: true,
  examples: ['How does it know what I normally spend?', 'How do you get to my usual amount?'],
  test: words(
    'average .* (per|an?) (transaction|charge|purchase|row|month) .* (works?|worked|divided?|computed?|calculated?)',
    '(work out|divide|compute|calculate) .* average',
  ),
  answer:
    'An average month is taken over the whole months in your ledger, so the one that still runs is left out. An average purchase is the total divided by the number of its rows. Ask, for example, "What do I spend a month on average?"',
}

/**
 * If today is the 10th, a row dated the 14th stays out of the totals until the 14th. The answer
 * keeps two things apart: rows that are already in the ledger with a later date, and bills that
 * are merely expected, which the forecast shows.
 */
export const scheduledRows: HelpEntry = {
  isFigure: true,
  examples: [
    'Why is something from next week in the list?',
    'What happens to a purchase with a date to come?',
    "Is tomorrow's rent in my total?",
    'What happens to what is dated next week?',
    'The rent for next week is already here, does it count?',
  ],
  test: words(
    '(dated|scheduled|due) (after|past|beyond) today',
    '(future|upcoming|scheduled) (charge|transaction|row|date)s?|charge for next week',
  ),
  answer:
    'A transaction that is dated after today counts on its day, not before. Until then Spending tells, at the top, how many there are and what they come to. Bills that are likely to come are on Analysis, under "Forecast".',
}

/**
 * With purchases of 80 and 120 and a refund of 200, the answer is 120. The test looks for how the
 * choice is made ("picks", "decides", "what counts as"), so "What was my largest purchase?" does
 * not match it.
 */
export const biggestCharge: HelpEntry = {
  isFigure: true,
  examples: [
    'How do I see the most expensive thing I bought?',
    'Where do I see what single thing cost me most?',
    'Where is my most expensive purchase?',
  ],
  test: words(
    '(picks?|chooses?|decides?|finds?) .* (biggest|largest|top|max)',
    'what counts as the (biggest|largest)',
  ),
  answer:
    'Ask "What was my largest purchase last month?" It is the single transaction with the largest amount, and refunds are left aside.',
}

/**
 * Two rows of 10.60 total 21.20. On a screen without cents the three figures need not add up,
 * although the stored amounts do, and that is the doubt this answer settles.
 */
export const rounding: HelpEntry = {
  examples: [
    'Are the numbers exact to the penny?',
    'Why are there no pennies behind the numbers?',
    'Are the numbers exact?',
  ],
  test: words(
    '(rounds?|rounded|rounding) .* ((amount|figure|number|total)s?|cents)|(amounts?|figures?) rounded',
  ),
  answer:
    'Amounts are kept exactly as your bank gives them, and a total is the exact sum of its rows. Only some screens leave the cents out where they show a figure.',
}

/**
 * The test needs a counting word before or after "pending"; what the mark means is left to
 * `rowMarks`. A question with both, such as "Does the pending mark mean it is not counted?", is
 * answered here, since this entry is tried first.
 */
export const pendingRows: HelpEntry = {
  examples: [
    'Does it count what the bank has not confirmed yet?',
    'Does it count things that have not cleared yet?',
  ],
  test: words('pending .* (counts?|counted|included?|totals?)|(count|include) .* pending'),
  answer:
    'Pending transactions count in every total, and are marked "pending". The mark goes when your bank books them; one that the bank drops no longer counts.',
}

export const chargedTwice: HelpEntry = {
  isFigure: true,
  examples: ['Why is the same purchase in the list two times?', 'A shop billed me two times, what do I do?'],
  test: words(
    'same (charge|transaction|purchase|row) twice',
    '(duplicated?|doubled?) (charge|transaction|row|entry|entrie)s?',
    '(twice|two times) .* (charge|transaction|row)|import(ed)? .* (twice|two times)',
  ),
  answer:
    'Ask "Was I charged twice?" to find such charges. If one is wrong, tick it on Transactions and choose "Hide": it then counts nowhere. A file that you import twice adds only what is new.',
}

/**
 * The `\S?` on each side of the word lets a quotation mark stand there, as in: What does "review"
 * mean? `needsReview` matches the bare word "review", so this entry has to be tried before it for
 * such a question to get the meaning of the mark.
 */
export const rowMarks: HelpEntry = {
  examples: [
    'What does the word in grey beside the name mean?',
    'What do the grey words next to a shop mean?',
    'What do the words after the shop names mean?',
  ],
  test: words(
    '(little|small|tiny) (tag|mark|pill|label|badge|flag|number|word)s?',
    'pending (pill|mark|tag|label)|what does (the word)? \\S?(pending|review|internal|split)\\S? mean',
  ),
  answer:
    'The marks beside a name on Transactions tell what is special about a row: "pending" is not booked by your bank yet, "review" waits for you to check its category, "internal" only moves money between your own accounts, and "split" has been divided into parts.',
}
