import fs from 'node:fs'
import path from 'node:path'
import { answersByText } from './answers-by-text.ts'

const folder = path.join(import.meta.dirname, '../../../data')

/** A list of `data/`, such as "shops/DE": what each of its lines begins with, and the words behind it. */
export const wordFile = answersByText((name: string): ReadonlyMap<string, readonly string[]> => {
  const lines = fs
    .readFileSync(path.join(folder, `${name}.tsv`), 'utf8')
    .trim()
    .split('\n')
  return new Map(
    lines.map((line) => {
      const [key, words = ''] = line.split('\t')
      return [key, words.split(', ').filter((word) => word !== '')]
    }),
  )
}, 200)

/** The names of all lists in a folder of `data/`. */
export function wordFilesIn(name: string): string[] {
  return fs
    .readdirSync(path.join(folder, name))
    .filter((file) => file.endsWith('.tsv'))
    .map((file) => `${name}/${path.basename(file, '.tsv')}`)
    .sort()
}
