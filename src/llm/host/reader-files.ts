import fs from 'node:fs/promises'
import path from 'node:path'
import { digestOf } from '../../platform/file-download.ts'

/** What has been learned about messages and answers. It ships with the application; `training/` makes it. */
export const readerFolder: string = path.join(import.meta.dirname, '../../../data/reader')

const learned = ['reader.onnx', 'fits.onnx', 'vocabulary.txt', 'signs.txt', 'trust.bin', 'asking-words.txt']

/** The files in which a failing disk, or a hand, has changed what was learned: whoever reads them reads noise. */
export async function damagedReaderFiles(folder: string = readerFolder): Promise<string[]> {
  const sums = await fs.readFile(path.join(folder, 'sums.txt'), 'utf8').catch(() => '')
  const damaged = learned.map(async (name) => {
    const digest = await digestOf(path.join(folder, name)).catch(() => null)
    return sums.includes(`${digest}  ${name}\n`) ? [] : name
  })
  return (await Promise.all(damaged)).flat()
}
