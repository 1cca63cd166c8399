import { Upload } from 'lucide-react'
import type { ReactNode } from 'react'
import { useDrop } from './use-drop.ts'

type Props = {
  lead: string
  /** What stands under the lead. */
  hint: string
  /** Takes one file or more. */
  onFiles(files: File[]): void
  /** The endings of the files that a press on the zone lets choose; without them, only a drop counts. */
  accept?: readonly string[]
  /** Looks taken while a file is being read. */
  busy?: boolean
  /** The button that chooses a file. */
  children: ReactNode
}

/** Where files can be dropped, and chosen instead. */
export function DropZone({ lead, hint, onFiles, accept, busy = false, children }: Props) {
  const { isOver, handlers } = useDrop(onFiles)
  const Zone = accept ? 'label' : 'div'
  return (
    <Zone className={`drop ${isOver || busy ? 'over' : ''}`} {...handlers}>
      <Upload className="icon" aria-hidden />
      <b>{lead}</b>
      <span>{hint}</span>
      {/* Before the button: a press on a label is one on the first control in it. */}
      {accept && (
        <input
          type="file"
          hidden
          multiple
          accept={accept.map((extension) => `.${extension}`).join(',')}
          onChange={({ target }) => {
            const files = [...(target.files ?? [])]
            if (files.length > 0) onFiles(files)
            // The same file can be chosen again.
            target.value = ''
          }}
        />
      )}
      {children}
    </Zone>
  )
}
