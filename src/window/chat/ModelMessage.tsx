import { memo } from 'react'
import type { AnswerStats, ChatItem } from '../../state/chat-items.ts'
import { ownText } from '../texts/own-text.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts, useUiLanguage } from '../texts/ui-language.ts'
import { CopyButton } from './CopyButton.tsx'
import { MarkedPart } from './MarkedPart.tsx'
import { MessageMarkdown } from './MessageMarkdown.tsx'
import type { QuestionEdit } from './question-sender.ts'
import { WorksheetChips } from './WorksheetChips.tsx'

type Props = {
  item: Extract<ChatItem, { type: 'model' }>
  /** Whether it is still being written. */
  isActive: boolean
  /** Given to the last answer alone: only what was said last can be changed or followed up. */
  onAsk?(text: string, edit?: QuestionEdit): void
}

/** An answer: what it counted, its text, where it came from, and what could be asked next. */
export const ModelMessage = memo(function ModelMessage({ item, isActive, onAsk }: Props) {
  useUiLanguage()
  const { message: parts, stats } = item
  return (
    <>
      <div className="message model">
        {!isActive && stats?.worksheet && <WorksheetChips worksheet={stats.worksheet} onAsk={onAsk} />}
        {parts.map((part, at) => {
          const isOpen = isActive && at === parts.length - 1
          const isMarked = part.type === 'segment' && ['thought', 'comment'].includes(part.segmentType)
          if (isMarked && part.segmentType === 'thought' && !part.text.trim()) return null
          return isMarked ? (
            // biome-ignore lint/suspicious/noArrayIndexKey: an answer only grows at its end.
            <MarkedPart key={at} part={part} isActive={isOpen} />
          ) : (
            // biome-ignore lint/suspicious/noArrayIndexKey: as above.
            <MessageMarkdown key={at} text={part.text} activeDot={isOpen} />
          )
        })}
        {isActive && parts.length === 0 && <MessageMarkdown activeDot />}
        {!isActive && (
          <footer className="stats">
            {stats && <StatsLabels stats={stats} />}
            <CopyButton parts={parts} />
          </footer>
        )}
      </div>
      {!isActive &&
        onAsk &&
        stats?.followUps?.map((text) => (
          <button key={text} type="button" className="suggestion" onClick={() => onAsk(text)}>
            {text}
          </button>
        ))}
    </>
  )
})

/** Where an answer came from, and how long it took. */
function StatsLabels({ stats }: { stats: AnswerStats }) {
  const texts = uiTexts.chat
  const { path, totalMs, toolCalls } = stats
  const isFromModel = !path || path === 'model'
  return (
    <div>
      {toolCalls
        .filter(({ name }) => !name.startsWith('route:'))
        .map(({ name, args }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the calls of an answer stay as they are.
          <small key={at} title={`${name} ${JSON.stringify(args)}`}>
            {ownText(texts.tools, name) ?? name}
          </small>
        ))}
      {!isFromModel && (
        <>
          <small>{ownText(texts.paths, path) ?? texts.pathOther}</small>
          <small>{totalMs < 1 ? texts.stats.underMs : fillTemplate(texts.stats.ms, { n: totalMs })}</small>
        </>
      )}
      {isFromModel && (
        <>
          {path && <small className="amber">{texts.paths.model}</small>}
          <small>{fillTemplate(texts.stats.tps, { n: stats.decodeTps })}</small>
          <small>{fillTemplate(texts.stats.firstToken, { n: stats.ttftMs })}</small>
          <small>{fillTemplate(texts.stats.tokens, { n: stats.tokens })}</small>
        </>
      )}
      <small>{texts.stats.onThisMachine}</small>
    </div>
  )
}
