import { useLayoutEffect, useRef } from 'react'
import { useLedgerStyle } from '../texts/money.ts'
import { markTables } from './mark-tables.ts'
import { renderAnswer } from './markdown.ts'

type Props = {
  text?: string
  /** How the text becomes HTML; an answer's Markdown by default. */
  render?: (text: string) => string
  className?: string
  dir?: 'auto'
}

/** A text of the chat, with its figures and its tables marked. */
export function AnswerMarkdown({ text = '', render = renderAnswer, className, dir }: Props) {
  const element = useRef<HTMLDivElement>(null)
  const style = useLedgerStyle()
  // Before anything is painted. React knows nothing of what is inside.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the money style says what is an amount.
  useLayoutEffect(() => {
    element.current!.innerHTML = render(text)
    markTables(element.current!)
  }, [text, render, style])
  return <div ref={element} className={className} dir={dir} />
}
