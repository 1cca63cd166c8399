/*
 * Shows one thought or comment of an answer as a foldable block that starts out folded. Folded, it
 * renders a short excerpt; opened, it renders the full text, with the writing dot while the part
 * is active. The title depends on the kind of segment and on whether it is still being written.
 */
import { ChevronDown } from 'lucide-react'
import { useState } from 'react'
import type { AnswerPart } from '../../state/chat-items.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { AnswerMarkdown } from './AnswerMarkdown.tsx'
import { formatDuration } from './duration.ts'
import { MessageMarkdown } from './MessageMarkdown.tsx'
import { renderExcerpt } from './markdown.ts'

type Segment = Extract<AnswerPart, { type: 'segment' }>

/** What a model thought or remarked beside its answer, folded behind a title and the last words of it. */
export function MarkedPart({ part, isActive }: { part: Segment; isActive: boolean }) {
  const [isOpen, setOpen] = useState(false)
  const isThought = part.segmentType === 'thought'
  // Only the last 1024 characters are rendered, so the work for a folded part stays bounded
  // however long its text grows.
  const excerpt = <AnswerMarkdown text={part.text.slice(-1024)} render={renderExcerpt} dir="auto" />
  const state = `${isActive ? ' active' : ''}${isOpen ? ' open' : ''}`
  return (
    <div className={`${isThought ? 'responseThought' : 'responseComment'}${state}`}>
      <header>
        <button type="button" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          {isThought ? thoughtTitle(part, isActive) : commentTitle(isActive)}
          <ChevronDown className="icon" />
          {isThought && !isOpen && excerpt}
        </button>
        {!isThought && !isOpen && excerpt}
      </header>
      {isOpen && <MessageMarkdown text={part.text} activeDot={isActive} />}
    </div>
  )
}

function thoughtTitle({ startTime, endTime }: Segment, isActive: boolean): string {
  const { thinking, took, finished } = uiTexts.chat.thought
  if (isActive) return thinking
  // Without both times, or with an empty duration, the title falls back to `finished`. Times five
  // seconds apart pass 5000 milliseconds to `formatDuration`.
  const duration = startTime && endTime && formatDuration(Date.parse(endTime) - Date.parse(startTime))
  return duration ? fillTemplate(took, { duration }) : finished
}

function commentTitle(isActive: boolean): string {
  const { generating, generated } = uiTexts.chat.comment
  return isActive ? generating : generated
}
