import fs from 'node:fs'
import { pathBesideLedger } from './data-folder.ts'

/** Whether the chat asked back, or left the question to the model alone. */
type UnansweredPath = 'clarify' | 'model'

type UnansweredItem = {
  /** As it was worded last. */
  question: string
  path: UnansweredPath
  count: number
  /** When it was last asked, as an ISO time; nothing when that is not known. */
  lastAt: string
}

export type UnansweredList = {
  /** The questions asked last, each once. */
  items: UnansweredItem[]
  /** How many times the chat had no answer at all. */
  total: number
}

const unansweredLimit = 50

/** The questions stay beside the ledger, and are never sent anywhere. */
const logFile = () => pathBesideLedger('gaps.jsonl')

/** Notes a question that the chat could not answer, with what it offered when it asked back. */
export function appendUnanswered(question: string, path: UnansweredPath, offered?: string) {
  const file = logFile()
  const trimmed = question.trim()
  if (!file || trimmed === '') return
  const line = { at: new Date().toISOString(), question: trimmed, path, offered: offered || undefined }
  try {
    fs.appendFileSync(file, `${JSON.stringify(line)}\n`)
  } catch {
    // The chat's answer matters more than this note.
  }
}

/** The questions noted so far, the one asked last first. Capital letters make no difference. */
export function listUnansweredQuestions(limit = unansweredLimit): UnansweredList {
  const questions = new Map<string, UnansweredItem & { line: number }>()
  let total = 0
  for (const [line, text] of readLog().split('\n').entries()) {
    const asked = readLine(text)
    if (!asked) continue
    total++
    const key = asked.question.toLowerCase()
    const known = questions.get(key)
    const count = (known?.count ?? 0) + 1
    const isLatest = !known || asked.lastAt >= known.lastAt
    questions.set(key, isLatest ? { ...asked, count, line } : { ...known, count })
  }
  const items = [...questions.values()]
    .sort((one, other) => compareText(other.lastAt, one.lastAt) || other.line - one.line)
    .slice(0, limit)
    .map(({ line, ...item }) => item)
  return { items, total }
}

/** Deletes the questions noted so far. */
export function deleteUnansweredLog() {
  const file = logFile()
  if (!file) return
  try {
    fs.rmSync(file, { force: true })
  } catch {
    // The list that is read next shows that they are still there.
  }
}

function readLog(): string {
  const file = logFile()
  if (!file) return ''
  try {
    return fs.readFileSync(file, 'utf8')
  } catch {
    return ''
  }
}

function readLine(text: string): Omit<UnansweredItem, 'count'> | null {
  try {
    const { at, question, path } = JSON.parse(text)
    if (typeof question !== 'string' || question.trim() === '') return null
    return {
      question: question.trim(),
      path: path === 'model' ? 'model' : 'clarify',
      lastAt: typeof at === 'string' ? at : '',
    }
  } catch {
    // An empty line, or one that a crash cut short.
    return null
  }
}

function compareText(one: string, other: string): number {
  return one < other ? -1 : Number(one > other)
}
