/*
 * Questions about where a figure or a drawing stands are matched here to a fixed text that names
 * the screen and, in many cases, a question that fetches the figure directly. `helpEntries`
 * decides which entry is tried first, and several tests overlap, so moving one there can change
 * which text is given. Many entries carry `isFigure`, which withholds the directions from someone
 * who wants the number itself. Two answers differ by `Mode`, because a connected bank supplies by
 * itself what is otherwise entered or imported by hand. The shared strings are read while the
 * entries are being built, so they have to be declared above them.
 */
import { words } from '../../reader/wording.ts'
import type { HelpEntry } from '../help-entries.ts'

// Where figures stand, and what to ask for them.

export const overPlan: HelpEntry = {
  isFigure: true,
  examples: [
    'How do I know that I have gone past my limits?',
    'Where can I see whether I am sticking to my limits?',
  ],
  test: words(
    "(past|over|beyond|above) (my|the)? (plan|budget|targets?)|if (i'm|i am|we're|we are) over|what does \\S?left\\S? mean",
  ),
  answer:
    'Spending tells it: the line at the top says what is left of the plan for the month, or by how much you are over it. Under "Budget", what is "Left" of a category turns red once it is over its target. Or ask "Am I over my plan?"',
}

export const byAccount: HelpEntry = {
  isFigure: true,
  examples: [
    'How do I see only what I paid with one card?',
    'Where do I see each of my cards by itself?',
    'Where do I see what went over each of my cards?',
  ],
  test: words(
    '(totals?|groups?|split|break down|breakdown) .* by account',
    '(for|per|by) each account|per account',
    '(search|filter|sort|look up) (through|for|in|by)? (an?|the|my|all|old)* (transaction|row|purchase|charge|amount|date|name|merchant)s?',
    '(how|where) (do|can|could) (i|we) find (an?|the|my|one|old)* (transaction|row|purchase|charge)s?',
  ),
  answer:
    'On Transactions, "Search transactions" finds rows by name, amount, category, account or note, and "All accounts" narrows the list to one account, with its total above it. Or ask "How much did I spend by account last month?"',
}

/**
 * With 6,000 in cash and months that cost 2,000, the runway is three dots. The last wording is
 * about the dots on Habits: "What do the dots on Habits mean?" also fits `topOfSpending`, which
 * explains other dots, so this entry has to be tried before it.
 */
export const runway: HelpEntry = {
  isFigure: true,
  examples: [
    'How many months could I get by without pay?',
    'What if I stop working?',
    'How far would my savings get me?',
    'How do I see how long my money will be enough?',
  ],
  test: words(
    'months? (my|the) (money|cash|savings) (would|will|could) last|runway',
    'how long (i|we)? (could|would|can) (i|we)? (last|go|manage)|without (an)? income',
    '(dots?|circles?) .* (habits?|score)|(habits?|score) .* (dots?|circles?)',
  ),
  answer:
    'On Habits, each dot under "Cash runway" is a month that your cash would cover, and the ring marks the cushion to aim for; under "Habit score" each dot is a point. The runway needs your balances, from "Accounts and balances" there. Or ask "How long would my savings last?"',
}

/**
 * Verbs for handing a figure over, put in front of the rest of a wording in `balances`. The outer
 * brackets hold the alternatives together; without them a lone "add" could match. "tell" needs
 * "it", "orvel" or "you" after it, so "tell me my balance" is not taken for entering one.
 */
const entering =
  '(enter|add|set|put in|update|change|edit|fix|correct|record|log|type in|input|fill in|save|tell (it|orvel|you))'

/**
 * The wordings join a balance with a verb of showing or entering, or ask how much an account
 * holds, so a bare "What is my balance?" does not match. The two answers share the rule on signs:
 * a loan of 5,000 is entered as 5000, not -5000. `netWorth` describes debts as subtracted, so both
 * texts depend on that rule.
 */
export const balances: HelpEntry = {
  isFigure: true,
  examples: [
    'Where can I see my debts?',
    'Where do I see what I still owe?',
    'Where do I type in how much money I have?',
    'How do I let you know what I owe on my card?',
    'How do I say how much is on my savings?',
  ],
  test: words(
    '(shows?|keeps?|puts?|stores?|holds?|lists?) .* (what i owe|(my|the)? balances)',
    `${entering} .* (balances?|what (my|each)? accounts? (holds?|have|has)|how much (is)? in (each|my) accounts?)`,
    'balances? .* (enter|edit|update|record)',
    'how much (each|my|every|an) accounts? (holds?|has|have|is at|are at)',
  ),
  answer: {
    local:
      'On Habits, under "Accounts and balances", stands what is in each account and what you owe. Press "Set it" beside one, or "Edit" where it has a balance already. For a card or a loan, enter what you owe, as a positive number.',
    connected:
      'On Habits, under "Accounts and balances", stands what is in each account and what you owe. A connected bank keeps its own up to date. Beside the others, press "Set it", or "Edit" where there is a balance already; for a card or a loan, enter what you owe, as a positive number.',
  },
}

export const netWorth: HelpEntry = {
  isFigure: true,
  examples: ['Where do I see how rich I am?', 'How rich am I, and where does it say that?'],
  test: words('net worth'),
  answer:
    'Ask "What is my net worth?" It is what is in your accounts less what you owe, so it needs the balances on Habits, under "Accounts and balances".',
}

/**
 * This has to be tried before `charts`, whose test takes the bare word "chart": "What does the
 * line across the chart mean?" fits both, and only this text explains the line. There is no
 * `isFigure`, as the entry explains a drawing and not an amount.
 */
export const topOfSpending: HelpEntry = {
  examples: ['What does the picture at the top show?', 'What does the picture on the first page show?'],
  test: words(
    'bar at the top|progress bar|the bar .* (spending|plan|top)',
    '(the|those|these) (\\S+)? (dots|circles|colou?rs)|(dotted line|line across)',
    '(dot|circle)s? .* (chart|spending)',
  ),
  answer:
    'At the top of Spending, the dots show how the month adds up, day by day, in the colours of its categories. The hollow ones are last month, and the line across is your plan.',
}

export const otherMonth: HelpEntry = {
  isFigure: true,
  examples: ['How do I go back to March?', 'Can I look at January again?', 'How do I get to February?'],
  test: words(
    '(last|previous|another|a different|past|next|an? earlier|an? older) month',
    'change (the)? month|other months?',
  ),
  answer:
    'At the top of Spending, Transactions and Analysis, the arrows beside the month lead to the one before and the one after, and a press on the month lists them all. Or name it when you ask: "How much did I spend last month?"',
}

/**
 * Single words such as "chart" or "trend" are enough to match, which makes this one of the broad
 * entries. As it comes before `byCategory`, "Where is a chart of spending by category?" gets the
 * charts and not the budget list. Spellings with "s" and "z" are both taken, as in "visualise" and
 * "visualize".
 */
export const charts: HelpEntry = {
  isFigure: true,
  examples: [
    'Where can I see it drawn?',
    'Where do I see what the next months will be like?',
    'Where do I see if I spend more than I earn?',
    'How do I put May next to April?',
    'Can it guess how much this month is going to cost?',
    'Can it predict what I will spend?',
    'How much will I have spent when the month is done, can it say?',
    'How do I know if I live beyond my means?',
    'How do I find out if more comes in than goes out?',
    'Where do I find my earnings next to my costs?',
  ],
  test: words(
    'charts?|graphs?|trends?|pictures?|diagram|plot|visual(ly)?|visuali[sz]\\p{L}*',
    'over time|history of|where my money (went|goes)',
    'forecast|projection|how (the|this) month (is going to|will) end|on pace|flexible',
    'money in (against|versus|vs|next to|and) money out|cash ?flow',
    // "Could I live on it for two months?" compares nothing.
    '(compare|comparing|comparison) .* months?|(see|show|put|look at|between) (the)? two months',
  ),
  answer:
    'Analysis has the charts: "History" shows your spending by month, "Money flow" where it went, "Cash flow" money in against money out, and "Forecast" how this month and the next three are likely to end. Or ask "How does this month compare with last month?" and "Where is this month headed?"',
}

export const subscriptions: HelpEntry = {
  isFigure: true,
  examples: [
    'Does it find memberships that I never use?',
    'Where do I see which streaming services I pay for?',
    'How do I know what I have signed up for?',
  ],
  test: words(
    'subscriptions?|recurring|repeating (charges|payments)|monthly charges',
    '(repeats?|comes? (up|out|round|in|back)?|things that come) (every|each) (month|week)',
  ),
  // No look-up helps with that.
  except: words('cancel|cancell?ing|unsubscribe'),
  answer:
    'Ask "What are my subscriptions?" Orvel finds them by itself, as charges that come again at a steady distance. When the next ones are due is on Analysis, under "Forecast".',
}

/**
 * Ends both answers of `keepingTrack`, so it has to read well after either opening; its "then"
 * refers to the import or the bank feed named just before.
 */
const whatScreensShow =
  'Spending then shows the month beside your plan, Transactions has every row, and Analysis shows how the months compare.'

export const keepingTrack: HelpEntry = {
  examples: ['What do I have to do here every month?', 'What should I do with this each week?'],
  test: words('keep track|track (my|our)? (spending|money|expenses|budget|finances)'),
  answer: {
    local: `Press "Import" at the top from time to time, and give it the newest file from your bank. ${whatScreensShow}`,
    connected: `Your bank's transactions come in by themselves; for other accounts, press "Import" at the top and give it the file of the bank. ${whatScreensShow}`,
  },
}

export const byCategory: HelpEntry = {
  isFigure: true,
  examples: [
    'How do I see what I spend on food and on other things?',
    'How do I see how much goes to food and how much to the car?',
  ],
  test: words('(by|per|each) category|spending (in|across) categories|category breakdown'),
  answer:
    'On Spending, "Budget" lists what each category has cost this month, and the arrow beside one opens what is in it. Or ask "What did I spend by category last month?"',
}

export const changeAccounts: HelpEntry = {
  test: words(
    '(rename|remove|delete|merge|combine|get rid of) (an?|the|my|two|one|this|old)* (\\S+ )?accounts?(?! balances?)',
  ),
  except: words('from (an?|the|my)? (\\S+ )?account|transactions?'),
  answer:
    'An account is called as the import named it, and keeps that name; two of them cannot be joined. On Habits, under "Accounts and balances", "Edit" and then "Remove" forgets the balance of one. Its transactions stay.',
}
