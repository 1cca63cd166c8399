import type { WorksheetSummary } from '../../state/chat-items.ts'
import { Dropdown } from '../controls/Dropdown.tsx'
import type { QuestionEdit } from './question-sender.ts'

type Props = {
  worksheet: WorksheetSummary
  /** Missing where nothing can be changed any more. */
  onAsk?(text: string, edit?: QuestionEdit): void
}

/** What an answer counted. A chip with a list asks again with one thing changed. */
export function WorksheetChips({ worksheet: { chips, controls }, onAsk }: Props) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: no form is filled in here.
    <div className="chips" role="group" aria-label="What this answer counted">
      {chips.map(({ key, label }) => {
        const options = controls.find((control) => control.key === key)?.options ?? []
        if (!onAsk || options.length === 0) {
          return (
            <button key={key} type="button" className="chip" disabled>
              {label}
            </button>
          )
        }
        return (
          <Dropdown
            key={key}
            size="chip"
            value=""
            placeholder={label}
            ariaLabel={label}
            options={options.map((option, at) => ({ value: String(at), label: option.label }))}
            onChange={(at) => onAsk(options[Number(at)].ask, options[Number(at)].edit)}
          />
        )
      })}
    </div>
  )
}
