/*
 * Pins the helpers that build sentences from table texts: filling placeholders, choosing singular
 * or plural, splitting around a control and joining sentences.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { fillTemplate, joinSentences, pluralize, splitTemplate } from '../../../src/window/texts/templates.ts'

test('each placeholder takes its value, and one without a value stays', () => {
  // Zero and the empty string are values, null is none. A filled-in value is not filled again, and
  // "$&", which String.replace would expand in a replacement string, comes out untouched.
  for (const [text, values, filled] of [
    ['{n} of {total}', { n: 3 }, '3 of {total}'],
    ['{amount}, again {amount}', { amount: '$5' }, '$5, again $5'],
    ['{n}{text}{none}', { n: 0, text: '', none: null }, '0{none}'],
    // A merchant may be called anything.
    ['{name}: {n}', { name: "{n} $& $' $1", n: 2 }, "{n} $& $' $1: 2"],
    ['{toString} { n } {}', { n: 1 }, '{toString} { n } {}'],
  ] as const) {
    equal(fillTemplate(text, values), filled)
  }
})

test('only a count of exactly one takes the form for one', () => {
  const forms = { one: '{n} day ago', many: '{n} days ago' }
  const written = [0, 1, 2, 1.5, -1].map((count) => pluralize(forms, count))
  deepEqual(written, ['0 days ago', '1 day ago', '2 days ago', '1.5 days ago', '-1 days ago'])
  // The count still picks the form, while the given n is what gets written.
  equal(pluralize(forms, 1234, { n: '1,234' }), '1,234 days ago')
})

test('a text is split where a control takes the place of a placeholder', () => {
  // Only the first placeholder splits the text.
  deepEqual(splitTemplate('Open {app} now, {app}.', 'app'), ['Open ', ' now, {app}.'])
  // Without the placeholder the second part is empty, so there are two parts either way.
  deepEqual(splitTemplate('Open it now.', 'app'), ['Open it now.', ''])
})

test('sentences stand apart in English and behind each other in Japanese', () => {
  // Empty, false and null parts are dropped and leave no double blank.
  equal(joinSentences('One.', false, '', 'Two.'), 'One. Two.')
  equal(joinSentences('今日。', null, '明日。'), '今日。明日。')
})
