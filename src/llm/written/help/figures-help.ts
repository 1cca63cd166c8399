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

export const forecast: HelpEntry = {
  isFigure: true,
  examples: [
    'Can it guess how much this month is going to cost?',
    'Where do I see what the next months will be like?',
    'Does it tell me what the next months will cost?',
    'Can it predict what I will spend?',
    'How much will I have spent when the month is done, can it say?',
  ],
  test: words(
    'forecast|projection',
    'end of (the|this)? month .* (spend|end up|finish|land)',
    'how (the|this) month (is going to|will) end|on pace|flexible',
  ),
  answer:
    'On Analysis, "Forecast" shows how this month and the next three are likely to end: what is spent already, the bills still to come, and what you usually spend beside them. Or ask "Where is this month headed?"',
}

export const cashFlow: HelpEntry = {
  isFigure: true,
  examples: [
    'Where do I see if I spend more than I earn?',
    'How do I know if I live beyond my means?',
    'How do I find out if more comes in than goes out?',
    'Where do I find my earnings next to my costs?',
  ],
  test: words(
    'money in (against|versus|vs|next to|and) money out',
    'cash ?flow',
    'in (against|versus|vs) out',
  ),
  answer:
    'On Analysis, "Cash flow" shows money in against money out, month by month. Or ask "What was my cash flow last month?"',
}

export const comparingMonths: HelpEntry = {
  isFigure: true,
  examples: ['How do I put May next to April?', 'Where do I see what differs from the month before?'],
  test: words(
    '(compare|comparing|comparison) .* months?',
    '(one|an?) month (against|versus|vs|next to|with) another',
    // "Could I live on it for two months?" compares nothing.
    '(see|show|set|put|look at|between) (the)? two months',
  ),
  answer:
    'On Analysis, "History" shows the months side by side. Or ask "How does this month compare with last month?"',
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
  ),
  answer:
    'On Transactions, "All accounts" narrows the list to one of them, with its total above it. Or ask "How much did I spend by account last month?"',
}

const ownBalances =
  'On Habits, under "Accounts and balances", stands what is in each account and what you owe on each card and loan.'

export const balances: HelpEntry = {
  isFigure: true,
  examples: [
    'Where can I see my debts?',
    'Where do I see what I still owe?',
    'Where does it say how deep I am in debt?',
    'Where can I look up how much I owe?',
  ],
  test: words('(shows?|keeps?|puts?|stores?|holds?|lists?) .* (what i owe|(my|the)? balances)'),
  answer: {
    local: `${ownBalances} These figures are yours to enter, since the files of most banks do not carry them. Or ask "What are my account balances?"`,
    connected: `${ownBalances} A connected bank keeps its own up to date, and the others are yours to enter. Or ask "What are my account balances?"`,
  },
}

export const runway: HelpEntry = {
  isFigure: true,
  examples: [
    'How many months could I get by without pay?',
    'What if I stop working?',
    'How far would my savings get me?',
    'How do I see how long my money will be enough?',
    'What if my pay stopped tomorrow?',
    'How many months can I survive on my savings?',
  ],
  test: words(
    'months? (my|the) (money|cash|savings) (would|will|could) last|runway',
    'how long (i|we)? (could|would|can) (i|we)? (last|go|manage)|without (an)? income',
  ),
  answer:
    'On Habits, "Cash runway" shows how many months your cash would cover what usually goes out. It needs your balances, which are further down, under "Accounts and balances". Or ask "How long would my savings last?"',
}

const entering =
  '(enter|add|set|put in|update|change|edit|fix|correct|record|log|type in|input|fill in|save|tell (it|orvel|you))'

export const enterBalances: HelpEntry = {
  isFigure: true,
  examples: [
    'Where do I type in how much money I have?',
    'How do I let you know what I owe on my card?',
    'Where do I write down how much is in the bank?',
    'Where do I type in what I owe on my card?',
    'How do I say how much is on my savings?',
  ],
  test: words(
    `${entering} .* balances?`,
    `${entering} .* (what (my|each)? accounts? (holds?|have|has|is at|are at)|how much (is)? in (each|my) accounts?)`,
    'balances? .* (enter|edit|update|record)|accounts? holds? right now',
    'how much (each|my|every|an) accounts? (holds?|has|have|is at|are at)',
    'what (my|the)? bank says (i|we) have|what i have in the bank',
  ),
  answer: {
    local:
      'On Habits, under "Accounts and balances", press "Set it" beside an account, or "Edit" where it has a balance already. Enter what is in it today; for a card or a loan, what you owe, as a positive number.',
    connected:
      'On Habits, under "Accounts and balances", press "Set it" beside an account, or "Edit" where it has a balance already. For a card or a loan, enter what you owe, as a positive number. The accounts of a connected bank are kept up to date by themselves.',
  },
}

export const netWorth: HelpEntry = {
  isFigure: true,
  examples: ['Where do I see how rich I am?', 'How rich am I, and where does it say that?'],
  test: words('net worth'),
  answer:
    'Ask "What is my net worth?" It is what is in your accounts less what you owe, so it needs the balances on Habits, under "Accounts and balances".',
}

export const habitDots: HelpEntry = {
  test: words(
    '(dots?|circles?) .* (runway|habits?|score|measures?|goals?)',
    '(runway|habits?|score) .* (dots?|circles?)',
    '(grey|gray|dark|little|small)? ring',
  ),
  answer:
    'On Habits, each dot under "Cash runway" is a month that your cash would cover, and the ring marks the cushion to aim for. Under "Habit score" each dot is one of the 100 points.',
}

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

export const charts: HelpEntry = {
  isFigure: true,
  examples: ['Where can I see it drawn?', 'Can you draw that?'],
  test: words(
    'charts?|graphs?|trends?|pictures?|diagram|plot|visual(ly)?|visuali[sz]\\p{L}*',
    'over time|history of|where my money (went|goes)',
  ),
  answer:
    'Analysis has the charts: "History" shows your spending by month, "Money flow" where it went, "Cash flow" money in against money out, and "Forecast" the months to come. There is none of your net worth, since only today\'s balances are known.',
}

export const subscriptions: HelpEntry = {
  isFigure: true,
  examples: [
    'Does it find memberships that I never use?',
    'Where do I see which streaming services I pay for?',
    'Does it find memberships that I signed up for?',
    'Where do I see which memberships I pay for?',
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
