import { Check, Copy } from 'lucide-react'
import { useEffect, useState } from 'react'
import type { AnswerPart } from '../../state/chat-items.ts'
import { IconButton } from '../controls/IconButton.tsx'
import { uiTexts } from '../texts/ui-language.ts'

/** Copies an answer's text, and shows for a moment that it did. */
export function CopyButton({ parts }: { parts: readonly AnswerPart[] }) {
  /** Counts the copies while the last one shows. */
  const [copies, setCopies] = useState(0)
  useEffect(() => {
    if (copies === 0) return
    const timer = setTimeout(() => setCopies(0), 2000)
    return () => clearTimeout(timer)
  }, [copies])

  async function copy() {
    const texts = parts.flatMap((part) => (part.type === 'text' ? part.text : []))
    try {
      await navigator.clipboard.writeText(texts.join('\n').trim())
      setCopies((count) => count + 1)
    } catch (error) {
      console.error('Failed to copy text to clipboard', error)
    }
  }

  const { copy: label } = uiTexts.chat
  return <IconButton icon={copies > 0 ? Check : Copy} label={label} title={label} onClick={copy} />
}
