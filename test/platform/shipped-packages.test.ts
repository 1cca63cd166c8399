/*
 * Checks what goes into an installed copy: the package names found in source files, the packages
 * behind those names, and which files of a package are kept for this machine.
 */
import { deepEqual, equal, ok, throws } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { importedNames, packagesBehind, runsHere } from '../../scripts/shipped-packages.ts'
import { temporaryFolder } from '../temporary-folder.ts'

test('an installed copy gets the packages that its program imports, with theirs, and no tools', () => {
  const file = path.join(temporaryFolder(), 'program.ts')
  fs.writeFileSync(
    file,
    `import fs from 'node:fs'
import type { Plugin } from 'vite'
import { type Node } from 'typescript'
import { type Page, connect } from 'puppeteer-core'
import own from './own.ts'
export { unpackTar } from 'modern-tar/fs'
const late = () => import('better-sqlite3')`,
  )
  const names = importedNames([file])
  // Built-in modules, relative paths and imports of nothing but types drop out. puppeteer-core
  // stays because connect is a value beside the type, and a re-export and a late import count as
  // well.
  deepEqual(names, ['better-sqlite3', 'modern-tar/fs', 'puppeteer-core'])
  const packages = packagesBehind(names).map(({ name }) => name)
  // No import above names ws: it comes along as a dependency of puppeteer-core. The path
  // modern-tar/fs leads to the package modern-tar.
  for (const name of ['better-sqlite3', 'modern-tar', 'puppeteer-core', 'ws'])
    ok(packages.includes(name), name)
  for (const name of ['vite', 'typescript', 'react']) ok(!packages.includes(name), name)
  throws(() => packagesBehind(['no-such-package/part']), /“no-such-package”.* is missing/)
})

test('of a package only what runs on this machine comes along', () => {
  const here = `${process.platform}-${process.arch}`
  // A file that names a platform has to match the running one, so the matching rows are built from
  // it. addon.node names none and is kept, and so is ort.node.min.mjs, where node is no file
  // ending.
  for (const [file, expected] of [
    ['lib/index.js', true],
    ['LICENSE.md', true],
    ['lib/index.d.ts', false],
    ['src/binder.cpp', false],
    [`prebuilds/${here}.node`, true],
    [`keyring.${here}.node`, true],
    ['prebuilds/win32-arm64.node', false],
    ['prebuilds/linuxmusl-x64.node', false],
    ['build/Release/addon.node', true],
    ['dist/ort.node.min.mjs', true],
    ['dist/ort-wasm-simd-threaded.wasm', true],
    ['dist/ort.webgpu.min.mjs', false],
    ['dist/ort-wasm-simd-threaded.jsep.wasm', false],
  ] as const) {
    equal(runsHere(file), expected, file)
  }
})
