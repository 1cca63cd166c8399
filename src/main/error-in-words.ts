import { errorMessage } from '../bridge/error-message.ts'
import { type Told, toldBy } from '../bridge/told-error.ts'
import { interfaceLanguage } from '../state/language.ts'

/** What the person reads of an error, in their language. The words of a program help its makers alone, and are logged. */
export function errorInWords(error: unknown): string {
  const told = toldBy(error)
  if (told) return told[interfaceLanguage()]
  if (isOwn(error)) return errorMessage(error)
  console.error('[main] a call of the window failed', error)
  return ownFault[interfaceLanguage()]
}

/** Ours are plain ones. Those of the system, of libraries and of a fault in this program have a kind or a code. */
function isOwn(error: unknown): boolean {
  return error instanceof Error && error.constructor === Error && !('code' in error)
}

const ownFault: Told = {
  en: 'Orvel Local could not do this. Please send feedback from the sidebar.',
  ja: 'この操作を実行できませんでした。サイドバーの「ご意見を送る」からお知らせください。',
}
