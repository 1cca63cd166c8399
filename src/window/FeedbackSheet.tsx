/*
 * Shows a form for feedback and, once a draft was opened or copied, a closing message in its
 * place. The choices on the form are plain state, and from them each draw builds one `feedback`
 * record, which both the mail link and the copied text are made from. Both buttons go through
 * `attempt`, which decides whether the closing message appears. What would be attached is shown
 * under its checkbox before anything leaves the form.
 */
import { Shield } from 'lucide-react'
import { useId, useState } from 'react'
import { feedbackAddress } from '../bridge/build-settings.ts'
import { useAppState } from './app-state.ts'
import { Checkbox } from './controls/Checkbox.tsx'
import { ErrorLine } from './controls/ErrorLine.tsx'
import { Sheet } from './controls/Sheet.tsx'
import { Tabs } from './controls/Tabs.tsx'
import { takeFocus } from './controls/take-focus.ts'
import { buildFeedbackMail, type Feedback, feedbackKinds, feedbackMailLink } from './feedback-mail.ts'
import { mainRpc } from './main-rpc.ts'
import { fillTemplate, pluralize } from './texts/templates.ts'
import { uiTexts } from './texts/ui-language.ts'
import { useAnswer } from './use-answer.ts'
import { useSingleFlight } from './use-single-flight.ts'

/** Feedback as a draft in the person's own mail program, or copied. Nothing is sent from here. */
export function FeedbackSheet({ onClose }: { onClose(): void }) {
  const texts = uiTexts.common.feedback
  // Names both the tabs and the text area for screen readers, as neither has a caption of its own.
  const captionId = useId()
  const version = useAppState((state) => state.appVersion)
  const machine = useAppState((state) => state.appMachine)
  // Without an answer the list counts as empty below, and the checkbox for the questions is not
  // drawn.
  const unanswered = useAnswer(() => mainRpc.unansweredList())
  const [kind, setKind] = useState<Feedback['kind']>('bug')
  const [message, setMessage] = useState('')
  const [hasContext, setHasContext] = useState(true)
  // Starts unticked, unlike the context: the person's own questions go along only when asked for.
  const [hasQuestions, setHasQuestions] = useState(false)
  const [outcome, setOutcome] = useState<'mail' | 'copy' | null>(null)
  const { error, run } = useSingleFlight()

  // An empty version or machine reads as 'unknown', so the line keeps its form.
  const context = `Orvel Local ${version || 'unknown'} · ${machine || 'unknown'}`
  // A question asked three times ends in "(x3)"; one asked once stands as it is.
  const questionLines = (unanswered?.items ?? []).map(({ question, count }) =>
    count > 1 ? `${question} (x${count})` : question,
  )
  const questions = { heading: texts.questionsHeading, lines: questionLines }
  // Null leaves a part out. The record follows the checkboxes, so what is unticked never reaches
  // the mail or the clipboard.
  const feedback: Feedback = {
    kind,
    message,
    context: hasContext ? context : null,
    questions: hasQuestions ? questions : null,
  }
  // Spaces at the ends do not count: " ok " has two characters and keeps both buttons disabled,
  // "bug" has three and enables them.
  const isTooShort = message.trim().length <= 2

  async function attempt(result: 'mail' | 'copy', action: () => Promise<unknown>) {
    // The form stays, with its text, unless `run` gives a truthy result; `error` is shown above
    // the buttons.
    if (await run(action)) setOutcome(result)
  }

  function copy() {
    const { subject, body } = buildFeedbackMail(feedback)
    // The promise is returned so that `run` can wait for the clipboard and notice a refusal.
    return navigator.clipboard.writeText(`To: ${feedbackAddress}\nSubject: ${subject}\n\n${body}`)
  }

  // Only the outcome is reset by the button for writing another, so the form comes back with the
  // earlier message, kind and ticks still in place.
  if (outcome) {
    return (
      <Sheet title={texts.title} onClose={onClose}>
        <p role="status">
          {outcome === 'mail' ? texts.sentMail : fillTemplate(texts.sentCopy, { address: feedbackAddress })}
        </p>
        <div className="actions">
          <button type="button" className="button" onClick={() => setOutcome(null)}>
            {texts.writeAnother}
          </button>
          <button type="button" className="button primary" ref={takeFocus} onClick={onClose}>
            {texts.done}
          </button>
        </div>
      </Sheet>
    )
  }

  return (
    <Sheet title={texts.title} onClose={onClose}>
      <div className="labelled">
        <span id={captionId}>{texts.whatIsIt}</span>
        <Tabs
          names={feedbackKinds}
          labelOf={(name) => texts.kinds[name].label}
          chosen={kind}
          onChoose={setKind}
          labelledBy={captionId}
        />
      </div>
      <div className="field">
        <textarea
          rows={7}
          ref={takeFocus}
          aria-labelledby={captionId}
          placeholder={texts.kinds[kind].placeholder}
          value={message}
          onChange={(event) => setMessage(event.target.value)}
        />
      </div>
      <Checkbox label={texts.includeContext} checked={hasContext} onChange={setHasContext}>
        {hasContext && <code>{context}</code>}
      </Checkbox>
      {questionLines.length > 0 && (
        <Checkbox
          label={pluralize(texts.includeQuestions, questionLines.length)}
          checked={hasQuestions}
          onChange={setHasQuestions}
        >
          {hasQuestions && (
            <code>{[questions.heading, ...questionLines.map((line) => `- ${line}`)].join('\n')}</code>
          )}
        </Checkbox>
      )}
      <ErrorLine text={error} />
      <small>
        <Shield className="icon" />
        {texts.privacy}
      </small>
      <div className="actions">
        <button type="button" className="link" disabled={isTooShort} onClick={() => attempt('copy', copy)}>
          {texts.copyInstead}
        </button>
        <button type="button" className="button" onClick={onClose}>
          {texts.cancel}
        </button>
        <button
          type="button"
          className="button primary"
          disabled={isTooShort}
          onClick={() => attempt('mail', () => mainRpc.openExternal(feedbackMailLink(feedback)))}
        >
          {texts.openDraft}
        </button>
      </div>
    </Sheet>
  )
}
