/*
 * Checks the order of versions by comparing them in pairs, then the pairs in which neither
 * spelling nor unreadable text may make one newer.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { isNewerVersion } from '../../src/bridge/version-order.ts'

test('a version is newer by its numbers, then by what is tried out before it', () => {
  // Each is newer than the one after it.
  const inOrder = [
    '1.0',
    'v0.10',
    '0.5',
    '0.4.99',
    '0.4.34',
    '0.4.34-beta.10',
    '0.4.34-beta.2',
    '0.4.34-beta',
    '0.4.34-1',
    '0.4.34-0.z',
  ]
  // All hundred pairs are compared, in both directions and each version with itself, where `place
  // < other` is false.
  for (const [place, version] of inOrder.entries()) {
    for (const [other, otherVersion] of inOrder.entries()) {
      equal(isNewerVersion(version, otherVersion), place < other, `${version} against ${otherVersion}`)
    }
  }
  for (const [version, other] of [
    ['v0.4.34', '0.4.34'],
    ['0.4', '0.4.0'],
    ['0.4.0', '0.4'],
    ['newest', '0.1'],
    ['9.9 or so', '0.1'],
    ['1.0', ''],
  ]) {
    equal(isNewerVersion(version, other), false, `${version} against ${other}`)
  }
})
