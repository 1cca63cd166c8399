/*
 * Checks how fileInFolder turns an address into a path below the page folder, or into null.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { fileInFolder } from '../../src/platform/page-files.ts'

test('an address names a file of the page folder, or none', () => {
  // Parsing an address resolves a plain /../ at the root, so that row stays inside. An encoded
  // slash survives parsing and climbs out once decoded; page-old also shows that sharing the
  // prefix /page is not enough.
  for (const [address, file] of [
    ['/', '/page/index.html'],
    ['/assets/a%20b.js?v=1#x', '/page/assets/a b.js'],
    ['/../secret', '/page/secret'],
    ['/..%2fsecret', null],
    ['/assets/..%2F..%2Fpage-old/secret', null],
    ['/a%00.js', null],
    ['/%', null],
  ] as const)
    equal(fileInFolder('/page', `http://orvel.localhost${address}`), file, address)
})
