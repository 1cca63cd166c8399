import { AnswerMarkdown } from './AnswerMarkdown.tsx'
import { withoutUnfinishedEnd } from './unfinished-text.ts'

/** The text of an answer; while it is still being written, a dot stands at its end. */
export function MessageMarkdown({ text = '', activeDot = false }: { text?: string; activeDot?: boolean }) {
  return (
    <AnswerMarkdown
      text={activeDot ? withoutUnfinishedEnd(text) : text}
      className={activeDot ? 'appMessageMarkdown active' : 'appMessageMarkdown'}
    />
  )
}
