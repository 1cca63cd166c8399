import { uiTexts } from './ui-language.ts'

/** What a failure says to the person, whatever was thrown. */
export function errorText(error: unknown): string {
  const { somethingWrong, somethingWrongRetry } = uiTexts.analysis.bits
  if (error === undefined || error === null) return somethingWrong
  if (typeof error === 'string') return error
  const { message, error: text } = Object(error)
  const said = typeof message === 'string' ? message.replace(/^Error:\s*/, '') : ''
  if (said.trim()) return said
  return typeof text === 'string' ? text : somethingWrongRetry
}
