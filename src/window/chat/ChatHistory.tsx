import { memo } from 'react'
import type { ChatItem } from '../../state/chat-items.ts'
import { AnswerMarkdown } from './AnswerMarkdown.tsx'
import { ModelMessage } from './ModelMessage.tsx'
import { renderQuestion } from './markdown.ts'
import type { QuestionEdit } from './question-sender.ts'

/** Stands in for an answer that has not begun. */
const emptyAnswer: ChatItem = { type: 'model', message: [] }

/** The conversation. Each message draws again only when it has changed itself. */
export const ChatHistory = memo(function ChatHistory(props: {
  items: readonly ChatItem[]
  /** How many stand before them, and are not drawn. */
  olderItems: number
  isAnswering: boolean
  onAsk(text: string, edit?: QuestionEdit): void
}) {
  const { items, olderItems, isAnswering, onAsk } = props
  const shown = isAnswering && items.at(-1)?.type === 'user' ? [...items, emptyAnswer] : items
  return shown.map((item, at) => {
    const isLast = at === shown.length - 1
    // A conversation only grows at its end.
    const place = olderItems + at
    return item.type === 'user' ? (
      <UserMessage key={place} text={item.message} />
    ) : (
      <ModelMessage
        key={place}
        item={item}
        isActive={isLast && isAnswering}
        onAsk={isLast ? onAsk : undefined}
      />
    )
  })
})

const UserMessage = memo(function UserMessage({ text }: { text: string }) {
  return <AnswerMarkdown text={text} render={renderQuestion} className="message user" />
})
