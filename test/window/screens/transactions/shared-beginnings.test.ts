/*
 * Checks how much of a name can be cut off because others begin alike, with and without spaces
 * between words.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { sharedBeginnings } from '../../../../src/window/screens/transactions/shared-beginnings.ts'

test('what names begin with alike ends before the word that tells them apart', () => {
  const names = [
    ...['Cong Ty Cap Nuoc Ben Thanh', 'Cong Ty Cap Nuoc Binh An', 'Cong Ty Cap Nuoc'],
    ...['Amazon Marketplace', 'Amazon Prime', 'Cap Nuoc Cong Ty', 'Amazon Prime'],
    ...['三井住友カード株式会社引落東京', '三井住友カード株式会社引落大阪'],
  ]
  const apart = Array.from(sharedBeginnings(names), ([name, length]) => name.slice(length))
  // A name that is itself the shared beginning keeps its last word, Nuoc, and the Amazon names get
  // no entry at all.
  deepEqual(apart.sort(), ['Ben Thanh', 'Binh An', 'Nuoc', '大阪', '東京'])
})
