/** All that Help shows and searches. */
export type HelpDocs = {
  groups: { label: string; pages: HelpPage[] }[]
  /** In reading order. */
  pages: HelpPage[]
  /** What a page's score in the search is multiplied with; 1 where it is missing. */
  weights: Readonly<Record<string, number>>
  /** In reading order: for each page its beginning, then its headings. */
  index: HelpEntry[]
}

export type HelpPage = {
  /** Its name in links: that of its file. */
  href: string
  label: string
  title: string
  /** Its address on the web site; null while there is none. */
  web: string | null
  /** The headings of its sections. */
  toc: { id: string; title: string }[]
  /** As HTML: what stands above the sections, and these. */
  head: string
  body: string
}

/** What the search can lead to: the beginning of a page, without an anchor, or a heading with the text under it. */
export type HelpEntry = { page: string; section: string; href: string; anchor: string; text: string }

/** The pages, by the names of their files. */
export const helpGroups = [
  { label: 'Start', hrefs: ['start'] },
  { label: 'Use', hrefs: ['answers', 'how'] },
  { label: 'Trust', hrefs: ['testing', 'privacy', 'terms'] },
  { label: 'Plans', hrefs: ['roadmap'] },
]

/** Whoever searches seldom means these. */
export const helpWeights = { roadmap: 0.8, privacy: 0.5, terms: 0.5 }
