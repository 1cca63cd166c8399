import { fileTooLarge, largestBankFile } from '../bridge/file-size.ts'
import type { PickedFile } from '../import/import-records.ts'
import { mainRpc } from './main-rpc.ts'

/** Has the main process read a file that was dropped on the page or chosen in it. */
export async function readDropped(file: File): Promise<PickedFile> {
  // It would refuse such a file as well, but not before all of it had crossed over.
  if (file.size > largestBankFile)
    return { name: file.name, text: '', refused: 'declined', message: fileTooLarge }
  // Only here the browser finds that it was given a folder, or that the file has gone.
  const buffer = await file.arrayBuffer().catch(() => null)
  if (!buffer) return { name: file.name, text: '', refused: 'binary' }
  return mainRpc.readDroppedFile(file.name, toBase64(new Uint8Array(buffer)))
}

// No call takes more arguments than this in every browser.
const chunkLength = 32_768

function toBase64(bytes: Uint8Array): string {
  const chunks: string[] = []
  for (let start = 0; start < bytes.length; start += chunkLength) {
    chunks.push(String.fromCharCode(...bytes.subarray(start, start + chunkLength)))
  }
  return btoa(chunks.join(''))
}
