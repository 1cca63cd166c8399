/*
 * Checks how the parts of a streamed answer are joined into a list, and that joining returns a new
 * list.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { type AnswerPart, appendChatItem } from '../../src/state/chat-items.ts'

const thought = (text: string, endTime?: string): AnswerPart => ({
  type: 'segment',
  segmentType: 'thought',
  text,
  ...(endTime && { endTime }),
})
const text = (words: string): AnswerPart => ({ type: 'text', text: words })

test('a streamed answer grows by joining each part to the one it goes on from', () => {
  const comment = { ...thought('!'), segmentType: 'comment' } as AnswerPart
  // An empty text adds nothing and does not part its neighbours, so "a" and "b" become one
  // thought. That thought takes the end time of "b" and is thereby closed, so "c" starts another.
  // Segments of different types stay apart.
  for (const [streamed, expected] of [
    [[text('')], []],
    [[text('Hel'), text('lo')], [text('Hello')]],
    [
      [thought('a'), text(''), thought('b', '10:00'), thought('c')],
      [thought('ab', '10:00'), thought('c')],
    ],
    [
      [thought('a'), comment, text('b')],
      [thought('a'), comment, text('b')],
    ],
  ]) {
    deepEqual(
      streamed.reduce<AnswerPart[]>((parts, part) => appendChatItem(parts, part), []),
      expected,
    )
  }
})

test('the list before it stays as it was', () => {
  const before = [text('Hel')]
  appendChatItem(before, text('lo'))
  deepEqual(before, [text('Hel')])
})
