/*
 * Compares whole mail bodies, with and without extra parts: the message loses the spaces around
 * it, and a list of questions without lines leaves out its heading too.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { buildFeedbackMail } from '../../src/window/feedback-mail.ts'

test('a feedback mail holds what was ticked, and no heading over nothing', () => {
  const message = ' Hello \n'
  const asked = (...lines: string[]) => ({ heading: 'Not answered:', lines })
  for (const [parts, body] of [
    [{}, 'Hello\n'],
    [{ context: 'Version 1', questions: asked() }, 'Hello\n\n---\nVersion 1\n'],
    [{ questions: asked('Why?', 'How? (x3)') }, 'Hello\n\nNot answered:\n- Why?\n- How? (x3)\n'],
  ] as const) {
    equal(buildFeedbackMail({ kind: 'other', message, ...parts }).body, body)
  }
})
