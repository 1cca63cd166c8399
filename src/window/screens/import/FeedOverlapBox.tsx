import type { FeedOverlap } from '../../../import/import-records.ts'
import { Tabs } from '../../controls/Tabs.tsx'
import { countText } from '../../texts/count-text.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { daySpan } from './day-span.ts'

type Props = {
  overlap: FeedOverlap | null | undefined
  skipFeedOverlap: boolean
  setSkipFeedOverlap(skip: boolean): void
}

/** Asks what to do with rows that bank sync or another file brought already. */
export function FeedOverlapBox({ overlap, skipFeedOverlap, setSkipFeedOverlap }: Props) {
  if (!overlap) return null
  const texts = uiTexts.imports
  const { matched, account, from, to, isOfFile } = overlap
  const question = isOfFile ? texts.fileOverlap : texts.feedOverlap
  return (
    <div className="notice amber stacked">
      <p>{countText(question, matched, { account, days: daySpan({ first: from, last: to }) })}</p>
      <Tabs
        names={['skip', 'all']}
        labelOf={(name) =>
          name === 'skip' ? countText(texts.feedOverlapSkip, matched) : texts.feedOverlapAll
        }
        chosen={skipFeedOverlap ? 'skip' : 'all'}
        onChoose={(name) => setSkipFeedOverlap(name === 'skip')}
      />
    </div>
  )
}
