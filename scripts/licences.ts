import fs from 'node:fs'
import path from 'node:path'
import type { Package } from './shipped-packages.ts'

const ownTexts = path.join(import.meta.dirname, 'licences')

/** Writes the licence of Node.js and of each package into a folder. Raises when one has none. */
export function writeLicences(packages: Package[], folder: string) {
  fs.mkdirSync(folder, { recursive: true })
  fs.copyFileSync(path.join(ownTexts, 'Node.js.txt'), path.join(folder, 'Node.js.txt'))
  for (const each of packages) {
    fs.writeFileSync(path.join(folder, `${each.name.replace('/', ' ')}.txt`), licenceText(each))
  }
}

function licenceText({ name, folder, license }: Package): string {
  const files = fs.readdirSync(folder).filter((file) => /^(licen[cs]e|copying|notice)/i.test(file))
  if (files.length > 0)
    return files.map((file) => fs.readFileSync(path.join(folder, file), 'utf8')).join('\n')
  // Some only name the licence that they come under.
  const common = path.join(ownTexts, `${license}.txt`)
  if (!fs.existsSync(common)) throw new Error(`The package “${name}” comes without the text of its licence.`)
  return `${name} comes under this licence:\n\n${fs.readFileSync(common, 'utf8')}`
}
