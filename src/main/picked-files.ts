import { readFile, stat } from 'node:fs/promises'
import path from 'node:path'
import { bankFileExtensions } from '../bridge/file-extensions.ts'
import { fileTooLarge, largestBankFile } from '../bridge/file-size.ts'
import { failedBy, toldError } from '../bridge/told-error.ts'
import { currentRegion } from '../budget/money/regions.ts'
import type { PickedFile } from '../import/import-records.ts'
import { readBankFile, registerReader } from '../import/readers/bank-file.ts'
import { readPdfStatement } from '../import/readers/pdf.ts'
import { decodeText } from '../import/readers/text-decoding.ts'
import { readWorkbook } from '../import/readers/workbook.ts'
import type { Desktop } from '../platform/desktop.ts'
import { interfaceLanguage } from '../state/language.ts'
import { writeExport } from './export-file.ts'
import { fileDialogTexts } from './window-texts.ts'

// These two take what the readers of statement formats leave.
registerReader(readWorkbook)
registerReader(readPdfStatement)

let lastPickFolder: string | undefined

/** Asks for a bank file and reads it; null when the person cancelled. Nothing of it goes into the ledger yet. */
export async function pickCsv(desktop: Pick<Desktop, 'pickFile'>): Promise<PickedFile | null> {
  const texts = fileDialogTexts[interfaceLanguage()]
  const file = await desktop.pickFile({
    title: texts.import,
    button: texts.open,
    filters: [
      { name: texts.statements, extensions: [...bankFileExtensions] },
      { name: texts.allFiles, extensions: [] },
    ],
    startAt: lastPickFolder,
  })
  if (!file) return null
  lastPickFolder = path.dirname(file)
  const name = path.basename(file)
  try {
    const found = await stat(file)
    // A device or a pipe may never end.
    if (!found.isFile()) throw toldError(noFile)
    // A file of many gigabytes is refused before it fills the memory.
    if (found.size > largestBankFile) return { name, text: '', refused: 'declined', message: fileTooLarge }
    // A slow disk keeps only this file waiting.
    return await readFileOfLedger(name, await readFile(file))
  } catch (error) {
    const what = { en: `${name} could not be read.`, ja: `${name}を読み取れませんでした。` }
    throw toldError(failedBy(what, error), { cause: error })
  }
}

const noFile = {
  en: 'It is no ordinary file. Choose another one.',
  ja: '通常のファイルではありません。別のファイルを選んでください。',
}

/** Reads a file that was dropped on the window, which sends its bytes as base64 text. */
export function readDroppedFile(name: string, base64: string): Promise<PickedFile> {
  return readFileOfLedger(path.basename(name), Buffer.from(base64, 'base64'))
}

function readFileOfLedger(name: string, bytes: Uint8Array): Promise<PickedFile> {
  return readBankFile(name, bytes, (table) => decodeText(table, currentRegion().code))
}

/** Asks where to save an export. Gives the path written, or null when the person cancelled. */
export async function saveCsv(
  desktop: Pick<Desktop, 'pickSavePath'>,
  suggestedName: string,
  text: string,
): Promise<string | null> {
  const target = await desktop.pickSavePath({
    title: fileDialogTexts[interfaceLanguage()].export,
    filters: [{ name: 'CSV', extensions: ['csv'] }],
    startAt: suggestedName,
  })
  if (!target) return null
  try {
    writeExport(target, text)
  } catch (error) {
    const what = { en: `${target} could not be written.`, ja: `${target}を保存できませんでした。` }
    throw toldError(failedBy(what, error), { cause: error })
  }
  return target
}
