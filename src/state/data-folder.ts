import path from 'node:path'

let dataFolder: string | null = null

/** What the small JSON files hold, by their names. */
export const keptRecords = new Map<string, Record<string, unknown>>()

/** Tells where the ledger lies, and the small files beside it. What was read or written before is forgotten. */
export function setDataFolder(folder: string) {
  dataFolder = folder
  keptRecords.clear()
}

/** The path of a file beside the ledger; null before the folder is known. */
export function pathBesideLedger(name: string): string | null {
  return dataFolder && path.join(dataFolder, name)
}
