import fs from 'node:fs'
import path from 'node:path'
import { parseSync } from 'vite'

const root = path.dirname(import.meta.dirname)

export type Package = { name: string; folder: string; license: string }

/**
 * What the sources in these places import from packages, letter by letter. Types do not count, as nothing of them is
 * left when the program runs.
 */
export function importedNames(files: string[]): string[] {
  const names = new Set(files.flatMap(namesIn).filter((name) => /^(@[\w.-]+\/)?[a-z]/.test(name)))
  return [...names].filter((name) => !name.startsWith('node:')).sort()
}

function namesIn(file: string): string[] {
  const text = fs.readFileSync(file, 'utf8')
  if (file.endsWith('.css')) return [...text.matchAll(/@import\s+["']([^"']+)/g)].map(([, name]) => name)
  if (!/\.tsx?$/.test(file)) return []
  const { staticImports, staticExports, dynamicImports } = parseSync(file, text).module
  const isUsed = ({ entries }: { entries: { isType: boolean }[] }) =>
    entries.length === 0 || entries.some(({ isType }) => !isType)
  return [
    ...staticImports.filter(isUsed).map(({ moduleRequest }) => moduleRequest.value),
    ...staticExports
      .filter(isUsed)
      .flatMap(({ entries }) => entries.flatMap(({ moduleRequest }) => moduleRequest?.value ?? [])),
    ...dynamicImports.flatMap(({ moduleRequest: { start, end } }) => {
      const literal = /^['"`]([^'"`$]+)['"`]$/.exec(text.slice(start, end))
      return literal ? literal[1] : []
    }),
    // A picture or a font that is taken from a package by its path.
    ...[...text.matchAll(/node_modules\/((?:@[\w.-]+\/)?[\w.-]+)\//g)].map(([, name]) => name),
  ]
}

/** What packages bring along and this program never loads. */
const unneeded: Readonly<Record<string, readonly string[]>> = {
  // Draws the pages of a PDF, of which we read the text alone. It would add half as much again to the archive.
  'pdfjs-dist': ['@napi-rs/canvas'],
  // For browsers.
  'onnxruntime-web': ['flatbuffers', 'guid-typescript', 'long', 'platform', 'protobufjs'],
}

/** Some packages say that they install here, and hold a program for another processor. */
function isForOtherProcessor(name: string): boolean {
  return /\blinux-/.test(name) && !new RegExp(`\\blinux-${process.arch}\\b`).test(name)
}

/** The packages behind imported names, with all that those need in turn. Raises when one is not there. */
export function packagesBehind(names: string[]): Package[] {
  const found = new Map<string, Package>()
  const add = (name: string, from: string, isOptional: boolean) => {
    if (isOptional && isForOtherProcessor(name)) return
    const folder = findPackage(name, from)
    if (!folder && isOptional) return
    if (!folder)
      throw new Error(
        `The package “${name}”, which ${path.relative(root, from) || 'the application'} needs, is missing.`,
      )
    if (found.has(folder)) return
    const record = JSON.parse(fs.readFileSync(path.join(folder, 'package.json'), 'utf8'))
    found.set(folder, { name, folder, license: record.license })
    const {
      dependencies = {},
      optionalDependencies = {},
      peerDependencies = {},
      peerDependenciesMeta = {},
    } = record
    const isNeeded = (each: string) => !unneeded[name]?.includes(each)
    for (const each of Object.keys({ ...dependencies, ...peerDependencies }).filter(isNeeded)) {
      if (!peerDependenciesMeta[each]?.optional) add(each, folder, each in optionalDependencies)
    }
    for (const each of Object.keys(optionalDependencies).filter(isNeeded)) add(each, folder, true)
  }
  for (const name of names) {
    const parts = name.split('/', name.startsWith('@') ? 2 : 1)
    add(parts.join('/'), root, false)
  }
  return [...found.values()]
}

/** Looks where Node.js looks: in this folder's own packages, then further and further up. */
function findPackage(name: string, from: string): string | null {
  const folder = path.join(from, 'node_modules', name)
  if (fs.existsSync(path.join(folder, 'package.json'))) return folder
  return from === root ? null : findPackage(name, path.dirname(from))
}

/** Whether a file of a package is of use to a running program on this machine. */
export function runsHere(file: string): boolean {
  const name = path.basename(file)
  const machine = /^(?:.*[.-])?([a-z]+\d*-(?:x64|ia32|arm|arm64))\.node$/.exec(name)
  if (machine) return machine[1] === `${process.platform}-${process.arch}`
  // Beside the one for Node.js stands one for each kind of browser.
  if (/^ort[.-]/.test(name)) return /^ort(?:\.node\.min|-wasm-simd-threaded)\.(?:mjs|wasm)$/.test(name)
  // Types, sources of what is compiled, as a whole history too, and maps for a debugger.
  return !/\.(?:[cm]?tsx?|map|c|cc|cpp|h|hpp|gypi?|bundle)$/.test(name)
}
