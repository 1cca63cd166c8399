import { monthNamePattern } from '../reader/month-words.ts'
import { words, wordsSource } from '../reader/wording.ts'
import { helpInAnyForm } from './app-help.ts'
import { payoffQuestion } from './payoff.ts'
import { findAnswer, gap, type Mode, type ToldAnswer, type WrittenAnswer } from './written-answer.ts'

/** What Orvel does not do, or how something is done in it; null for a question that asks neither. */
export function capabilityAnswer(question: string, mode: Mode): ToldAnswer | null {
  // The limits go first because they share verbs with the tasks below. "Change my budget to 400"
  // fits both, and has to hear that the chat does not change the plan.
  const limit = findAnswer(capabilityLimits, question, mode)
  if (limit) return limit
  // How to delete rows also says how to keep them, if it is to be "without losing them".
  const task = question.replace(/ without .*/i, '')
  // The test reads the whole question, and the search only the part before "without". Entries
  // marked as figures are left out, so a question that numbers should answer comes back as null
  // even if its wording fits one.
  const help = toBeDone.test(question) ? helpInAnyForm(task, mode, { mayBeFigure: false }) : null
  return help === null ? null : { text: help, written: help }
}

// A figure is the ledger's to tell: "did I change my budget?" and "what is my savings rate?" find nothing here. So most
// entries take only what asks for something to be done, how it is done, or where it stands.

const polite =
  '^\\s*((please|pls|ok|okay|hey|hi|orvel|now|so|and|just|can you|could you|will you|would you|go ahead and|(i|we) (want|need|would like) you to)[\\s,]+)*'
/**
 * Unlike `polite`, this is not tied to the start of the text, so it also finds the wish in the
 * middle: "is there a way to export my data".
 */
const howTo =
  '((how|where) (do|can|could|would|should|to) (i|we|you|one)?|(can|could) (i|we)|(want|wants|need|like|trying|wish|way|able|possible) to|let me|help me|(does|can) (it|orvel|this app))'
/**
 * Either an order at the very start or a wish to do something anywhere. Since `polite` may match
 * nothing but the start, a bare "export my data" counts as an order, while "did you export my
 * data" does not. The outer brackets keep the choice between the two from splitting the phrase
 * that this is put into.
 */
const toDo = `(${polite}|${howTo}) (actually|also|just|manually|easily|automatically)?`

/** Whether the chat is told to set or change a plan. What opens with a question word asks how, or about the plan itself. */
export const setBudgetPattern: RegExp = new RegExp(
  String.raw`^(?!\s*(?:how|what|which|when|where|why|who|did|do|does|is|are|am|was|were|will|has|have|show|list)\b)(?=.*${wordsSource(
    `(set|change|update|make|put|adjust|raise|lower|increase|decrease|move|bump|cap) (?!(it|me|sure|up)\\b)${gap} (budget|target|plan|limit|allowance) ${gap} (to|at|of|by)`,
    `(put|set|move|add) \\S{0,3}\\d\\S* (in|into|to|on|for) ${gap} (budget|target|plan)`,
    'set (a|the|my|up a) [\\p{L}&\\s]{0,30}(budget|target|plan)',
    '(budget|target|plan) [\\p{L}&\\s]{0,30}(to|at) [$€£¥]?\\d\\S*',
  )})`,
  'isu',
)

/**
 * An amount in digits with up to three signs before it, as in "$50", or a word for money such as
 * "my savings" or "the rent".
 */
const sum = '(\\S{0,3}\\d\\S*|(all|some|the|my)* (money|cash|funds|savings|rent|everything))'
// "Pay in May" and "pay after tax" are about a salary.
const aboutSalary = `(in|this|last|next|by|per|after|before|for|over|since|vs|versus|from|so|and|or|each|every|during|between|until|to|on|at|less|more|attention|day|went|was|is|has|rose|fell|history|stubs?|slips?|rises?|raises?|cuts?|${monthNamePattern}|\\d{4})`
/**
 * Each way to ask for money to be moved, joined as bare alternatives: whoever uses this has to put
 * brackets around it. "Pay rent" fits and "pay in May" does not. "Send", "transfer", "lend" and
 * "donate" need a sum after them, so "send 50 to my landlord" is taken and "send feedback" is left
 * to the help. "Send me" is held back too, since that asks for something to be shown.
 */
const movesMoney = [
  `pay (?!${aboutSalary}\\b)\\S+`,
  `(send|transfer|lend|donate) (?!(me|us)\\b)(${gap} )?${sum}`,
  `move (${sum}|${gap} accounts?)`,
  '(dispute|block|freeze) (?!of\\b)\\S+',
].join('|')

const notDone = "(don['’]?t|didn['’]?t|do not|did not|never|haven['’]?t)"
/**
 * Shared by the phrases on lost cards and fraud, for charges to dispute as well as for those that
 * nobody recognizes. A noun added here widens all of them.
 */
const charged = '(charges?|transactions?|payments?|purchases?|withdrawals?)'

/** What Orvel does not do, with the nearest thing that it does. The first that matches answers. */
export const capabilityLimits: readonly WrittenAnswer[] = [
  {
    re: words(
      '(cards?|wallet|purse) (was|were|is|are|got|has been|have been)? (just)? (stolen|lost|skimmed|hacked|cloned|compromised)',
      '(lost|stole|misplaced) (my|our|the) (\\S+ )?(cards?|wallet|purse)',
      `${toDo} (block|freeze|lock|dispute|report|reverse|contest) (my|our|the|this|that|a|an)? (\\S+ )?(cards?|${charged}|fraud|theft)`,
      '(somebody|someone|a stranger|anybody|anyone) (else)? (has|have|is)? (used|using|charged|stole|hacked|emptied) (my|our) (\\S+ )?(card|account)',
      `^\\s*(i|we) ${notDone} (recogni[sz]e|make|made|authori[sz]e) (a|an|the|this|that|some|one|these|those|one of (the|these|those|my)) (\\S+ )?${charged}`,
      `(there is|there's|there are|found|see|seeing|have|got) ${gap} ${charged} (that|which)? (i|we) ${notDone} (recogni[sz]e|make|made|authori[sz]e)`,
      '(is|was) (this|that|it) fraud|(i|we) (was|were|got|have been|think (i|we) (was|were|got)) (scammed|defrauded)',
    ),
    text: 'Call the bank that issued the card right away; the number stands in its app and on its statements. It can block the card, and take back a charge that is not yours. Orvel cannot reach your bank. To go through what was charged, ask "What did I buy in the last 7 days?" or "Any new merchants this month?"',
  },
  {
    re: payoffQuestion,
    text: `Orvel cannot tell on its own when a debt will be paid off: that depends on the interest rate and on what you pay, and a bank's file has neither. Ask with both amounts, as in "How long to pay off 2,000 at 200 a month?", and it works out the months before interest. What you owe is on the Habits screen, under "Accounts and balances".`,
  },
  {
    re: setBudgetPattern,
    text: 'Orvel does not change your plan from the chat. On the Spending screen, press "Set target" beside a category, or the amount that is there already. "Plan tools" sets your monthly income, or fills in the whole plan at once.',
  },
  {
    re: words(
      `(share|sharing) (it|this|that|access|with|(my|our|the|an?) (\\S+ )?(ledger|data|budget|plan|account|orvel|app|transactions|finances|spending))(?! of)`,
      'invite|collaborat\\w*',
      `(partner|spouse|wife|husband|girlfriend|boyfriend|family|roommate|flatmate|accountant|someone else|both of us|two (people|users|of us)|household) ${gap} (use|log ?in|sign ?in|access|join|see (it|this|my|our)|(its|their|his|her) own (login|account))`,
      '(joint|shared|household|family|second|multiple|several|more) (ledger|users?|logins?|profiles?)',
    ),
    text: 'Orvel is for one person on one machine, so nobody can be invited to it. To show someone your transactions, press "Data & export" in the sidebar and hand over the file. It holds all of them, hidden ones too, and their own Orvel can open it with "Import".',
  },
  {
    re: words(
      `(remind|reminders?|alerts?|notify|notifications?|push) ${gap} (bills?|payments?|due|when)`,
      '(do|does|can|will) (you|it|orvel) (send|have|give) (me)? (any)? (reminders?|notifications?|alerts?)',
      `${toDo} (set|get|have|turn on|add|create|send) ${gap} (reminders?|notifications?|alerts?)`,
      '(remind|notify|alert|warn) (me|us)(?! (what|how|where|which|who|why)\\b)',
    ),
    text: 'Orvel sends no reminders. It does list the bills that it expects in the next 35 days, with their dates: look on the Analysis screen, under "Forecast", or ask "What bills are coming up?"',
  },
  {
    re: words(
      `${toDo} (cancel|unsubscribe|stop) (?!(counting|showing)\\b)${gap} (bills?|subscriptions?|memberships?|payments?|charges?|cards?)`,
      `${polite} (cancel|unsubscribe) \\S+`,
      `${polite} (${movesMoney})`,
      `(can|does|could) (you|i|we|it|orvel|this app) (${movesMoney}) ${gap} (with|through|from|in|using) (you|orvel|here|this( app)?|the app)`,
      `(does|can) (it|orvel|this app) (${movesMoney})`,
    ),
    text: 'Orvel cannot pay, send or cancel anything: it has no way into your accounts and never moves money. You do that with your bank, or with the company itself. What it can do is list what you pay again and again: ask "Which subscriptions am I paying for?"',
  },
  {
    re: words(
      `net worth ${gap} (change[ds]?|over time|history|trend|grow|grown|growth|progress)`,
      `(change|history|trend|growth|progress) (in|of) (my|our) net worth`,
      'track (my|our)? net worth',
      `net worth (in|at|on|for|since|last|by|a) (${gap} )?(${monthNamePattern}|\\d{4}|month|year|quarter|ago)|was (my|our) net worth`,
    ),
    text: 'Orvel cannot show how your net worth has changed, because it keeps today\'s balances and none from before. Ask "What is my net worth?" for where it is now, or "How long would my savings last?"',
  },
  {
    re: words(
      `(ai|gpt|smart|machine learning) ${gap} categor\\w*`,
      `categor\\w* ${gap} (ai|gpt|machine learning)`,
    ),
    text: 'No AI sorts your transactions. Orvel goes by your rules, the category in the bank\'s file, how you filed the same merchant before, and the words in its name: all on this machine, and with the same result every time. What none of them can place waits on the Transactions screen, under "Needs review".',
  },
]

/**
 * Verbs that change, file or move data. "Show" and "list" are not among them, so "show my
 * transactions" is no task and finds no help here. A new verb that can also ask for a figure would
 * send such questions to the help text.
 */
const work =
  '(set|create|make|start|add|enter|record|log|edit|change|adjust|update|rename|fix|correct|remove|delete|clear|reset|restore|bring back|hide|split|divide|merge|export|back up|backup|download|save|categori[sz]e|tag|label|classify|sort|file|connect|link|sync)'
/**
 * The things that a task can be done to. Verb and thing are both needed: "export my transactions"
 * has them, and "set the table" has no thing from this list. Only "wrong category" counts as a
 * task without any verb.
 */
const worked =
  '(budgets?|targets?|goals?|transactions?|charges?|purchases?|payments?|expenses?|rows?|cash|merchants?|payees?|names?|categor\\w*|groups?|rules?|data|csv|reports?|files?|ledger|banks?|accounts?|everything)'
/** "Export my transactions" is no wish to see them, and "split it by merchant" is one. */
const toBeDone = words(
  `${toDo} (?!.*\\b(by|after) (?!hand\\b))${work} (?!(it|me|sure|up)\\b)${gap} ${worked}`,
  'wrong category',
)
