import { useEffect } from 'react'
import type { SettingsSection } from './SettingsWindow.tsx'

const openSettingsEvent = 'orvel:open-settings'

/** Opens Settings from anywhere in the window. */
export function openSettings(section: SettingsSection = 'general') {
  window.dispatchEvent(new CustomEvent(openSettingsEvent, { detail: section }))
}

/** Hears what `openSettings` asks for, for as long as the view is there. */
export function useOpenSettings(open: (section: SettingsSection) => void) {
  useEffect(() => {
    const listener = (event: Event) => open((event as CustomEvent<SettingsSection>).detail)
    window.addEventListener(openSettingsEvent, listener)
    return () => window.removeEventListener(openSettingsEvent, listener)
  }, [open])
}
