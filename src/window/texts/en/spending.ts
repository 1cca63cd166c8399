/**
 * Holds the English wording for a month's spending: notices, totals, the dot chart, the budget
 * table, cash movement, and the target and plan forms. Marks in braces are plain text until a
 * caller fills them, and a renamed mark must be renamed there and in the Japanese texts too. With
 * n = 1 pending.one reads "Includes 1 pending charge", with 3 pending.many reads "Includes 3
 * pending charges", while pendingStale.only needs no {n}. Target notes end in a space because hint
 * puts its own sentence straight after {note}; an empty note then leaves no stray gap. The keys
 * under plan.templates are identifiers, not wording.
 */
export const spending = {
  loadError: 'Could not load this month. {error}',
  working: 'Working it out…',
  carried: 'Carried forward from {month}: you spent {spent} against a {planned} plan.',
  scheduled: {
    one: '{n} transaction is dated after today, {amount}. Not counted until then.',
    many: '{n} transactions are dated after today, {amount}. Not counted until then.',
  },
  pending: {
    one: "Includes {n} pending charge, {amount}. Your bank's app may leave it out until it posts.",
    many: "Includes {n} pending charges, {amount}. Your bank's app may leave them out until they post.",
  },
  pendingStale: {
    one: '{n} of them has been pending for {days} days or more. Your bank may have cancelled it.',
    many: '{n} of them have been pending for {days} days or more. Your bank may have cancelled them.',
    // The month has one pending charge, and it is the stale one.
    only: 'It has been pending for {days} days. Your bank may have cancelled it.',
  },
  unpairedCards: {
    one: '{n} card payment, {amount}, has no matching card in Orvel. If that card is not imported, what it bought is not in spending.',
    many: '{n} card payments, {amount}, have no matching card in Orvel. If that card is not imported, what it bought is not in spending.',
  },
  hero: {
    spent: 'spent',
    planned: 'planned',
    plannedWithCarry: 'planned, {amount} of it carried in',
    setUpPlan: 'Set up a plan',
    overBudget: 'over budget',
    left: 'left',
    // The number of days stands beside the text, not in it.
    daysRemaining: { one: 'day remaining', many: 'days remaining' },
  },
  bar: {
    plan: '{amount} plan',
    mergedOver: '{spent} spent, {planned} planned',
  },
  dots: {
    head: '{month} · day {day} of {days}',
    toGo: { one: '{n} day to go', many: '{n} days to go' },
    lastDay: 'Last day',
    left: '{amount} left',
    over: '{amount} over plan',
    // The plan is for some categories only.
    ofPart: { left: '{amount} left of {planned} planned', over: '{amount} over the {planned} planned' },
    join: ' · ',
    spentSoFar: 'spent so far',
    spent: 'spent',
    ofPlanned: 'of {amount} planned',
    ofPlannedCarry: 'of {amount} planned, {carry} carried in',
    more: '{amount} more than by this day in {month}',
    less: '{amount} less than by this day in {month}',
    same: 'The same as by this day in {month}',
    moreWhole: '{amount} more than in all of {month}',
    lessWhole: '{amount} less than in all of {month}',
    sameWhole: 'The same as in all of {month}',
    passed: '{name} is {amount} over its target',
    passedMost: '{n} categories are over their target, most of all {name}, by {amount}',
    besidePlan: '{amount} was spent without a target',
    oneDot: 'One dot, {amount}',
    planLabel: 'Plan · {amount}',
    today: 'Today',
    lastKey: '{month} by the same day',
    tipSoFar: '{month} so far: {amount}',
    tipBy: '{month} by {date}: {amount}',
    tipLastBy: '{month} by {date}: {amount}',
    tipWhole: 'All of {month}: {amount}',
    aria: 'Running total of {month} spending by day, coloured by category. By day {day}: {amount}. {last} by the same day, as hollow dots: {lastAmount}. One dot for every {unit}.',
    ariaLastWhole:
      'Running total of {month} spending by day, coloured by category. By day {day}: {amount}. All of {last}, as hollow dots: {lastAmount}. One dot for every {unit}.',
    ariaAlone:
      'Running total of {month} spending by day, coloured by category. By day {day}: {amount}. One dot for every {unit}.',
    ariaPast:
      'Running total of {month} spending by day, coloured by category: {amount} in all. One dot for every {unit}.',
    ariaPlan: 'The plan is {amount}.',
  },
  budget: {
    title: 'Budget',
    planTools: 'Plan tools',
    // {action} is where the button stands that reads importAction.
    noSpending: 'No spending recorded for {month}. {action} to fill this in.',
    importAction: 'Import a bank export',
    colCategory: 'Category',
    colPlanned: 'Planned',
    colSpent: 'Spent',
    colLeft: 'Left',
    ofTargets: '{amount} with a target',
    overInside: '{name} {amount} over',
    moreOverInside: '{n} categories over',
    hideSubcategories: 'Hide subcategories',
    showSubcategories: 'Show subcategories',
    changeTarget: 'Change this target',
    setTarget: 'Set target',
    showTransactions: 'Show {name} transactions',
    manageCategories: 'Manage categories',
  },
  cash: {
    title: 'Cash movement',
    in: 'In',
    refundCredits: 'Refund credits',
    refundHint:
      'Refunds larger than the purchases they offset in their category. They count as money back, not as negative spending.',
    out: 'Out',
    outHint:
      'Money out is {amount} more than spending. Loan and card payments move money without being consumption, so they sit outside the spending total.',
    net: 'Net',
    internalExcluded: 'Internal moves excluded',
    ask: 'Ask about this month',
  },
  recent: {
    title: 'Recent transactions',
    viewAll: 'View all',
    none: 'No transactions in {month}.',
    colMerchant: 'Merchant',
    colCategory: 'Category',
    colDate: 'Date',
    colAmount: 'Amount',
    uncategorised: 'Uncategorised',
  },
  target: {
    title: 'Target for {name}',
    howMuch: 'How much for {month}?',
    // {note} is one of the three notes below or empty. In English each note brings its own space at the end.
    hint: '{note}Set it to zero to remove the target.',
    noteWithCarry: '{amount} carried in from last month is added on top, for {total} in all. ',
    noteWithoutCarry:
      "Without the carry, last month's {amount} surplus is left out; the target is {target}. ",
    noteSubTargets:
      'Its subcategories have targets totalling {amount}. A target here is used instead of that total. ',
    carryLabel: 'Carry unspent money between months.',
    carryHelp:
      "Last month's surplus is added to this target, and this month's surplus goes on to the next. Going over does not follow you.",
    cancel: 'Cancel',
    saving: 'Saving…',
    save: 'Save target',
  },
  plan: {
    title: 'Plan for {month}',
    lede: 'A plan is optional. Everything else on this screen works without one. A target only turns "what did I spend" into "am I where I meant to be".',
    incomeLabel: 'Monthly income',
    incomeHint: 'Used for the savings rate and for the templates below.',
    incomeInvalid: 'Planned income must be zero or more.',
    incomeSaved: 'Income for {month} saved.',
    saveIncome: 'Save income',
    historyHead: 'Start from your own history',
    historyLede:
      'The most honest first plan is what you actually spent. This sets every category target to its average over the last three months, or over as much of them as your ledger covers.',
    historyButton: 'Use my three-month average',
    historyDone: {
      one: 'Set {n} target from your own history.',
      many: 'Set {n} targets from your own history.',
    },
    templatesHead: 'Or start from a rule of thumb',
    templatesLede:
      'These fill only the categories that have no target yet, so anything you set by hand is left alone.',
    apply: 'Apply',
    applied: {
      one: '{name}: wrote {n} target, left {skipped} of yours alone.',
      many: '{name}: wrote {n} targets, left {skipped} of yours alone.',
    },
    needIncome: 'Enter your monthly income first. A template splits income, so it needs a number to split.',
    templates: {
      '50_30_20': {
        name: '50 / 30 / 20',
        body: 'Half to needs, three tenths to wants, a fifth to saving and debt.',
      },
      pay_yourself_first: {
        name: 'Pay yourself first',
        body: 'Saving and investing come off the top, the rest splits evenly.',
      },
      envelope: { name: 'Envelope', body: 'Fixed amounts per category, nothing carried between months.' },
      zero_based: { name: 'Zero based', body: 'All income gets a job, and surpluses carry forward.' },
    },
  },
}
