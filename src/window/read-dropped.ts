import { fileTooLarge, largestBankFile } from '../bridge/file-size.ts'
import type { PickedFile } from '../import/import-records.ts'
import { mainRpc } from './main-rpc.ts'

/** Has the main process read a file that was dropped on the page or chosen in it. */
export async function readDropped(file: File): Promise<PickedFile> {
  // It would refuse such a file as well, but not before all of it had crossed over.
  if (file.size > largestBankFile)
    return { name: file.name, text: '', refused: 'declined', message: fileTooLarge }
  return mainRpc.readDroppedFile(file.name, await fileToBase64(file))
}

// No call takes more arguments than this in every browser.
const chunkLength = 32_768

async function fileToBase64(file: File): Promise<string> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  const chunks: string[] = []
  for (let start = 0; start < bytes.length; start += chunkLength) {
    chunks.push(String.fromCharCode(...bytes.subarray(start, start + chunkLength)))
  }
  return btoa(chunks.join(''))
}
