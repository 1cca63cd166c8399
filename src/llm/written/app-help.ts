import { embedText, plainPhrase } from '../host/embedding.ts'
import { nearestPhrases, phraseBank } from '../host/phrase-bank.ts'
import { type HelpEntry, helpEntries } from './help-entries.ts'
import { asksForFigure, asksOfSpending, howToPattern, isAboutTheApp } from './help-questions.ts'
import type { Mode } from './written-answer.ts'

/** How near a question must be to an example, and by how much nearer than to those of any other entry. */
export const appHelpThreshold = 0.76
export const appHelpMargin = 0.03

/** For a question on how something is done here that no entry answers. */
export const noHelpNoteText =
  'There is no written note on that. The screens are Spending, Transactions, Categories, Analysis and Habits; Settings, Data & export, Send feedback and Start fresh are in the sidebar; the chat is Ask Orvel on the right. Ask about the screen or the action by its name and I will say where it is if I know.'

/** What the written help says to a question, found by its wording; null for all else. */
export function appHelpAnswer(question: string, mode: Mode): string | null {
  if (isNoHelpQuestion(question) || !(howToPattern.test(question) || isAboutTheApp(question))) return null
  const entry = entryFor(question)
  return entry && suits(entry, question) ? textOf(entry, mode) : null
}

/** The same for a text in any form, "hide the sidebar", where no figure answers it. */
export function helpInAnyForm(question: string, mode: Mode, { mayBeFigure = true } = {}): string | null {
  const entry = isNoHelpQuestion(question) ? undefined : entryFor(question)
  return entry && (mayBeFigure || !entry.isFigure) ? textOf(entry, mode) : null
}

function entryFor(question: string): HelpEntry | undefined {
  return helpEntries.find(({ test, except }) => test.test(question) && !except?.test(question))
}

/** The same found by meaning; null also where no vector is to be had, or where two entries are about as near. */
export async function matchAppHelp(question: string, mode: Mode, threshold: number): Promise<string | null> {
  const vector = isNoHelpQuestion(question) ? null : await embedText(question)
  const bank = vector && phraseBank('help')
  if (!bank) return null
  const phrases = nearestPhrases(bank, vector, bank.phrases.length)
  const [best] = phrases
  const other = phrases.find(({ label }) => label !== best.label)
  if (best.score < threshold || (other && best.score - other.score < appHelpMargin)) return null
  const entry = helpEntries[best.label]
  return suits(entry, question) ? textOf(entry, mode) : null
}

/** What the answers tell people to ask. */
const offered = new Set(
  helpEntries
    .flatMap(({ answer }) => (typeof answer === 'string' ? answer : Object.values(answer)))
    .flatMap((text) => text.match(/"[^"]+\?"/g) ?? [])
    .map((question) => plainPhrase(question.slice(1, -1))),
)

/** In a pasted page the tests would look for long, and find something. */
const longestQuestion = 400

function isNoHelpQuestion(question: string): boolean {
  return (
    question.length > longestQuestion || offered.has(plainPhrase(question)) || asksOfSpending.test(question)
  )
}

function suits({ isFigure }: HelpEntry, question: string): boolean {
  return !isFigure || !asksForFigure.test(question)
}

function textOf({ answer }: HelpEntry, mode: Mode): string {
  return typeof answer === 'string' ? answer : answer[mode]
}
