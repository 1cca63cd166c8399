/*
 * Feeds errorText what code may throw, from nothing at all to plain objects, and checks the
 * sentence that comes out.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { timeoutError } from '../../../src/bridge/rpc-messages.ts'
import { errorText } from '../../../src/window/texts/error-text.ts'

test('whatever was thrown says something to the person', () => {
  const retry = 'Something went wrong. Try again.'
  // "Error: " is cut only from the start. A blank message gives way to the error field, and a
  // message with words goes before it. A DOMException's own words are not shown, and a number,
  // even inside an object, gives the general text.
  for (const [thrown, text] of [
    [null, 'Something went wrong.'],
    [undefined, 'Something went wrong.'],
    ['No room on the disk.', 'No room on the disk.'],
    [new Error('Error: The ledger is read-only.'), 'The ledger is read-only.'],
    [new Error('No such Error: 5'), 'No such Error: 5'],
    [new Error(''), retry],
    [new DOMException('The quota has been exceeded.', 'QuotaExceededError'), retry],
    [new Error('Error: '), retry],
    [
      timeoutError('budget'),
      'This takes longer than usual and may still finish. Look whether it has before you try again.',
    ],
    [{ message: ' ', error: 'The file is empty.' }, 'The file is empty.'],
    [{ message: 'Said first.', error: 'Said second.' }, 'Said first.'],
    [{ error: 5 }, retry],
    [5, retry],
  ] as const) {
    equal(errorText(thrown), text)
  }
})
