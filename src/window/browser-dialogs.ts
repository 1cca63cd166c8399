import { bankFileExtensions } from '../bridge/file-extensions.ts'
import type { PickedFile } from '../import/import-records.ts'
import { mainRpc } from './main-rpc.ts'
import { readDropped } from './read-dropped.ts'

// The main process asks by a window of the desktop's own. On a machine that has none, the browser's takes its place,
// which it shows for a few seconds after a press.

/** Asks for a bank file and has it read; null when the person cancelled. */
export async function pickBankFile(): Promise<PickedFile | null> {
  try {
    return await mainRpc.pickCsv()
  } catch (error) {
    if (!isWithoutDialog(error)) throw error
    const file = await chooseFile()
    return file && readDropped(file)
  }
}

/** Asks where to save a table, and gives where it is saved; null when the person cancelled. */
export async function saveTable(name: string, text: string): Promise<string | null> {
  try {
    return await mainRpc.saveCsv(name, text)
  } catch (error) {
    if (!isWithoutDialog(error)) throw error
    return saveFromPage(name, text)
  }
}

function isWithoutDialog(error: unknown): boolean {
  return error instanceof Error && error.name === 'NoFileDialog'
}

function chooseFile(): Promise<File | null> {
  const { promise, resolve } = Promise.withResolvers<File | null>()
  const field = document.createElement('input')
  field.type = 'file'
  field.accept = bankFileExtensions.map((extension) => `.${extension}`).join()
  field.onchange = () => resolve(field.files?.item(0) ?? null)
  field.oncancel = () => resolve(null)
  field.click()
  return promise
}

/** Not every browser has it, so the page's types leave it out. */
type SavePicker = (options: {
  suggestedName: string
  types: { accept: Record<string, string[]> }[]
}) => Promise<FileSystemFileHandle>

async function saveFromPage(name: string, text: string): Promise<string | null> {
  const { showSaveFilePicker } = window as unknown as { showSaveFilePicker: SavePicker }
  const types = [{ accept: { 'text/csv': ['.csv'] } }]
  const handle = await showSaveFilePicker({ suggestedName: name, types }).catch((error: Error) => {
    if (error.name === 'AbortError') return null
    throw error
  })
  if (!handle) return null
  const file = await handle.createWritable()
  await file.write(text)
  await file.close()
  return handle.name
}
