/*
 * Keeps the wording of the score in each interface language and hands out the set for the current
 * one. Figures are worked out and formatted by the callers; the functions here place them in a
 * sentence and choose the plural. The sections from bills to history belong to one pillar each and
 * are found by its key. The runway section holds the reasons that computeRunway gives, and the
 * strings before bills stand outside the pillars.
 */
import { withWholePhrases } from '../../bridge/whole-phrases.ts'
import { interfaceLanguage, type Language } from '../../state/language.ts'
import { japaneseScoreTexts } from './score-texts-ja.ts'

/** Every word of the score, and why a runway cannot be measured, in the interface language. */
export function scoreTexts(): ScoreTexts {
  // Looks the language up at each call, so texts kept from an earlier call do not follow a change
  // of language. The table is filled at the end of the module, so no call may come while the
  // module is still loading.
  return texts[interfaceLanguage()]
}

/**
 * Without "as const" each sentence has the type string, so a translation may differ in words. A
 * key added in English stops the Japanese object from compiling until it has it too. A translated
 * function that leaves out a parameter does compile, so a dropped figure goes unnoticed.
 */
export type ScoreTexts = typeof englishScoreTexts

/** "s" for every count but one. */
function s(count: number): string {
  return count === 1 ? '' : 's'
}

// Money and percentages arrive written. The months of the buffer do too, with one decimal.
export const englishScoreTexts = {
  methodologyNote:
    'Computed on this machine from your own transactions and the balances you entered, the way cash-flow underwriters evaluate ability to pay. This is not a credit score: it uses no bureau data, makes no inquiry and has no effect on your credit.',
  notEnoughHistory:
    'Not enough history to score honestly. Import a few months of transactions and the score unlocks.',
  noSignalYet:
    'Not enough signal in any pillar to score honestly yet. Import more history, or enter your balances on the Habits screen.',
  bills: {
    label: 'Bill reliability',
    analog: 'Payment history, 35% of a FICO score',
    headlineNone: 'No recurring bills detected yet',
    // The count arrives as a number for the plural, the share as text: 1 and "96%" give "1
    // recurring bill, 96% arriving on schedule".
    headline: (count: number, percent: string) =>
      `${count} recurring bill${s(count)}, ${percent} arriving on schedule`,
    detailNone:
      'This pillar looks for charges that repeat on a regular cadence at a steady amount, or at one that changed in a single step: rent, utilities, subscriptions. None has been found yet, so the pillar is left out rather than guessed.',
    // The last six months are the 182 days that billRecord checks; the words do not follow that
    // constant by themselves.
    detail: (count: number, percent: string) =>
      `We found ${count} active recurring bill${s(count)} and checked the last six months for every charge that was due: ${percent} of expected charges arrived. A credit file sees only loans and cards. Landlords and utilities never report to it, but this pillar sees them.`,
    improve:
      'Put recurring bills on autopay from an account with a buffer. One skipped cycle on a detected bill is what moves this number.',
    statTracked: 'Bills tracked',
    statOnSchedule: 'On schedule',
    statLoad: 'Bill load',
    loadValue: (amount: string) => `${amount} a month`,
  },
  debt: {
    label: 'Debt load',
    analog: 'Amounts owed, 30% of a FICO score',
    headlineNone: 'No income or card balance yet, so debt load cannot be measured',
    headlineBoth: (utilisation: string, dti: string) =>
      `${utilisation} card utilisation, ${dti} of income to debt`,
    // Chosen when there is a card limit but no income to set loan payments against.
    headlineUtilisation: (utilisation: string) => `${utilisation} of available credit in use`,
    headlineNoLoans: 'No loan payments: 0% of income goes to debt',
    headlineDti: (dti: string) => `${dti} of income goes to debt payments`,
    detailNone:
      'Debt load needs either income, for the debt-to-income ratio, or a credit card with a limit entered on the Habits screen, for utilisation. Neither is visible yet, so the pillar is left out rather than guessed.',
    // Both amounts cover only cards that have a limit, so the sum owed can be below the card
    // balances in the stats.
    detailUtilisation: (owed: string, limits: string, utilisation: string) =>
      `Your cards carry ${owed} against ${limits} of limits, which is ${utilisation} utilisation. It is the biggest lever inside "amounts owed": under 30% reads as healthy, under 10% is where top scores live, and it resets every statement cycle.`,
    // Also shown when the loan payments are 0, as long as there is income. It follows the
    // utilisation sentence when both apply.
    detailDti: (payments: string, income: string, dti: string) =>
      `Over the last six months you paid an average of ${payments} a month toward loans against ${income} a month of income, a debt-to-income ratio of ${dti}. Lenders read under 36% as healthy and 43% as the outer limit for a qualified mortgage. Card payments are not counted twice: the purchases behind them already count as spending.`,
    improveUtilisation:
      'Bring the card below 30% of its limit before the statement closes. Utilisation resets monthly, so this pillar responds within one cycle.',
    improveDti:
      'The smallest loan is the one whose ending frees the most room. Every payment that stops is income back.',
    improve:
      'Keep debt service low against income and card balances under 30% of their limits. Under 10% is where top scores live.',
    statUtilisation: 'Card utilisation',
    statDti: 'Debt to income',
    statBalances: 'Card balances',
  },
  buffer: {
    label: 'Cash buffer',
    analog: 'Takes the length-of-history slot, 15% of a FICO score',
    headlineNone: 'No bank balance entered, so runway cannot be measured',
    // The months are text, so the singular is found by comparing with "1.0". A runway of 0.96 also
    // arrives as "1.0" and reads "1.0 month", while "0.5" and "2.5" take the plural.
    headline: (months: string) => `${months} month${months === '1.0' ? '' : 's'} of expenses in cash`,
    detailNone:
      'Runway is liquid balances divided by average monthly outflow. Orvel takes transactions from bank files, not balances, so entering your checking and savings balances on the Habits screen unlocks it.',
    detail: (liquid: string, outflow: string, months: string) =>
      `You hold ${liquid} across checking and savings against ${outflow} a month of outflow, which is ${months} months of runway. Cash-flow underwriters care about this number most, because it lets you absorb a surprise without missing a bill. Three months is the usual floor and six reads as fortress.`,
    improve:
      'Automate a transfer on payday, even a small one. Runway compounds, and every month of buffer makes the next shock cheaper.',
    statRunway: 'Runway',
    statLiquid: 'Liquid cash',
    statOutflow: 'Average outflow',
    runwayValue: (months: string) => `${months} mo`,
    outflowValue: (amount: string) => `${amount} a month`,
  },
  discipline: {
    label: 'Spending discipline',
    analog: 'New credit, 10% of a FICO score',
    headlineNone: 'Needs income history to measure',
    // The kept share arrives with a floor of 0%, so overspending reads "Keeping 0% of income" and
    // only the detail shows how far below zero it went.
    headline: (kept: string, positive: string) => `Keeping ${kept} of income, ${positive} of months positive`,
    detailNone:
      'Discipline compares outflow to income month by month. Until income appears in your transactions, this pillar is left out rather than guessed.',
    // The kept share can go down to -999% here. The positive share counts months that had income,
    // while volatility covers those that had outflow.
    detail: (kept: string, positive: string, volatility: string) =>
      `Across the last six months you kept an average of ${kept} of income after all outflow, finished ${positive} of income months in the black, and your monthly spend varied by ${volatility} around its average. Steady positive months are the strongest habit signal, because they predict every other pillar.`,
    improveLow:
      'Pick one category to cap this month. A 10% savings rate is the hinge where the other pillars start improving on their own.',
    improve: 'Protect the streak. A positive month every month beats one heroic month.',
    statSavingsRate: 'Savings rate',
    statPositiveMonths: 'Positive months',
    statVolatility: 'Spend volatility',
  },
  history: {
    label: 'Data depth',
    analog: 'Length of history plus credit mix, a quarter of FICO, only 10% here',
    headline: (months: number) => `${months} month${s(months)} of transaction history`,
    // No account counted gives "your accounts", one gives "1 account" and three give "3 accounts".
    // The nine months repeat fullHistory in score-pillars.ts, and the 10% repeats the weight
    // there.
    detail: (months: number, accounts: number) =>
      `We can see ${months} month${s(months)} of activity across ${accounts > 0 ? accounts : 'your'} account${s(accounts)}. A credit file gives history and credit mix a quarter of the score between them, which is why young and debt-free people score low there. Here it is only 10%, and nine months of data earns full credit. A thin file limits confidence, but it should not define the person.`,
    improveMaxed: 'Fully earned. This pillar is at its maximum.',
    improve:
      'This one improves on its own. Every month of activity raises it until nine months earns full credit.',
    statMonths: 'Months of data',
    statAccounts: 'Accounts',
    statTransactions: 'Transactions',
  },
  runway: {
    noBalances:
      'Add a checking or savings balance under "Accounts and balances" to measure your runway. Orvel takes transactions from bank files, not balances.',
    noOutflow: 'Not enough spending history yet. Runway needs at least one month of real activity.',
  },
}

/**
 * The Record type asks for an entry per Language, so a new language does not compile without its
 * texts. withWholePhrases is applied to the Japanese object once, when the module loads, and not
 * at each call.
 */
const texts: Readonly<Record<Language, ScoreTexts>> = {
  en: englishScoreTexts,
  ja: withWholePhrases(japaneseScoreTexts),
}
