import { isFields } from '../../bridge/fields.ts'
import { getSetting, setSetting } from '../../budget/ledger/settings.ts'
import type { AnswerPart, ChatItem, WorksheetSummary } from '../../state/chat-items.ts'
import { packageRecord } from '../../state/package-record.ts'
import type { ChatTurn } from '../turn/turn-records.ts'
import { isListOf, savedState } from './saved-state.ts'

/** The conversation as the next question hears it, and as it is shown. */
export type Chat = { history: ChatTurn[]; simplified: ChatItem[] }

const settingsKey = 'chat:v1'
const formatVersion = 1
const itemLimit = 60

/** Keeps the chat in the ledger that it is about. A failure is logged, and the conversation goes on. */
export function saveChat({ history, simplified }: Chat): void {
  const saved = {
    v: formatVersion,
    app: packageRecord.version,
    history,
    simplified: simplified.slice(-itemLimit),
  }
  try {
    setSetting(settingsKey, JSON.stringify(saved))
  } catch (error) {
    console.error('saving the chat failed', error)
  }
}

export function clearSavedChat(): void {
  try {
    setSetting(settingsKey, '')
  } catch {
    // The ledger cannot be written; the next chat that is saved takes its place.
  }
}

/** The chat that was saved last, piece by piece as far as it holds; null without one. */
export function loadSavedChat(): Chat | null {
  try {
    return parseSavedChat(getSetting(settingsKey))
  } catch {
    return null
  }
}

/** Null for a text that is no saved chat of this format. */
export function parseSavedChat(text: string | null): Chat | null {
  const saved = readJson(text)
  if (!isFields(saved) || saved.v !== formatVersion) return null
  if (!Array.isArray(saved.history) || !Array.isArray(saved.simplified)) return null
  return { history: saved.history.flatMap(savedTurn), simplified: saved.simplified.flatMap(savedItem) }
}

function readJson(text: string | null): unknown {
  try {
    return JSON.parse(text || 'null')
  } catch {
    return null
  }
}

function savedTurn(saved: unknown): ChatTurn[] {
  if (!isFields(saved) || typeof saved.text !== 'string') return []
  const role = (['user', 'assistant', 'tool'] as const).find((each) => each === saved.role)
  if (!role) return []
  const state = savedState(saved.state)
  const { text, offers } = saved
  return [{ role, text, ...(state && { state }), ...(isTexts(offers) && { offers }) }]
}

function savedItem(saved: unknown): ChatItem[] {
  if (!isFields(saved)) return []
  const { type, message } = saved
  if (type === 'user') return typeof message === 'string' ? [{ type, message }] : []
  if (type !== 'model' || !Array.isArray(message)) return []
  const item: ChatItem = { type, message: message.filter(isPart) }
  return [isFields(saved.stats) ? { ...item, stats: savedStats(saved.stats) } : item]
}

function isPart(part: unknown): part is AnswerPart {
  if (!isFields(part) || typeof part.text !== 'string') return false
  return part.type === 'text' || (part.type === 'segment' && typeof part.segmentType === 'string')
}

function savedStats({ followUps, worksheet, toolCalls, ...rest }: Record<string, unknown>) {
  return {
    ...rest,
    ...(isTexts(followUps) && { followUps }),
    ...(isSummary(worksheet) && { worksheet }),
    toolCalls: Array.isArray(toolCalls) ? toolCalls.filter((call) => hasTexts(call, 'name')) : [],
  } as Extract<ChatItem, { type: 'model' }>['stats']
}

function isSummary(value: unknown): value is WorksheetSummary {
  const isOption = (option: unknown) =>
    hasTexts(option, 'label', 'ask') && hasTexts((option as { edit: unknown }).edit, 'op')
  return (
    isFields(value) &&
    isListOf(value.chips, (chip) => hasTexts(chip, 'key', 'label')) &&
    isListOf(
      value.controls,
      (control) => hasTexts(control, 'key') && isListOf((control as { options: unknown }).options, isOption),
    )
  )
}

function isTexts(value: unknown): value is string[] {
  return isListOf(value, (each) => typeof each === 'string')
}

function hasTexts(record: unknown, ...fields: string[]): boolean {
  return isFields(record) && fields.every((field) => typeof record[field] === 'string')
}
