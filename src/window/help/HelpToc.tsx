import { uiTexts } from '../texts/ui-language.ts'
import type { HelpPage } from './help-docs.ts'

/** The sections of the page shown, with the one that is being read. */
export function HelpToc(props: {
  page: HelpPage
  /** The name of its heading. */
  active: string
  onPick(id: string): void
}) {
  const title = uiTexts.help.onThisPage
  return (
    <nav className="helpToc" aria-label={title}>
      <small>{title}</small>
      <ol>
        {props.page.toc.map((section) => (
          <li key={section.id}>
            <button
              type="button"
              lang="en"
              aria-current={section.id === props.active ? 'location' : undefined}
              onClick={() => props.onPick(section.id)}
            >
              {section.title}
            </button>
          </li>
        ))}
      </ol>
    </nav>
  )
}
