import { errorMessage } from '../bridge/error-message.ts'
import { toldBy } from '../bridge/told-error.ts'
import type { MessageBox } from '../platform/desktop.ts'
import { interfaceLanguage, type Language } from '../state/language.ts'

/** What the box says when the page has crashed too often. */
export const windowCrashTexts: Record<
  Language,
  { message: string; detail: string; reload: string; quit: string }
> = {
  en: {
    message: "Orvel Local's window keeps closing unexpectedly.",
    detail: 'Your data is safe. Reload the window to try again, or quit and open Orvel Local again.',
    reload: 'Reload',
    quit: 'Quit',
  },
  ja: {
    message: 'Orvel Local のウィンドウが繰り返し予期せず閉じています。',
    detail:
      'データは無事です。ウィンドウを再読み込みしてもう一度試すか、Orvel Local を終了して開き直してください。',
    reload: '再読み込み',
    quit: '終了',
  },
}

type FailureTexts = { message: string; detail(reason: string, folder: string): string; quit: string }

/** The box that says why the application ends, in the person's language. */
export function failureBox(
  texts: Record<Language, FailureTexts>,
  error: unknown,
  dataFolder: string,
): MessageBox {
  const language = interfaceLanguage()
  const { message, detail, quit } = texts[language]
  const reason = toldBy(error)?.[language] ?? errorMessage(error)
  return { kind: 'error', message, detail: detail(reason, dataFolder), buttons: [quit] }
}

/** What the box says when the ledger could not be opened, or something else of the setup failed. */
export const setupFailureTexts: Record<Language, FailureTexts> = {
  en: {
    message: 'Orvel Local could not open your data.',
    detail: (reason, folder) =>
      `Your data is in ${folder}. Copies from before updates, if there are any, are in its folder “backups”. What went wrong: ${reason}`,
    quit: 'Quit',
  },
  ja: {
    message: 'Orvel Local はデータを開けませんでした。',
    detail: (reason, folder) =>
      `データは ${folder} にあります。更新前のコピーがある場合は、その中の「backups」フォルダーにあります。原因: ${reason}`,
    quit: '終了',
  },
}

/** What the box says when there is no window to show anything in. */
export const windowFailureTexts: Record<Language, FailureTexts> = {
  en: {
    message: 'Orvel Local could not open its window.',
    detail: (reason) => `Your data is safe. What went wrong: ${reason}`,
    quit: 'Quit',
  },
  ja: {
    message: 'Orvel Local のウィンドウを開けませんでした。',
    detail: (reason) => `データは無事です。原因: ${reason}`,
    quit: '終了',
  },
}

/** What the system's file dialogs say. */
export const fileDialogTexts: Record<
  Language,
  { import: string; open: string; statements: string; allFiles: string; export: string }
> = {
  en: {
    import: 'Import transactions',
    open: 'Open',
    statements: 'Bank statements',
    allFiles: 'All files',
    export: 'Export transactions',
  },
  ja: {
    import: '明細を取り込む',
    open: '開く',
    statements: '銀行の取引明細',
    allFiles: 'すべてのファイル',
    export: '明細を書き出す',
  },
}
