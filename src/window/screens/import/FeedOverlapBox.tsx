import type { FeedOverlap } from '../../../import/import-records.ts'
import { Tabs } from '../../controls/Tabs.tsx'
import { dayLabel } from '../../texts/dates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { countText } from './count-text.ts'

type Props = {
  overlap: FeedOverlap | null | undefined
  skipFeedOverlap: boolean
  setSkipFeedOverlap(skip: boolean): void
}

/** Asks what to do with rows that bank sync holds already. */
export function FeedOverlapBox({ overlap, skipFeedOverlap, setSkipFeedOverlap }: Props) {
  if (!overlap) return null
  const texts = uiTexts.imports
  const { matched, account, from, to } = overlap
  return (
    <div className="notice amber stacked">
      <p>{countText(texts.feedOverlap, matched, { account, from: dayLabel(from), to: dayLabel(to) })}</p>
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
