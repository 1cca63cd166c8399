import { saysTimeout } from '../../bridge/rpc-messages.ts'
import { uiTexts } from './ui-language.ts'

/** What a failure says to the person, whatever was thrown. */
export function errorText(error: unknown): string {
  const { somethingWrong, somethingWrongRetry, stillRunning } = uiTexts.analysis.bits
  if (error === undefined || error === null) return somethingWrong
  if (typeof error === 'string') return error
  // The browser speaks to programmers, in English.
  if (error instanceof DOMException) return somethingWrongRetry
  const { message, error: text } = Object(error)
  const said = typeof message === 'string' ? message.replace(/^Error:\s*/, '') : ''
  // What was asked for goes on, and doing it again could write it twice.
  if (saysTimeout(said)) return stillRunning
  if (said.trim()) return said
  return typeof text === 'string' ? text : somethingWrongRetry
}
