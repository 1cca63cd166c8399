import { type ReactNode, type Ref, useLayoutEffect, useRef } from 'react'
import type { HelpPage } from './help-docs.ts'

/** A page as it is read, in English whatever the window speaks. */
export function HelpArticle(props: {
  page: HelpPage
  /** For what the search marks: everything but the title. */
  ref: Ref<HTMLDivElement>
  /** Called with the link that was pressed. */
  onLink(link: HTMLAnchorElement): void
  /** What stands between the beginning and the sections. */
  children: ReactNode
}) {
  const { page, ref, onLink, children } = props
  const follow = (event: React.MouseEvent) => {
    const link = event.target instanceof Element && event.target.closest('a')
    if (!link) return
    // The browser would ask the system to open it. With the right button one only looks what can be done.
    event.preventDefault()
    if (event.button !== 2) onLink(link)
  }
  return (
    <article lang="en">
      <h2>{page.title}</h2>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: what is pressed are the links in it. */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: Enter clicks a link. */}
      <div ref={ref} onClick={follow} onAuxClick={follow}>
        <Html text={page.head} />
        {children}
        <Html text={page.body} />
      </div>
    </article>
  )
}

/** Puts in what a page holds. React knows nothing of it, so that words can be marked there. */
function Html({ text }: { text: string }) {
  const element = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    element.current!.innerHTML = text
  }, [text])
  return <div ref={element} className="helpText" />
}
