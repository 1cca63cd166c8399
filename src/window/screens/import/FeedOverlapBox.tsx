import type { FeedOverlap } from '../../../import/import-records.ts'
import { Tabs } from '../../controls/Tabs.tsx'
import { countText } from '../../texts/count-text.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { daySpan } from './day-span.ts'
import type { ImportWizard } from './use-import.ts'

type Props = Pick<ImportWizard, 'account' | 'skipFeedOverlap' | 'setSkipFeedOverlap'> & {
  overlap: FeedOverlap | null | undefined
}

/** Asks what to do with rows that bank sync or another file brought already. */
export function FeedOverlapBox({ overlap, account: into, skipFeedOverlap, setSkipFeedOverlap }: Props) {
  if (!overlap) return null
  const texts = uiTexts.imports
  const { matched, account, from, to, isOfFile } = overlap
  // Whoever types another account says that these rows are not those of a file for this one.
  if (isOfFile && into.typed !== into.offered && into.typed !== account) return null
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
