import { Upload } from 'lucide-react'
import type { ReactNode } from 'react'
import { useDrop } from './use-drop.ts'

type Props = {
  lead: string
  /** What stands under the lead. */
  hint: string
  onFile(file: File): void
  /** The endings of the files that a press on the zone lets choose; without them, only a drop counts. */
  accept?: readonly string[]
  /** Looks taken while a file is being read. */
  busy?: boolean
  /** The button that chooses a file. */
  children: ReactNode
}

/** Where a file can be dropped, and chosen instead. */
export function DropZone({ lead, hint, onFile, accept, busy = false, children }: Props) {
  const { isOver, handlers } = useDrop(onFile)
  const Zone = accept ? 'label' : 'div'
  return (
    <Zone className={`drop ${isOver || busy ? 'over' : ''}`} {...handlers}>
      <Upload className="icon" aria-hidden />
      <b>{lead}</b>
      <span>{hint}</span>
      {children}
      {accept && (
        <input
          type="file"
          hidden
          accept={accept.map((extension) => `.${extension}`).join(',')}
          onChange={({ target }) => {
            const [file] = target.files ?? []
            if (file) onFile(file)
            // The same file can be chosen again.
            target.value = ''
          }}
        />
      )}
    </Zone>
  )
}
