/*
 * Checks that `decodeDosText` finds the code page from the bytes alone, as no hint is passed.
 * Writing the strings as latin1 turns each `\x` escape into exactly one byte, so the same Spanish
 * words can be given in two code pages and must decode alike.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { decodeDosText } from '../../../src/import/readers/dos-text.ts'

test('national letters are read in the code pages of Windows and of DOS', () => {
  for (const [written, text] of [
    ['N\xd3MINA ESPA\xd1A, caf\xe9 M\xe1laga', 'NÓMINA ESPAÑA, café Málaga'],
    ['N\xe0MINA ESPA\xa5A, caf\x82 M\xa0laga', 'NÓMINA ESPAÑA, café Málaga'],
    ['P\x9dATNO\x97\x8f \xbeabka \x9d\xa2d\xab', 'PŁATNOŚĆ żabka Łódź'],
    ['\xfceznictv\xa1 Dvo\xfd\xa0k', 'Řeznictví Dvořák'],
    ['Padaria S\xe3o Jo\xe3o', 'Padaria São João'],
  ])
    equal(decodeDosText(Buffer.from(written, 'latin1')), text)
})
