import type { RejectedLine } from '../../../import/import-records.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

/** The lines of a file that are left out, each with its reason. */
export function RejectedLines({ lines }: { lines: readonly RejectedLine[] }) {
  if (lines.length === 0) return null
  return (
    <ul className="rejectedLines">
      {lines.map(({ line, reason, text }) => (
        <li key={line} title={text}>
          {fillTemplate(uiTexts.imports.lineN, { n: line })} {reason}
          <span className="muted"> · {text}</span>
        </li>
      ))}
    </ul>
  )
}
