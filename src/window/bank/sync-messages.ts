import { useEffect, useState } from 'react'

const shownMs = 8000

/** Those who show what came of a link, wherever it was started. */
const syncMessages = new Set<(text: string) => void>()

export function postSyncMessage(text: string): void {
  for (const listener of syncMessages) listener(text)
}

/** The last of those messages, for a few seconds. */
export function useSyncMessage(): string | null {
  const [message, setMessage] = useState<string | null>(null)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>
    function show(text: string) {
      clearTimeout(timer)
      setMessage(text)
      timer = setTimeout(() => setMessage(null), shownMs)
    }
    syncMessages.add(show)
    return () => {
      syncMessages.delete(show)
      clearTimeout(timer)
    }
  }, [])
  return message
}
