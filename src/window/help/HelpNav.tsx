/*
 * Lists the help pages in their groups and hands the `href` of a pressed one to the parent, which
 * decides what `page` becomes. The only state kept here is whether the list is dropped down. The
 * list stays in the document when folded, and only its class changes.
 */
import { ChevronDown } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { useLayer } from '../controls/open-layers.ts'
import { uiTexts } from '../texts/ui-language.ts'
import type { HelpDocs, HelpPage } from './help-docs.ts'

/** The list of all pages. In a narrow window it drops down from a button. */
export function HelpNav(props: {
  /** Null until the pages are read. */
  docs: HelpDocs | null
  /**
   * Compared by identity with the pages in `docs`, so a copy of one would leave no entry marked as
   * current.
   */
  page: HelpPage | null
  onPick(href: string): void
  /** The search box, and what went wrong. */
  children: ReactNode
}) {
  const { docs, page, onPick } = props
  const texts = uiTexts.help
  const id = useId()
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  // Folded, it stays off the list of layers, so that Escape reaches another open one.
  useLayer(isOpen ? close : null)
  return (
    <nav
      className="helpNav"
      aria-label={texts.docs}
      onBlur={({ currentTarget, relatedTarget }) => {
        // Focus that moves from the button to a page stays inside and keeps the list open. When
        // nothing takes the focus, `relatedTarget` is null, which counts as outside.
        if (!currentTarget.contains(relatedTarget)) close()
      }}
    >
      {props.children}
      <button
        type="button"
        className="listbox"
        aria-expanded={isOpen}
        aria-controls={id}
        onClick={() => setOpen(!isOpen)}
      >
        {texts.docs}
        <span lang="en">{page?.label}</span>
        <ChevronDown className="icon" />
      </button>
      <div id={id} className={isOpen ? 'helpPages open' : 'helpPages'}>
        {docs?.groups.map(({ label, pages }) => (
          <div key={label} lang="en">
            <small>{label}</small>
            {pages.map((each) => (
              <button
                key={each.href}
                type="button"
                className="place lesser"
                aria-current={each === page ? 'page' : undefined}
                onClick={() => {
                  close()
                  onPick(each.href)
                }}
              >
                {each.label}
              </button>
            ))}
          </div>
        ))}
        <small>{texts.offline}</small>
      </div>
    </nav>
  )
}
