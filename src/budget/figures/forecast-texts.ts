/*
 * Holds the forecast's sentences in English and Japanese and hands out the set for the interface
 * language. The forecast code works out the figures, picks which sentence fits and passes in
 * amounts already formatted, so nothing is calculated here.
 */
import { withWholePhrases } from '../../bridge/whole-phrases.ts'
import { interfaceLanguage, type Language } from '../../state/language.ts'

/** The sentences of the forecast. Amounts come written. */
type ForecastTexts = {
  /** `days` is how long a ledger is that is too young to know what is typical; else null. */
  method(count: number, days: number | null): string
  /**
   * `perDay` is the gap spread over the days left and rounded up: 100 over 7 days gives 15, which
   * covers the gap. On the month's last day it is the whole gap.
   */
  overPlan(gap: string, perDay: string): string
  /**
   * Also used when the gap is exactly zero.
   */
  underPlan(gap: string): string
  /**
   * The amount compared with income includes loan payments.
   */
  aboveIncome(amount: string): string
  belowIncome(amount: string): string
}

/**
 * Typed by `Language`, so a language added there fails type checking until its sentences exist
 * here.
 */
const forecastTexts: Record<Language, ForecastTexts> = {
  en: {
    // The added sentence brings its own leading space, so null leaves no trailing blank.
    method: (count, days) =>
      `Bills we have detected (${count} recurring, dated below) plus your typical flexible spending, the median of the last three months with those bills taken out.${
        days === null
          ? ''
          : ` Your ledger covers only ${days} day${days === 1 ? '' : 's'} so far, so this is a first estimate.`
      }`,
    overPlan: (gap, perDay) =>
      `On pace to finish about ${gap} over plan. Trimming ${perDay} a day in flexible spending closes the gap.`,
    underPlan: (gap) => `On pace to finish about ${gap} under plan this month.`,
    aboveIncome: (amount) => `Upcoming months project about ${amount} a month above your typical income.`,
    belowIncome: (amount) =>
      `Upcoming months project about ${amount} a month of headroom under your typical income.`,
  },
  ja: withWholePhrases({
    method: (count, days) =>
      `見つかった定期的な支払い（${count}件、日付は下に表示）に、ふだんの変動費を加えたものです。変動費は、その定期的な支払いを除いた直近3か月の中央値です。${
        days === null ? '' : `家計簿の記録はまだ${days}日分のため、これは最初の目安です。`
      }`,
    overPlan: (gap, perDay) =>
      `このままだと、予算を約${gap}超えて終わります。変動費を1日あたり${perDay}減らすと、その差は埋まります。`,
    underPlan: (gap) => `このままだと、今月は予算より約${gap}少なく終わります。`,
    aboveIncome: (amount) => `今後の月の支出は、ふだんの収入より月あたり約${amount}多くなる見込みです。`,
    belowIncome: (amount) => `今後の月は、ふだんの収入に対して月あたり約${amount}の余裕がある見込みです。`,
  }),
}

/** The sentences in the language of the window. */
export function forecastTextsFor(): ForecastTexts {
  return forecastTexts[interfaceLanguage()]
}
