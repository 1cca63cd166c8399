import { useCallback, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import { ChatRail } from './chat/ChatRail.tsx'
import { askChat, changeRail } from './chat/rail.ts'
import { FeedbackSheet } from './FeedbackSheet.tsx'
import { useLedgerRevisionWatch } from './ledger-query.ts'
import { MainPage } from './MainPage.tsx'
import { isSheetOpen, isTyping } from './shortcuts.ts'
import { useUiLanguage } from './texts/ui-language.ts'

/** The whole window, and what holds in all of it: the language, the sidebar, the chat, the shortcuts, feedback. */
export function AppRoot() {
  // The words are read as each view is drawn, so a switch of language draws everything anew.
  useUiLanguage()
  useLedgerRevisionWatch()
  useChatShortcuts()
  useNarrowWindow()
  const [isSidebarHidden, toggleSidebar] = useSidebar()
  const [isFeedbackOpen, setFeedbackOpen] = useState(false)
  const openFeedback = useCallback(() => setFeedbackOpen(true), [])

  return (
    <div className={isSidebarHidden ? 'frame navHidden' : 'frame'}>
      <MainPage navHidden={isSidebarHidden} onToggleNav={toggleSidebar} onFeedback={openFeedback} />
      <ChatRail onFeedback={openFeedback} />
      {isFeedbackOpen && <FeedbackSheet onClose={() => setFeedbackOpen(false)} />}
    </div>
  )
}

const sidebarKey = 'orvel.sidebarHidden'

/** Whether the sidebar is hidden, and the operation that changes it; Ctrl+B and Cmd+B do so from anywhere. */
function useSidebar(): [boolean, () => void] {
  const [isHidden, setHidden] = useState(wasSidebarHidden)
  const toggle = useCallback(() => {
    flushSync(() => setHidden((hidden) => !hidden))
    // What had the focus may have gone: the button pressed, or anything in the sidebar.
    const { activeElement } = document
    if (activeElement !== document.body && !activeElement?.closest('.navHidden .sidebar')) return
    // Of the two, only the one that shows takes it.
    for (const button of document.querySelectorAll<HTMLElement>('.sidebarSwitch')) button.focus()
  }, [])

  useEffect(() => {
    try {
      // A sidebar that was never hidden leaves nothing behind.
      if (isHidden || localStorage.getItem(sidebarKey)) localStorage.setItem(sidebarKey, isHidden ? '1' : '0')
    } catch {
      // It then holds for as long as the window is open.
    }
  }, [isHidden])

  useEffect(() => {
    function onKeyDown(event: KeyboardEvent) {
      const isShortcut = event.key.toLowerCase() === 'b' && (event.ctrlKey || event.metaKey)
      if (!isShortcut || event.shiftKey || event.altKey || event.isComposing) return
      event.preventDefault()
      if (!event.repeat) toggle()
    }
    window.addEventListener('keydown', onKeyDown)
    return () => window.removeEventListener('keydown', onKeyDown)
  }, [toggle])

  return [isHidden, toggle]
}

/** "/", Ctrl+K and Cmd+K open the chat. */
function useChatShortcuts() {
  useEffect(() => {
    function onKeyDown(event: KeyboardEvent) {
      const { key, ctrlKey, metaKey, altKey } = event
      const hasCommand = ctrlKey || metaKey
      const isShortcut = hasCommand ? key.toLowerCase() === 'k' : key === '/' && !altKey
      if (!isShortcut || event.isComposing || event.defaultPrevented) return
      if (isTyping(event) || isSheetOpen()) return
      event.preventDefault()
      askChat()
    }
    window.addEventListener('keydown', onKeyDown)
    return () => window.removeEventListener('keydown', onKeyDown)
  }, [])
}

/** A window that is too narrow for the chat beside the page folds it. It lies over the page there. */
function useNarrowWindow() {
  useEffect(() => {
    const narrow = window.matchMedia('(width < 1100px)')
    const onChange = () => changeRail({ isNarrow: narrow.matches })
    onChange()
    narrow.addEventListener('change', onChange)
    return () => narrow.removeEventListener('change', onChange)
  }, [])
}

function wasSidebarHidden(): boolean {
  try {
    return localStorage.getItem(sidebarKey) === '1'
  } catch {
    return false
  }
}
