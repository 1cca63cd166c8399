import path from 'node:path'
import { pathToFileURL } from 'node:url'
import { openWithSystem } from './open-address.ts'
import { runProgram } from './run-program.ts'

/** Shows a file, selected, in the file manager; where that cannot be asked to, its folder is opened. */
export async function showFile(file: string): Promise<void> {
  const shown = await runProgram('gdbus', showItemsCall(file)).catch(() => null)
  if (shown?.code !== 0) await openWithSystem(path.dirname(path.resolve(file)))
}

/** The arguments of the call. The list of addresses is a text in a notation of its own, with quotes around each. */
function showItemsCall(file: string): string[] {
  const address = pathToFileURL(file).href.replaceAll("'", '%27')
  return [
    'call',
    '--session',
    '--dest=org.freedesktop.FileManager1',
    '--object-path=/org/freedesktop/FileManager1',
    '--method=org.freedesktop.FileManager1.ShowItems',
    `['${address}']`,
    '',
  ]
}
