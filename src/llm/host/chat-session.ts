import type { AnswerStats, ChatItem } from '../../state/chat-items.ts'
import { type ChatSessionState, llmState } from '../../state/llm-state.ts'
import { appendUnanswered } from '../../state/unanswered-log.ts'
import type { ChatAnswer, ChatTurn, ChatTurnContext, ModelWork } from '../turn/turn-records.ts'
import { continuing } from './continuing.ts'
import { historyWindow } from './history-window.ts'
import { type Chat, clearSavedChat, loadSavedChat, saveChat } from './saved-chat.ts'
import { turnContext } from './turn-context.ts'

/** Answers one question. The turn stands further down the house, so whoever starts the application hands it in. */
export type AnswerChatTurn = (
  context: ChatTurnContext,
  history: readonly ChatTurn[],
  question: string,
  edit?: unknown,
) => Promise<ChatAnswer>

export type ChatSession = ReturnType<typeof createChatSession>

const stoppedText = 'Stopped.'
const failedText = 'Something went wrong generating that answer.'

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

  function showChat() {
    const { history, simplified } = chat
    change({ generatingResult: false, simplifiedChat: simplified, continuing: continuing(history) })
  }

  function begin(next: Chat) {
    conversation = {}
    chat = next
  }

  async function answer(question: string, edit: unknown) {
    const asked = conversation
    const isOver = () => asked !== conversation
    stopControl = new AbortController()
    const { signal } = stopControl
    const questionItem: ChatItem = { type: 'user', message: question }
    const show = (text: string, stats?: AnswerStats) => {
      const item: ChatItem = { type: 'model', message: [{ type: 'text', text }], ...(stats && { stats }) }
      // They could only be asked of the last answer, and every push of the state would carry them along.
      return [...chat.simplified.map(withoutControls), questionItem, item]
    }
    change({
      generatingResult: true,
      simplifiedChat: [...chat.simplified, questionItem],
      draftPrompt: { prompt: '', completion: '' },
    })

    const start = performance.now()
    let given: ChatAnswer
    try {
      given = await answerChatTurn({ ...turnContext(), signal }, chat.history, question, edit)
    } catch (error) {
      console.error('the answer failed', error)
      // Neither kept nor saved: the next answer takes its place.
      const text = signal.aborted ? stoppedText : failedText
      if (!isOver()) change({ generatingResult: false, simplifiedChat: show(text) })
      return
    }
    if (isOver()) return

    const { path, text, tables, followUps, worksheet, leftOut, newTurns, trail, took = noModel } = given
    if (process.env.PIPELINE_DEBUG) console.error(`[pipeline:${path}]`, question, trail)
    const stats = { ...took, totalMs: Math.round(performance.now() - start), path }
    if (signal.aborted) {
      chat = { ...chat, simplified: show(stoppedText, { ...stats, toolCalls: [] }) }
    } else {
      if (path === 'clarify' || path === 'model') appendUnanswered(question, path, text)
      const turns: ChatTurn[] = [...chat.history, { role: 'user', text: question }, ...newTurns]
      chat = {
        history: historyWindow(turns),
        simplified: show(text + notCheckedNote(path) + leftOutNote(leftOut) + tables, {
          ...stats,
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
      const place = chat.history.findLastIndex(({ role }) => role === 'assistant')
      const turn = chat.history[place]
      if (turn?.state) {
        const { query, unchecked, entities, ...state } = turn.state
        const history = chat.history.with(place, { ...turn, state: { ...state, noReferent: true } })
        // A change below the last answer would have nothing left to change.
        chat = { history, simplified: chat.simplified.map(withoutControls) }
      }
      change({ continuing: null, simplifiedChat: chat.simplified })
      saveChat(chat)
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

    setDraftPrompt(prompt: string): void {
      change({ draftPrompt: { prompt, completion: '' } })
    },
  }
}

/** Nearly every answer comes from rules alone. */
const noModel: ModelWork = { ttftMs: 0, tokens: 0, decodeTps: 0, toolCalls: [] }

function withoutControls(item: ChatItem): ChatItem {
  if (item.type === 'user' || !item.stats?.worksheet?.controls.length) return item
  return { ...item, stats: { ...item.stats, worksheet: { ...item.stats.worksheet, controls: [] } } }
}

/** While a checking model is to read each question, and cannot yet, the rules answer alone. */
function notCheckedNote(path: ChatAnswer['path']): string {
  const { rewriter } = llmState.read()
  const isFigure = path === 'query' || path === 'budget' || path === 'briefing'
  if (!rewriter?.enabled || rewriter.status === 'ready' || !isFigure) return ''
  return rewriter.status === 'error'
    ? '\n\nNot double-checked: the checking model could not be loaded (see Settings, Understanding questions).'
    : '\n\nNot double-checked yet: the checking model is still getting ready.'
}

function leftOutNote(currencies: readonly string[]): string {
  if (currencies.length === 0) return ''
  return `\n\nYour accounts in ${currencies.join(' and ')} are not in these figures: Orvel does not add two currencies together.`
}
