/*
 * Checks whether a word in Latin letters is a way to say a Japanese name, written in kana, kanji
 * or a mix with Latin letters.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { isSpokenAs } from '../../../src/llm/reader/japanese-names.ts'

test('a Japanese name is found by how it sounds in Latin letters', () => {
  // The company form 株式会社 in the last name is not part of what has to be spoken.
  for (const [latin, name] of [
    ...[
      ['starbucks', 'スターバックス'],
      ['aeon', 'イオン'],
      ['tohocinemas', 'toho シネマズ'],
    ],
    ...[
      ['yoshinoya', '吉野家'],
      ['seiyu', '西友'],
      ['torikizoku', '鳥貴族'],
      ['shimbashisakaba', '新橋酒場'],
    ],
    ...[
      ['hokkaidodenryoku', '北海道電力'],
      ['tokyogas', '東京ガス'],
      ['minatoshoji', '株式会社ミナト商事'],
    ],
  ])
    equal(isSpokenAs(latin, name), true, latin)
  // A partial reading is not enough: "tokyo" covers only the first half of 東京電力. "Sake" is a real
  // reading of 酒 and is still refused.
  for (const [latin, name] of [
    ['doctor', 'ドトール'],
    ['sake', '酒'],
    ['tokyo', '東京電力'],
    ['stores', '西友'],
  ])
    equal(isSpokenAs(latin, name), false, latin)
})
