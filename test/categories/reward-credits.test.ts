import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { isRewardCredit } from '../../src/categories/reward-credits.ts'

test('money that came in as a reward is told from what only speaks of rewards', () => {
  for (const [text, expected] of [
    ['CASHBACK REDEMPTION', true],
    ['Card Cash-Back 03/26', true],
    ['cash -back', true],
    ['Points redemption credit', true],
    ['YOUR REWARDS', true],
    ['Reward program fee', false],
    ['REWARDS  CARD PAYMENT', false],
    ['Rewards Members', false],
    ['Unrewarding', false],
    ['Cash, back soon', false],
  ] as const) {
    equal(isRewardCredit(text, 0.01), expected, text)
    equal(isRewardCredit(text, 0), false)
  }
})
