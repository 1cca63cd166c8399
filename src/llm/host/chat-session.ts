import { once } from 'node:events'
import type { AnswerStats, ChatItem } from '../../state/chat-items.ts'
import { type ChatSessionState, llmState, type ReaderStatus } from '../../state/llm-state.ts'
import { appendUnanswered } from '../../state/unanswered-log.ts'
import type { GivenAnswer } from '../turn/answering-thread.ts'
import type { ChatTurn, ModelWork } from '../turn/turn-records.ts'
import { continuing } from './continuing.ts'
import { historyWindow } from './history-window.ts'
import { type Chat, clearSavedChat, loadSavedChat, saveChat } from './saved-chat.ts'

/**
 * Answers one question, or gives null when that takes too much computing; `signal` fires when the person stops it. Whoever
 * starts the application hands it in.
 */
export type AnswerChatTurn = (
  context: { signal: AbortSignal },
  history: readonly ChatTurn[],
  question: string,
  edit?: unknown,
) => Promise<GivenAnswer | null>

export type ChatSession = ReturnType<typeof createChatSession>

const pageOfItems = 40
/** The most of a question that is kept. It is refused long before, and a pasted file would come along with each push. */
const longestKept = 2000

const stoppedText = 'Stopped.'
const failedText = 'Something went wrong generating that answer.'
const tooMuchText =
  'That took me too long to work out, so I stopped. Ask it in fewer or other words, or for a shorter time.'

/** The conversation with the ledger that is open. What comes of each call arrives with the pushed state. */
export function createChatSession(answerChatTurn: AnswerChatTurn) {
  let chat: Chat = { history: [], simplified: [] }
  /** Another one for each conversation, so that an answer that comes late knows that its own is over. */
  let conversation = {}
  let stopControl = new AbortController()
  let lastAnswer = Promise.resolve()

  function change(fields: Partial<ChatSessionState>) {
    llmState.change({ chatSession: { ...llmState.read().chatSession, ...fields } })
  }

  /** The conversation as it is seen, with a question on its way and a failure too. */
  let items: readonly ChatItem[] = []
  /** Where the part of it begins that the window has: every push of the state carries it along. */
  let olderItems = 0

  function show(next: readonly ChatItem[], fields: Partial<ChatSessionState> = {}) {
    items = next
    change({ simplifiedChat: items.slice(olderItems), olderItems, ...fields })
  }

  /** By whole pages, for the window draws all messages anew when the first one is another. */
  function showNewest(most: number) {
    const { length } = chat.simplified
    if (length - olderItems > most) olderItems = length - pageOfItems
  }

  function showChat() {
    show(chat.simplified, { generatingResult: false, continuing: continuing(chat.history) })
  }

  function begin(next: Chat) {
    conversation = {}
    chat = next
    olderItems = 0
    showNewest(pageOfItems)
  }

  async function answer(question: string, edit: unknown) {
    const asked = conversation
    const isOver = () => asked !== conversation
    stopControl = new AbortController()
    const { signal } = stopControl
    const questionItem: ChatItem = { type: 'user', message: withoutOverlength(question) }
    // They could only be asked of the last answer, and every push of the state would carry them along.
    const withAnswer = (text: string, stats?: AnswerStats): ChatItem[] => [
      ...chat.simplified.map(withoutControls),
      questionItem,
      { type: 'model', message: [{ type: 'text', text }], ...(stats && { stats }) },
    ]
    showNewest(2 * pageOfItems)
    show([...chat.simplified, questionItem], {
      generatingResult: true,
      draftPrompt: '',
    })

    const start = performance.now()
    const given = await Promise.race([
      answerChatTurn({ signal }, chat.history, question, edit).catch((error) => {
        if (signal.aborted) return null
        console.error('the answer failed', error)
        return 'failed' as const
      }),
      // Whatever the answer waits for, the person does not.
      once(signal, 'abort').then(() => null),
    ])
    if (isOver()) return
    // Neither kept nor saved: the next answer takes its place.
    if (given === 'failed') return show(withAnswer(failedText), { generatingResult: false })

    if (given === null || signal.aborted) {
      chat = { ...chat, simplified: withAnswer(signal.aborted ? stoppedText : tooMuchText) }
    } else {
      const { path, text, tables, followUps, worksheet, leftOut, newTurns, trail, took = noModel } = given
      if (process.env.PIPELINE_DEBUG) console.error(`[pipeline:${path}]`, question, trail)
      if (path === 'clarify' || path === 'model') appendUnanswered(question, path, text)
      const turns: ChatTurn[] = [...chat.history, { role: 'user', text: questionItem.message }, ...newTurns]
      chat = {
        history: historyWindow(turns),
        simplified: withAnswer(text + notCheckedNote(path) + leftOutNote(leftOut) + tables, {
          ...took,
          totalMs: Math.round(performance.now() - start),
          path,
          followUps,
          ...(worksheet && { worksheet }),
        }),
      }
    }
    showChat()
    saveChat(chat)
  }

  return {
    /**
     * Answers a question; those that come meanwhile wait for it, and are forgotten with their conversation. `edit` is what it
     * changes about the last answer, as the lists below that one offered it.
     */
    prompt(question: string, edit?: unknown): Promise<void> {
      const asked = conversation
      const given = lastAnswer
        .then(() => (asked === conversation ? answer(question, edit) : undefined))
        .finally(() => llmState.read().chatSession.generatingResult && change({ generatingResult: false }))
      // The window hears of a failure; the next question does not.
      lastAnswer = given.catch(() => {})
      return given
    },

    stopActivePrompt(): void {
      stopControl.abort()
    },

    /** The next question stands alone. */
    clearReferent(): void {
      // What was said stays, without what the answers left behind.
      const history = chat.history.map(({ role, text }) => ({ role, text }))
      // A change below the last answer would have nothing left to change.
      chat = { history, simplified: chat.simplified.map(withoutControls) }
      // With a question that is on its way.
      show(items.map(withoutControls), { continuing: null })
      saveChat(chat)
    },

    /** Gives the window more of what was said before, until the next question. */
    showOlderChat(): void {
      olderItems = Math.max(0, olderItems - pageOfItems)
      show(items)
    },

    /** Forgets the conversation. An answer that is on its way is dropped. */
    resetChatHistory(): void {
      stopControl.abort()
      begin({ history: [], simplified: [] })
      clearSavedChat()
      showChat()
    },

    /** Brings back the conversation of the last time. From here on questions are taken. */
    restoreChat(): void {
      const saved = loadSavedChat()
      if (saved) begin({ ...saved, history: historyWindow(saved.history) })
      change({ loaded: true })
      showChat()
    },

    setDraftPrompt(draftPrompt: string): void {
      change({ draftPrompt })
    },
  }
}

function withoutOverlength(question: string): string {
  return question.length > longestKept ? `${question.slice(0, longestKept)}…` : question
}

/** Nearly every answer comes from rules alone. */
const noModel: ModelWork = { ttftMs: 0, tokens: 0, decodeTps: 0, toolCalls: [] }

function withoutControls(item: ChatItem): ChatItem {
  if (item.type === 'user' || !item.stats?.worksheet?.controls.length) return item
  return { ...item, stats: { ...item.stats, worksheet: { ...item.stats.worksheet, controls: [] } } }
}

/** While the model that reads each message besides the rules is not there, they answer alone. */
function notCheckedNote(path: GivenAnswer['path']): string {
  const { status } = llmState.read().rewriter
  const isFigure = path === 'query' || path === 'budget' || path === 'briefing'
  return (isFigure && notChecked[status]) || ''
}

const notLoaded =
  '\n\nNot double-checked: the checking model could not be loaded (see Settings, Understanding questions).'
const notChecked: Partial<Record<ReaderStatus['status'], string>> = {
  loading: '\n\nNot double-checked yet: the checking model is still getting ready.',
  error: notLoaded,
  damaged: notLoaded,
}

function leftOutNote(currencies: readonly string[]): string {
  if (currencies.length === 0) return ''
  return `\n\nYour accounts in ${currencies.join(' and ')} are not in these figures: Orvel does not add two currencies together.`
}
