import type { Desktop, DesktopWindow } from '../platform/desktop.ts'
import { interfaceLanguage } from '../state/language.ts'
import { noteToldUpdate, wasUpdateTold } from '../state/update-switch.ts'
import { failedUpdate } from './auto-updater.ts'

/**
 * Tells the person once that a newer version did not start, which brought them back to this one. That is known when the
 * updater has `started`.
 */
export async function warnOfFailedUpdate(
  window: Pick<DesktopWindow, 'on'>,
  desktop: Pick<Desktop, 'showMessage'>,
  started: Promise<unknown>,
): Promise<void> {
  // A box that is there before the window disappears behind it.
  const isShown = new Promise<void>((resolve) => window.on('loaded', resolve))
  await started
  const failed = failedUpdate()
  if (!failed || wasUpdateTold(failed.version)) return
  await isShown
  noteToldUpdate(failed.version)
  const language = interfaceLanguage()
  const detail = failed.told[language]
  await desktop.showMessage({ kind: 'warning', message: titles[language], detail, buttons: ['OK'] })
}

const titles = {
  en: 'Orvel Local was not updated',
  ja: 'Orvel Local は更新されませんでした',
}
