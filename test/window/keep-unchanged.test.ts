/*
 * Checks that keepUnchanged gives back old objects wherever the new value equals them, and the new
 * value wherever it differs.
 */
import { deepEqual, equal, notEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { keepUnchanged } from '../../src/window/keep-unchanged.ts'

/**
 * A trip through JSON shares no object with its source, so any identity found below comes from
 * keepUnchanged.
 */
const copy = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

test('what arrives anew and equal is the old object, whole or in part', () => {
  const before = { update: { enabled: true }, chat: [{ text: 'one' }, { text: 'two', of: null }] }
  equal(keepUnchanged(before, copy(before)), before)

  const changed = { ...copy(before), chat: [...copy(before.chat), { text: 'three' }] }
  const kept = keepUnchanged(before, changed)
  deepEqual(kept, changed)
  equal(kept.update, before.update)
  equal(kept.chat[1], before.chat[1])
  notEqual(kept.chat, before.chat)
})

test('whatever differs arrives as it is', () => {
  const texts = [
    '[]',
    '{}',
    'null',
    '0',
    '"a"',
    '[1]',
    '[1,2]',
    '{"0":1}',
    '{"a":1}',
    '{"a":null}',
    '{"b":1}',
  ]
  // Order of keys counts as a difference here, and names such as toString must not be found on the
  // prototype.
  texts.push('{"a":1,"b":1}', '{"b":1,"a":1}', '{"a":{"a":1}}', '{"toString":1}', '{"__proto__":{"a":1}}')
  for (const before of texts) {
    for (const next of texts) {
      const kept = keepUnchanged<unknown>(JSON.parse(before), JSON.parse(next))
      equal(JSON.stringify(kept), next, `${before}, then ${next}`)
    }
  }
  // The message of an Error is not enumerable, so comparing keys alone would take these two for
  // equal.
  const failure = new Error('second')
  equal(keepUnchanged({ failure: new Error('first') }, { failure }).failure, failure)
})
