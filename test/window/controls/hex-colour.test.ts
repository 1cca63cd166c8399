/*
 * Checks that typed colours come out in small letters and six digits, so 0d9 becomes #00dd99, and
 * that other texts give null.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { parseHexColour } from '../../../src/window/controls/hex-colour.ts'

test('a typed colour has three or six hex digits, with or without a "#"', () => {
  for (const [typed, colour] of [
    ['#0D9488', '#0d9488'],
    [' 0d9 ', '#00dd99'],
    ['##0d9', null],
    ['0d94', null],
    ['teal', null],
    ['', null],
  ] as const) {
    equal(parseHexColour(typed), colour, typed)
  }
})
