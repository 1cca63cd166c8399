/*
 * Turns budget figures into scored and worded pillars. scorePillars walks a fixed table, hands the
 * same facts and texts to the measuring function of each entry, and adds label, weight and band to
 * what comes back. A measuring function works out its ratios, turns them into whole points and
 * picks the sentences that fit. A pillar with nothing to rest on gets a null score, the band "na"
 * and wording for that case, not a 0.
 */
import type { AccountRecord } from '../ledger/accounts.ts'
import { formatAmount } from '../money/money-format.ts'
import { spread } from './averages.ts'
import { shareKept } from './monthly-income.ts'
import { liquidAccounts } from './runway.ts'
import type { BillRecord } from './score-bills.ts'
import { type PillarBand, percentText, piecewiseLinear, pillarBand, scoreCurves } from './score-scale.ts'
import { type ScoreTexts, scoreTexts } from './score-texts.ts'
import { sum } from './spending.ts'

/** One of the measures that make up the score. */
export type ScorePillar = {
  key: PillarKey
  label: string
  /** Its part of the whole, as a fraction. */
  weight: number
  /** 0 to 100; null when it cannot be measured yet. */
  score: number | null
  band: PillarBand
  analog: string
  headline: string
  detail: string
  improve: string
  stats: { label: string; value: string }[]
}

/**
 * Each key must also name a section of ScoreTexts, since scorePillars looks up texts[key].
 */
export type PillarKey = 'bills' | 'debt' | 'buffer' | 'discipline' | 'history'

/** What the pillars are measured by. Averages are 0 where there was nothing to average. */
export type ScoreFacts = {
  bills: BillRecord
  /** Those whose balances may be added up. */
  accounts: readonly AccountRecord[]
  /** Those of the last six that averages can rest on. */
  months: readonly { income: number; outflow: number }[]
  avgIncome: number
  avgOutflow: number
  avgDebtPayments: number
  monthsOfData: number
  transactions: number
  /** How many accounts these are of, with or without a balance. */
  accountsOfRows: number
}

type Measured = Pick<ScorePillar, 'score' | 'headline' | 'detail' | 'improve'> & {
  stats: [label: string, value: string][]
}

/**
 * The weights add up to 1, and this order is that of the result. The analog texts of both
 * languages quote these percentages, so a changed weight needs new wording there.
 */
const pillars: { key: PillarKey; weight: number; measure(facts: ScoreFacts, texts: ScoreTexts): Measured }[] =
  [
    { key: 'bills', weight: 0.35, measure: measureBills },
    { key: 'debt', weight: 0.3, measure: measureDebt },
    { key: 'buffer', weight: 0.15, measure: measureBuffer },
    { key: 'discipline', weight: 0.1, measure: measureDiscipline },
    { key: 'history', weight: 0.1, measure: measureHistory },
  ]

/** Months of records that earn full credit. */
const fullHistory = 9
const notMeasured = '-'

/** The five pillars in their order, those that cannot be measured without a score. */
export function scorePillars(facts: ScoreFacts, texts: ScoreTexts = scoreTexts()): ScorePillar[] {
  return pillars.map(({ key, weight, measure }) => {
    const { score, headline, detail, improve, stats } = measure(facts, texts)
    const { label, analog } = texts[key]
    // An unmeasured pillar stays in the list and keeps its full weight beside the null score.
    return {
      key,
      label,
      weight,
      score,
      band: pillarBand(score),
      analog,
      headline,
      detail,
      improve,
      stats: stats.map(([label, value]) => ({ label, value })),
    }
  })
}

/**
 * The share is null when no bill runs. A share of 0.96 lies between the curve points (0.9, 85) and
 * (1, 100) and scores 94.
 */
function measureBills({ bills }: ScoreFacts, { bills: texts }: ScoreTexts): Measured {
  const { count, onSchedule } = bills
  const percent = percentOrNone(onSchedule)
  return {
    score: onSchedule === null ? null : Math.round(piecewiseLinear(scoreCurves.bills, onSchedule)),
    headline: onSchedule === null ? texts.headlineNone : texts.headline(count, percent),
    detail: onSchedule === null ? texts.detailNone : texts.detail(count, percent),
    improve: texts.improve,
    stats: [
      [texts.statTracked, String(count)],
      [texts.statOnSchedule, percent],
      [texts.statLoad, texts.loadValue(wholeMoney(bills.monthlyLoad))],
    ],
  }
}

function measureDebt(facts: ScoreFacts, { debt: texts }: ScoreTexts): Measured {
  const cards = facts.accounts.filter(({ kind }) => kind === 'credit')
  // A card without a limit is left out of both sides of the ratio, as its debt alone would
  // overstate utilisation. With 300 owed on a limit of 1000 and 500 on a card without one,
  // utilisation is 0.3, while the stats show balances of 800.
  const limited = cards.filter(({ credit_limit }) => (credit_limit ?? 0) > 0)
  const limits = sum(limited.map(({ credit_limit }) => credit_limit ?? 0))
  const owed = owedOn(limited)
  const utilisation = limits > 0 ? owed / limits : null
  // Null without income, but 0 when there is income and no loan payment; debtHeadline words the
  // two cases differently.
  const dti = facts.avgIncome > 0 ? facts.avgDebtPayments / facts.avgIncome : null
  const details = [
    utilisation !== null &&
      texts.detailUtilisation(wholeMoney(owed), wholeMoney(limits), percentText(utilisation)),
    dti !== null &&
      texts.detailDti(wholeMoney(facts.avgDebtPayments), wholeMoney(facts.avgIncome), percentText(dti)),
  ].filter((detail) => detail !== false)
  // Utilisation is addressed before loans. Both thresholds are strict, so exactly 0.3 and 0.2 get
  // the general advice, and an unknown ratio counts as 0.
  return {
    score: debtScore(utilisation, dti),
    headline: debtHeadline(utilisation, dti, texts),
    detail: details.length > 0 ? details.join(' ') : texts.detailNone,
    improve:
      (utilisation ?? 0) > 0.3
        ? texts.improveUtilisation
        : (dti ?? 0) > 0.2
          ? texts.improveDti
          : texts.improve,
    stats: [
      [texts.statUtilisation, percentOrNone(utilisation)],
      [texts.statDti, percentOrNone(dti)],
      [texts.statBalances, cards.length > 0 ? wholeMoney(owedOn(cards)) : notMeasured],
    ],
  }
}

/**
 * Drops the sign of each balance, so that cards held below and above zero add up and do not cancel
 * out.
 */
function owedOn(cards: readonly AccountRecord[]): number {
  return sum(cards.map(({ balance }) => Math.abs(balance)))
}

/**
 * Utilisation counts 60% and loans 40%: ratios of 0.3 and 0.1 give 75 and 92 points, so 45 + 36.8
 * rounds to 82. With only one ratio known, that one carries the whole score.
 */
function debtScore(utilisation: number | null, dti: number | null): number | null {
  const ofUtilisation = utilisation === null ? null : piecewiseLinear(scoreCurves.utilisation, utilisation)
  const ofDti = dti === null ? null : piecewiseLinear(scoreCurves.debtToIncome, dti)
  if (ofUtilisation !== null && ofDti !== null) return Math.round(0.6 * ofUtilisation + 0.4 * ofDti)
  const only = ofUtilisation ?? ofDti
  return only === null ? null : Math.round(only)
}

function debtHeadline(utilisation: number | null, dti: number | null, texts: ScoreTexts['debt']): string {
  if (utilisation !== null) {
    return dti === null
      ? texts.headlineUtilisation(percentText(utilisation))
      : texts.headlineBoth(percentText(utilisation), percentText(dti))
  }
  if (dti === null) return texts.headlineNone
  return dti === 0 ? texts.headlineNoLoans : texts.headlineDti(percentText(dti))
}

function measureBuffer({ accounts, avgOutflow }: ScoreFacts, { buffer: texts }: ScoreTexts): Measured {
  const cash = liquidAccounts(accounts)
  const liquid = sum(cash.map(({ balance }) => balance))
  // Having no cash account leaves the runway unknown, while an empty one makes it 0, which scores
  // 5, as does an overdrawn one. With 6000 in cash and 2400 going out a month it is 2.5, halfway
  // between 65 and 80 points, so 73 after rounding.
  const runway = cash.length > 0 && avgOutflow > 0 ? liquid / avgOutflow : null
  const months = runway === null ? notMeasured : monthsText(runway)
  return {
    score: runway === null ? null : Math.round(piecewiseLinear(scoreCurves.buffer, runway)),
    headline: runway === null ? texts.headlineNone : texts.headline(months),
    detail:
      runway === null ? texts.detailNone : texts.detail(wholeMoney(liquid), wholeMoney(avgOutflow), months),
    improve: texts.improve,
    stats: [
      [texts.statRunway, runway === null ? notMeasured : texts.runwayValue(months)],
      [texts.statLiquid, cash.length > 0 ? wholeMoney(liquid) : notMeasured],
      [texts.statOutflow, texts.outflowValue(wholeMoney(avgOutflow))],
    ],
  }
}

function measureDiscipline(facts: ScoreFacts, { discipline: texts }: ScoreTexts): Measured {
  const kept = shareKept(facts.months)
  if (kept === null) {
    return {
      score: null,
      headline: texts.headlineNone,
      detail: texts.detailNone,
      improve: texts.improveLow,
      stats: [
        [texts.statSavingsRate, notMeasured],
        [texts.statPositiveMonths, notMeasured],
        [texts.statVolatility, notMeasured],
      ],
    }
  }
  // A month that breaks even counts as positive. The division relies on shareKept having returned
  // null when no month had income.
  const paid = facts.months.filter(({ income }) => income > 0)
  const positive = paid.filter(({ income, outflow }) => income >= outflow).length / paid.length
  const volatility = spread(facts.months.map(({ outflow }) => outflow).filter((outflow) => outflow > 0))
  // A spread of 0.25 leaves 70 points, and from about 0.83 on none are left.
  const steadiness = Math.min(100, Math.max(0, 100 - volatility * 120))
  // A month with hardly any income would give a figure of many digits.
  const keptText = percentText(Math.max(-9.99, kept))
  // Keeping 0.1 of the income, with 0.8 of the months positive and a spread of 0.25, gives 35 + 24
  // + 14 = 73. The headline shows no less than 0%, so a kept share of -0.2 reads 0% there and -20%
  // in the detail.
  return {
    score: Math.round(
      0.5 * piecewiseLinear(scoreCurves.savings, kept) + 0.3 * positive * 100 + 0.2 * steadiness,
    ),
    headline: texts.headline(percentText(Math.max(0, kept)), percentText(positive)),
    detail: texts.detail(keptText, percentText(positive), percentText(volatility)),
    improve: kept < 0.1 ? texts.improveLow : texts.improve,
    stats: [
      [texts.statSavingsRate, keptText],
      [texts.statPositiveMonths, percentText(positive)],
      [texts.statVolatility, percentText(volatility)],
    ],
  }
}

function measureHistory(facts: ScoreFacts, { history: texts }: ScoreTexts): Measured {
  const { monthsOfData: months, accountsOfRows: accounts, transactions } = facts
  // Never null: no months at all score 0. Six months give 67, and anything past nine stays at 100.
  return {
    score: Math.round(Math.min(100, (months / fullHistory) * 100)),
    headline: texts.headline(months),
    detail: texts.detail(months, accounts),
    improve: months >= fullHistory ? texts.improveMaxed : texts.improve,
    stats: [
      [texts.statMonths, String(months)],
      [texts.statAccounts, String(accounts)],
      [texts.statTransactions, String(transactions)],
    ],
  }
}

function percentOrNone(fraction: number | null): string {
  return fraction === null ? notMeasured : percentText(fraction)
}

/** With one decimal, halves rounded up as in the runway beside it. */
function monthsText(months: number): string {
  // Multiplying first matters: 1.45 becomes 14.5, then 15, and reads 1.5, where toFixed alone
  // gives 1.4. The trailing zero stays, and the English headline needs it to recognise "1.0".
  return (Math.round(months * 10) / 10).toFixed(1)
}

/** In whole units and with its sign: overdrawn accounts must not read as money held. */
function wholeMoney(amount: number): string {
  return formatAmount(Math.round(amount))
}
