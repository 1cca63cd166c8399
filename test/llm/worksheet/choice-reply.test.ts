/*
 * Checks how a short reply is matched to one of the options that were offered. A reply that fits
 * no option, or more than one, gives undefined, so that a guess is never taken for a choice.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { chosenOption } from '../../../src/llm/worksheet/choice-reply.ts'

// "venmo" is in both labels and picks neither, while "joint" is in one and is enough. "Savings" is
// also part of "Joint Savings", but as a complete label it wins. "Yes" needs a single option,
// "third" is out of range with two, and a new question that mentions savings is no choice.
test('a reply picks an option by its label, its place or a word that only it has', () => {
  const sides = ['Paid to Venmo', 'Received from Venmo']
  const accounts = ['Savings', 'Joint Savings']
  const averages = ['per transaction', 'per month']
  for (const [reply, labels, chosen] of [
    ['monthly', averages, 'per month'],
    ['by month', averages, 'per month'],
    ['paid to venmo.', sides, 'Paid to Venmo'],
    ['received', sides, 'Received from Venmo'],
    ['the second one', sides, 'Received from Venmo'],
    ['no, the second', sides, 'Received from Venmo'],
    ['Option 1', sides, 'Paid to Venmo'],
    ['the other one', sides, 'Received from Venmo'],
    ['$300 / 12', ['$300 * 12', '$300 / 12'], '$300 / 12'],
    ['venmo', sides, undefined],
    ['yes', sides, undefined],
    ['yes please', ['Target'], 'Target'],
    ['savings please', accounts, 'Savings'],
    ['I mean the joint one', accounts, 'Joint Savings'],
    ['how much is in savings?', accounts, undefined],
    ['third', accounts, undefined],
    ['no', accounts, undefined],
  ] as const) {
    // The options are built from bare labels, and the optional access lets "nothing chosen"
    // compare as undefined.
    equal(
      chosenOption(
        reply,
        labels.map((label) => ({ label })),
      )?.label,
      chosen,
      reply,
    )
  }
})
