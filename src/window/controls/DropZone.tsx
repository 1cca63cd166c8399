import { Upload } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { useDrop } from './use-drop.ts'

type Props = {
  lead: string
  /** What stands under the lead. */
  hint: string
  /** Takes one file or more. */
  onFiles(files: File[]): void
  /** Looks taken while a file is being read. */
  busy?: boolean
} & (
  | {
      /** The button that chooses a file. */
      children: ReactNode
    }
  | {
      /** The words on the zone's own button. A press beside that chooses a file too. */
      choose: string
      /** The endings of the files that can be chosen. */
      accept: readonly string[]
    }
)

/** Where files can be dropped, and chosen instead. */
export function DropZone({ lead, hint, onFiles, busy = false, ...ways }: Props) {
  const { isOver, handlers } = useDrop(onFiles)
  const field = useRef<HTMLInputElement>(null)
  const Zone = 'accept' in ways ? 'label' : 'div'
  return (
    <Zone className={`drop ${isOver || busy ? 'over' : ''}`} {...handlers}>
      <Upload className="icon" aria-hidden />
      <b>{lead}</b>
      <span>{hint}</span>
      {'accept' in ways ? (
        <>
          {/* Before the button: a press on a label is one on the first control in it. */}
          <input
            ref={field}
            type="file"
            hidden
            multiple
            accept={ways.accept.map((extension) => `.${extension}`).join(',')}
            onChange={({ target }) => {
              const files = [...(target.files ?? [])]
              if (files.length > 0) onFiles(files)
              // The same file can be chosen again.
              target.value = ''
            }}
          />
          <button type="button" className="button primary" onClick={() => field.current!.click()}>
            {ways.choose}
          </button>
        </>
      ) : (
        ways.children
      )}
    </Zone>
  )
}
