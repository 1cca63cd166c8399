/*
 * Holds the text being typed and sends it off as a question. Each change is kept locally, so
 * typing shows at once, and is also reported as the draft; the draft in the app state then yields
 * the ghost text that Tab takes over. Other parts of the chat reach the box through the
 * `questionBox` handle, which exists only while the box is mounted.
 */
import { ArrowUp, Square } from 'lucide-react'
import { type KeyboardEvent, useImperativeHandle, useRef, useState } from 'react'
import { useAppState } from '../app-state.ts'
import { firstPress } from '../controls/first-press.ts'
import { mainRpc } from '../main-rpc.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { ghostText, shownGhost, takenGhost } from './ghost.ts'
import { questionBox } from './rail.ts'

type Props = {
  placeholder: string
  /** Gives whether the question went out. */
  onAsk(text: string): boolean
}

/** The box that a question is typed into. It grows with the text. */
export function QuestionBox({ placeholder, onAsk }: Props) {
  const texts = uiTexts.chat
  const field = useRef<HTMLTextAreaElement>(null)
  const [typed, setTyped] = useState('')
  const isReady = useAppState((state) => state.chatSession.loaded)
  const isAnswering = useAppState((state) => state.chatSession.generatingResult)
  const draft = useAppState(({ chatSession }) => chatSession.draftPrompt)
  const ghost = ghostText(draft, typed)

  // Typing, Tab, clearing and the handle all go through here, so that the field and the reported
  // draft do not drift apart.
  function change(text: string) {
    setTyped(text)
    // What comes of it arrives with the state.
    mainRpc.setDraftPrompt(text).catch(() => {})
  }

  function submit() {
    const question = typed.trim()
    // The text is cleared only if the question went out; otherwise it stays for another try. Enter
    // gets here even during an answer, when the button is disabled, so `onAsk` has the last word.
    if (question && onAsk(question)) change('')
  }

  // There is no dependency list, so the handle is renewed with each render and `restore` sees the
  // current `typed`.
  useImperativeHandle(questionBox, () => ({
    focus: () => field.current?.focus(),
    setText(text) {
      change(text)
      field.current?.focus()
    },
    restore(text) {
      // What has been typed meanwhile wins over the restored text, and the caller learns of it by
      // the false. Blanks alone do not count as typed.
      if (typed.trim()) return false
      change(text)
      return true
    },
  }))

  function onKeyDown(event: KeyboardEvent) {
    // Japanese being composed needs these keys itself.
    if (event.nativeEvent.isComposing) return
    const { key, shiftKey, ctrlKey, metaKey, altKey } = event
    if (key === 'Escape') field.current?.blur()
    if (key === 'Enter' && !shiftKey) {
      event.preventDefault()
      // A held Enter is still kept from adding lines, but only its first press submits.
      if (!event.repeat) submit()
    }
    // Without a ghost, or with a modifier such as Shift, Tab keeps moving the focus as usual.
    if (key === 'Tab' && ghost && !(shiftKey || ctrlKey || metaKey || altKey)) {
      event.preventDefault()
      change(typed + takenGhost(ghost))
    }
  }

  return (
    <div className="question field">
      <div className="typing">
        <textarea
          ref={field}
          rows={1}
          spellCheck
          autoComplete="off"
          aria-label={placeholder}
          placeholder={ghost ? '' : placeholder}
          disabled={!isReady}
          value={typed}
          onChange={(event) => change(event.target.value)}
          onKeyDown={onKeyDown}
        />
        {ghost && (
          <p className="ghost">
            <span>{typed}</span>
            {shownGhost(ghost)} <kbd>{texts.tab}</kbd>
          </p>
        )}
      </div>
      <button
        type="button"
        className="send"
        title={texts.send}
        aria-label={texts.send}
        disabled={!isReady || isAnswering || !typed.trim()}
        onClick={submit}
      >
        <ArrowUp className="icon" />
      </button>
      {isAnswering && (
        // It comes up over Send, where the second press of a double click would land.
        <button
          type="button"
          className="send stop"
          title={texts.stop}
          aria-label={texts.stop}
          onClick={firstPress(() => {
            mainRpc.stopActivePrompt().catch(() => {})
            // The stop button goes away when the answer ends, so the focus is put back in the
            // field.
            field.current?.focus()
          })}
        >
          <Square className="icon" />
        </button>
      )}
    </div>
  )
}
