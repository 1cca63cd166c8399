/*
 * Gives fixed answers to questions on planning a month, capping a category, saving for a goal and
 * carrying unspent money over. The entries are plain data: patterns joined by `words`, sample
 * questions for some, and one answer each, with nothing worked out from the ledger. The names
 * quoted in the answers are those of buttons and fields, so a renamed one has to be changed here
 * too.
 */
import { words } from '../../reader/wording.ts'
import type { HelpEntry } from '../help-entries.ts'

// The plan of a month, and what is saved for.

export const planTools: HelpEntry = {
  isFigure: true,
  examples: [
    'Where do I say what my wages are?',
    'How do I start planning my money?',
    'Can it suggest what I should spend on each thing?',
  ],
  test: words(
    '(say|enter|set|tell|put in|record|type in) (what|how much) (i|we) (earn|make|get paid|bring in|take home)',
    '(enter|set|change|put|put in|record|type in) my (monthly)? (income|salary|pay|earnings)|what i earn',
    '(plan|budget) (for)? (an?|the|this)? (month)? from scratch|plan tools',
    '(build|make|create|set up) (an?|my)? (monthly)? (plan|budget)',
  ),
  answer:
    'On Spending, open "Plan tools" and enter your "Monthly income". "Use my three-month average" then gives every category the target that fits what you have spent, and the templates below it share out your income.',
}

export const limit: HelpEntry = {
  examples: [
    'Can I say that clothes may cost 100 and no more?',
    'How do I keep what I spend on coffee under control?',
    'Where do I say how much food may cost?',
    'How do I allow myself only 200 for eating out?',
    'Where do I put how much I want to spend on food?',
  ],
  test: words(
    '(cap|limit|ceiling|allowance|maximum|max) .* (spend|spending|on|for)',
    '(set|put|give) .* (cap|limit|ceiling)',
    '(set|change|edit|remove|delete) (an?|the|my)? (\\S+)? (targets?|budget|plan)',
  ),
  // The bank sets that of a card.
  except: words('cards?|cash|credit'),
  answer:
    'On Spending, press "Set target" beside a category, or the amount that stands there, and enter what it may cost this month. What is "Left" of it then shows beside it. For a single subcategory, select it on Categories and use "Monthly target".',
}

export const savingUp: HelpEntry = {
  test: words(
    '(set aside|put (\\S+)? (aside|away|by)) .* (trip|holiday|vacation|car|house|wedding|fund|goal|something|rainy day)',
    '(save|saving) (up)? (for|towards?)|money for (an?|the|my)? (trip|holiday|vacation|goal|car|house|wedding)',
    'savings? (goal|target)s?|(set|set up|add|make|create) (an?|my)? (new)? goal',
  ),
  answer:
    'On Habits, under "Savings goals", choose "New goal" and say what it is for, how much it takes and by when. Orvel then tells whether what you add each month gets you there in time.',
}

/**
 * The lookahead lets "carry unspent money" through and stops "carry a balance". As the answer
 * tells it, a target of 200 with 150 spent gives 250 next month, while 230 spent leaves the next
 * target at 200.
 */
export const rollover: HelpEntry = {
  isFigure: true,
  examples: [
    'If I use only half of my food money, is the rest there next time?',
    'Can I keep the money that I do not use for the month after?',
    'I spent less than planned, can I use the rest later?',
  ],
  test: words(
    'rolls? ?(over|into)|unspent|left ?over',
    // A balance is carried on a card.
    'carry (?!an? balance|the balance|debt)\\S+',
    "(what's|what is) left .* next month",
    "money (i|we) (do not|don't) spend|(did not|didn't) spend",
  ),
  answer:
    'On Spending, press the target of a category and tick "Carry unspent money between months." What is left of it then goes on top of next month\'s target; going over does not follow you.',
}
