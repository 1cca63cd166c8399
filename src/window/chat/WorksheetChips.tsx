import type { WorksheetOption, WorksheetSummary } from '../../state/chat-items.ts'
import { Dropdown } from '../controls/Dropdown.tsx'
import { uiTexts } from '../texts/ui-language.ts'
import type { QuestionEdit } from './question-sender.ts'

type Props = {
  worksheet: WorksheetSummary
  /** Missing where nothing can be changed any more. */
  onAsk?(text: string, edit?: QuestionEdit): void
}

/** What an answer counted. A chip with a list asks again with one thing changed. */
export function WorksheetChips({ worksheet: { chips, controls }, onAsk }: Props) {
  const { splitUp, compare } = uiTexts.chat
  // What an answer does not do yet has no chip of its own.
  const offers = Object.entries({ grouping: splitUp, compare })
    .filter(([key]) => onAsk && !chips.some((chip) => chip.key === key))
    .map(([key, label]) => ({ key, label, isOffer: true }))
  return (
    // biome-ignore lint/a11y/useSemanticElements: no form is filled in here.
    <div className="chips" role="group" aria-label={uiTexts.chat.counted}>
      {[...chips.map((chip) => ({ ...chip, isOffer: false })), ...offers].map(({ key, label, isOffer }) => {
        const options = controls.find((control) => control.key === key)?.options ?? []
        if (onAsk && options.length > 0)
          return <Changes key={key} label={label} options={options} onAsk={onAsk} />
        if (isOffer) return null
        return (
          <button key={key} type="button" className="chip" disabled>
            {label}
          </button>
        )
      })}
    </div>
  )
}

type ChangesProps = { label: string; options: WorksheetOption[]; onAsk: NonNullable<Props['onAsk']> }

function Changes({ label, options, onAsk }: ChangesProps) {
  return (
    <Dropdown
      size="chip"
      value=""
      placeholder={label}
      ariaLabel={label}
      options={options.map((option, at) => ({ value: String(at), label: option.label }))}
      onChange={(at) => onAsk(options[Number(at)].ask, options[Number(at)].edit)}
    />
  )
}
