/** Whether money that came in is cash back or another reward: income, though it looks like a transfer. */
export function isRewardCredit(text: string, amount: number): boolean {
  return amount > 0 && rewardCreditPattern.test(text)
}

/** A payment to a reward card is none, nor is the fee of a reward program. */
const rewardCreditPattern =
  /\b(?:cash\s?-?back|rewards?\b(?!\s*(?:card|program|member))|points redemption)\b/i
