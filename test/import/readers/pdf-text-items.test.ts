import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { textItems } from '../../../src/import/readers/pdf-text-items.ts'

type Printed = [x: number, y: number, str: string]

/** The texts as they are read, one below the other and from left to right. */
function inOrder(texts: Printed[], [a, b]: [number, number] = [10, 0]) {
  const items = texts.map(([x, y, str]) => ({ str, transform: [a, b, -b, a, x, y], width: 20, height: 10 }))
  return textItems(items)
    .sort((one, other) => other.y - one.y || one.x - other.x)
    .map(({ str }) => str)
}

test('a page is read as it is written', () => {
  const hebrew: Printed[] = [
    [10, 50, '12.50'],
    [100, 50, 'תיאור'],
    [200, 50, '04/03/2024'],
  ]
  deepEqual(inOrder(hebrew), ['04/03/2024', 'תיאור', '12.50'])
  // It lies on its side.
  deepEqual(
    inOrder(
      [
        [50, 10, 'a'],
        [50, 90, 'b'],
        [70, 10, 'c'],
      ],
      [0, 10],
    ),
    ['a', 'b', 'c'],
  )
  // A text that is printed twice to look bold is one text, two equal amounts are two.
  deepEqual(
    inOrder([
      [10, 50, '5.00'],
      [10.3, 50, '5.00'],
      [90, 50, '5.00'],
    ]),
    ['5.00', '5.00'],
  )
  // Some fonts name the form of a letter in place of the letter.
  deepEqual(inOrder([[10, 50, '⻘１２']]), ['青12'])
})
