/*
 * Holds the one `target` that decides what Help shows: a page, a heading on it and words to mark.
 * The navigation, the search box, the table of contents, the pager and links inside the article
 * all change it through `go`. The page is looked up from it on each render, then `useTarget` marks
 * and scrolls, and `useActiveHeading` reports where the reader is. The documents arrive later than
 * the first render, so until then page and index are null.
 */
import { ExternalLink, X } from 'lucide-react'
import { type ReactNode, useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { mainRpc } from '../main-rpc.ts'
import { uiTexts, useUiLanguage } from '../texts/ui-language.ts'
import { useSingleFlight } from '../use-single-flight.ts'
import { HelpArticle } from './HelpArticle.tsx'
import { HelpNav } from './HelpNav.tsx'
import { HelpSearchBox } from './HelpSearchBox.tsx'
import { HelpToc } from './HelpToc.tsx'
import './help.css'
import type { HelpDocs, HelpPage } from './help-docs.ts'
import { loadHelpDocs } from './load-docs.ts'
import { buildHelpSearch } from './search.ts'
import { useActiveHeading } from './use-active-heading.ts'
import { useSearchKeys } from './use-search-keys.ts'
import { type Target, useTarget } from './use-target.ts'

/**
 * One array for all renders: a new one each time would make the effect in `useActiveHeading` run
 * again after every render while there is no page.
 */
const noHeadings: readonly string[] = []

/** Help, in the place of a screen: its pages, the search over them, and the page that is read. */
export function HelpView({ children }: { children?: ReactNode }) {
  const texts = uiTexts.help
  const language = useUiLanguage()
  const { docs, hasFailed, load } = useHelpDocs()
  const index = useMemo(() => docs && buildHelpSearch(docs), [docs])
  const [target, setTarget] = useState<Target>({ href: '', anchor: '', words: '' })
  // Makes a new object even for the same place, which is what makes `useTarget` scroll there
  // again. Left-out arguments become empty, so going on without words also drops the old marks.
  const go = (href: string, anchor = '', words = '') => setTarget({ href, anchor, words })

  const pages = docs?.pages ?? []
  // `findIndex` gives -1 for the empty href at the start and for an unknown one; both lead to page
  // 0.
  const at = Math.max(
    0,
    pages.findIndex(({ href }) => href === target.href),
  )
  const page = pages[at] ?? null
  const pane = useRef<HTMLDivElement>(null)
  const text = useRef<HTMLDivElement>(null)
  const search = useRef<HTMLInputElement>(null)
  useSearchKeys(search)
  // The null turns into `pane` once there is a page, and that change runs the effect again when
  // the article stands there. It comes before `useActiveHeading`, since layout effects run in
  // order and the headings are to be measured after the scrolling.
  const [marks, clearMarks] = useTarget(target, page && pane, text)
  const headings = useMemo(() => page?.toc.map(({ id }) => id) ?? noHeadings, [page])
  const active = useActiveHeading(pane, headings, target.anchor)

  const opening = useSingleFlight()
  const open = (address: string) => {
    // Addresses that begin otherwise, such as http:, are dropped without a message.
    if (/^(https:\/\/|mailto:)/.test(address)) opening.run(() => mainRpc.openExternal(address))
  }
  // Used twice below, inside the article and beside the pane.
  const toc = page && page.toc.length > 0 && (
    <HelpToc page={page} active={active} onPick={(id) => go(page.href, id)} />
  )

  return (
    <div className="help">
      <HelpNav docs={docs} page={page} onPick={go}>
        <HelpSearchBox
          index={index}
          input={search}
          onPick={({ entry }, words) => go(entry.href, entry.anchor, words)}
        />
      </HelpNav>
      <div ref={pane} className="pageBody" tabIndex={-1}>
        {children}
        <ErrorLine text={opening.error} />
        {language !== 'en' && <p className="notice">{texts.englishNote}</p>}
        <ErrorLine text={hasFailed ? texts.loadFailed : null}>
          <button type="button" className="link" onClick={load}>
            {texts.retry}
          </button>
        </ErrorLine>
        {page && (
          // With another page comes another foot, and the focus does not stay down there.
          <div key={page.href} className="helpPage">
            <HelpArticle
              page={page}
              ref={text}
              onLink={(link) => {
                // `shapeLink` sets these on links between help pages. A link without `doc` goes
                // outside.
                const { doc, anchor } = link.dataset
                if (doc) go(doc, anchor)
                else open(link.href)
              }}
            >
              {toc}
            </HelpArticle>
            <footer>
              <PagerButton label={texts.previous} page={pages[at - 1]} onPick={go} />
              <PagerButton label={texts.next} page={pages[at + 1]} onPick={go} />
              {page.web && (
                <button
                  type="button"
                  className="link"
                  title={texts.openWebTitle}
                  onClick={() => open(active ? `${page.web}#${active}` : page.web!)}
                >
                  {texts.openWeb}
                  <ExternalLink className="icon" />
                </button>
              )}
            </footer>
            {marks > 0 && (
              <button type="button" className="button clearMarks" onClick={clearMarks}>
                <X className="icon" />
                {texts.clear}
              </button>
            )}
          </div>
        )}
      </div>
      {toc}
    </div>
  )
}

/**
 * Before the first page and after the last one `page` is undefined, and an empty span takes the
 * button's place. Only the href is handed on, so the other page opens at its top.
 */
function PagerButton(props: { label: string; page?: HelpPage; onPick(href: string): void }) {
  const { label, page, onPick } = props
  if (!page) return <span />
  return (
    <button type="button" onClick={() => onPick(page.href)}>
      <small>{label}</small>
      <b lang="en">{page.label}</b>
    </button>
  )
}

/** The pages, read when Help is first opened, and again when that failed and the person asks for it. */
function useHelpDocs() {
  const [docs, setDocs] = useState<HelpDocs | null>(null)
  const [hasFailed, setFailed] = useState(false)
  // Has to stay the same function, because the effect below runs whenever it changes. Clearing the
  // failure first hides the error line during another try.
  const load = useCallback(() => {
    setFailed(false)
    loadHelpDocs().then(setDocs, (error) => {
      console.error('Help could not be read', error)
      setFailed(true)
    })
  }, [])
  useEffect(load, [load])
  return { docs, hasFailed, load }
}
