/*
 * Draws the chat column, either folded into a strip with one button or open with its feed,
 * question box and footer. The state of the questions is held by the outer component and handed
 * down, so the open part can be unmounted without losing it. The conversation itself is read from
 * the app state. Presses go out through `mainRpc` without waiting for a result, and what they
 * change is seen once that state changes. The focus is steered through the shared `questionBox`
 * handle, because many of the buttons vanish or become disabled when they are pressed.
 */
import { Bug, ChevronLeft, ChevronRight, SquarePen } from 'lucide-react'
import { useCallback } from 'react'
import { useAppState } from '../app-state.ts'
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { IconButton } from '../controls/IconButton.tsx'
import { mainRpc } from '../main-rpc.ts'
import { useStore } from '../store.ts'
import { uiMonthLabel } from '../texts/dates.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { ChatHistory } from './ChatHistory.tsx'
import './chat.css'
import { EmptyChat } from './EmptyChat.tsx'
import { ModelState } from './ModelState.tsx'
import { modelStage } from './model-stage.ts'
import { QuestionBox } from './QuestionBox.tsx'
import type { QuestionEdit } from './question-sender.ts'
import { questionBox, railStore, toggleRail } from './rail.ts'
import { type ScreenContext, screenContext } from './screen-context.ts'
import { useFollowEnd } from './use-follow-end.ts'
import { useOlderMessages } from './use-older-messages.ts'
import { useQuestions } from './use-questions.ts'

type Props = { onFeedback(): void }

/** The chat beside the page, or the strip that it is folded into. */
export function ChatRail({ onFeedback }: Props) {
  // Both stores and the questions are read before the first return, since React needs the same
  // hooks in the same order on every render.
  const context = useStore(screenContext, (current) => current)
  const isOpen = useStore(railStore, (rail) => rail.isOpen)
  // Here, so that an answer on its way outlives the folding.
  const questions = useQuestions()
  // Before the ledger is known, it would flash open over an empty one.
  if (!context) return null
  if (isOpen) return <OpenRail context={context} questions={questions} onFeedback={onFeedback} />
  const texts = uiTexts.chat
  return (
    <aside className="rail folded">
      <button type="button" title={texts.openTitle} aria-label={texts.open} onClick={unfoldRail}>
        <ChevronLeft className="icon" />
      </button>
    </aside>
  )
}

function OpenRail(props: Props & { context: ScreenContext; questions: ReturnType<typeof useQuestions> }) {
  const { context, questions, onFeedback } = props
  const { ask, error, dismissError } = questions
  const texts = uiTexts.chat
  const items = useAppState((state) => state.chatSession.simplifiedChat)
  const isAnswering = useAppState((state) => state.chatSession.generatingResult)
  const olderItems = useAppState((state) => state.chatSession.olderItems)
  // The count covers the whole conversation, not just what is drawn. Drawing 20 older messages
  // turns 40 + 10 into 20 + 30, still 50, while a new message makes it 51. So a change of this
  // number means growth at the end, not at the top.
  const feed = useFollowEnd(olderItems + items.length)
  useOlderMessages(feed, olderItems)
  const month = uiMonthLabel(context.month)

  /** Asks what was pressed. That goes as soon as the question stands, so the box takes the focus. */
  const askPressed = useCallback(
    (text: string, edit?: QuestionEdit) => {
      // A question that did not go out leaves the focus where it was. The callback stays the same
      // as long as `ask` does, which the memoised ChatHistory needs in order to skip drawing
      // again.
      if (ask(text, edit)) questionBox.current?.focus()
    },
    [ask],
  )

  return (
    <aside className="rail" aria-label={texts.ask}>
      <header>
        <h2>{texts.ask}</h2>
        <small>{context.hasRows ? fillTemplate(texts.contextMonth, { month }) : texts.contextNone}</small>
        <button
          type="button"
          className="button quiet"
          title={texts.newChatTitle}
          disabled={items.length === 0}
          onClick={() => {
            // The stop is sent ahead of the reset. Each has its own catch, so a stop that fails
            // does not hold back the reset.
            mainRpc.stopActivePrompt().catch(() => {})
            mainRpc.resetChatHistory().catch(() => {})
            // This button is disabled once the conversation is empty, so the focus must not stay
            // on it.
            questionBox.current?.focus()
          }}
        >
          <SquarePen className="icon" />
          {texts.newChat}
        </button>
        <IconButton icon={ChevronRight} label={texts.hide} title={texts.hide} onClick={foldRail} />
      </header>
      <div ref={feed} className="feed">
        <ModelState />
        {/* Answers are read out, each when it is complete. What is offered changes with every screen. */}
        <div role="log" aria-live={items.length > 0 ? 'polite' : 'off'} aria-busy={isAnswering}>
          {items.length > 0 ? (
            <ChatHistory items={items} olderItems={olderItems} isAnswering={isAnswering} onAsk={askPressed} />
          ) : (
            <EmptyChat context={context} onAsk={askPressed} />
          )}
          <ErrorLine text={error}>
            <button
              type="button"
              className="link"
              onClick={() => {
                dismissError()
                questionBox.current?.focus()
              }}
            >
              {texts.dismiss}
            </button>
          </ErrorLine>
        </div>
      </div>
      <QuestionBox
        placeholder={context.hasRows ? fillTemplate(texts.placeholderMonth, { month }) : texts.placeholder}
        onAsk={ask}
      />
      <ContinuingLine />
      <footer>
        <Provenance />
        <IconButton icon={Bug} label={texts.sendFeedback} title={texts.sendFeedback} onClick={onFeedback} />
      </footer>
    </aside>
  )
}

/** Opens the chat from its strip. Beside Help, that holds for Help alone. */
function unfoldRail() {
  // The toggle has to come first: the strip has no question box, so there would be nothing to
  // focus before it.
  toggleRail()
  questionBox.current?.focus()
}

/** Folds the chat, and leaves the focus on what opens it again. */
function foldRail() {
  toggleRail()
  // The pressed button goes away with the open rail. The selector matches only the strip's own
  // button, and nothing happens if the strip is not there.
  document.querySelector<HTMLElement>('.rail.folded > button')?.focus()
}

/** What the next question is read against. */
function ContinuingLine() {
  const texts = uiTexts.chat
  const continuing = useAppState((state) => state.chatSession.continuing)
  if (!continuing) return null
  return (
    <p className="continuing" title={texts.continuingTitle}>
      <span>{fillTemplate(texts.continuing, { what: continuing })}</span>
      <button
        type="button"
        className="link"
        onClick={() => {
          // The line disappears when `continuing` is emptied, and this button with it, so the
          // focus moves to the box.
          mainRpc.clearReferent().catch(() => {})
          questionBox.current?.focus()
        }}
      >
        {texts.continuingClear}
      </button>
    </p>
  )
}

/** Where questions are answered, and what leaves the machine. */
function Provenance() {
  const { connected, local, notReady } = uiTexts.chat.provenance
  const isConnected = useAppState((state) => state.connected)
  const stage = useAppState(modelStage)
  const name = useAppState((state) => state.model.name)
  // A halted stage does not count as starting: the text then still says connected or local, and
  // only the dot lacks its `pos` class.
  const isStarting = stage === 'downloading' || stage === 'loading'
  return (
    <>
      <i className={stage === 'ready' ? 'state pos' : 'state'} />
      <small title={name}>{isStarting ? notReady : isConnected ? connected : local}</small>
    </>
  )
}
