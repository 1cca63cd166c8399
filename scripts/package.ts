// Makes an installed copy of the application for this kind of machine, and what its updates need.
import { spawnSync } from 'node:child_process'
import crypto from 'node:crypto'
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { pipeline } from 'node:stream/promises'
import { parseArgs } from 'node:util'
import { createGzip } from 'node:zlib'
import { packTar } from 'modern-tar/fs'
import * as settings from '../src/bridge/build-settings.ts'
import { manifestName, signManifest } from '../src/platform/update-manifest.ts'
import { packageRecord } from '../src/state/package-record.ts'
import { writeLicences } from './licences.ts'
import { buildPage, isPageBuilt } from './page.ts'
import { importedNames, packagesBehind, runsHere } from './shipped-packages.ts'

const { values: wishes } = parseArgs({
  options: {
    /** The address of the folder that will hold the archive and the manifest. */
    feed: { type: 'string', default: settings.updateFeed },
    /** The file of an Ed25519 private key, as `openssl genpkey -algorithm ed25519` writes it. */
    'sign-with': { type: 'string' },
    /** The key that this copy's updates will be signed with, when that is another one: SPKI in base64. */
    'public-key': { type: 'string' },
    to: { type: 'string', default: 'dist-package' },
  },
})
const root = path.dirname(import.meta.dirname)
const target = path.resolve(wishes.to)
const { version } = packageRecord
const { platform, arch } = process
const privateKey = wishes['sign-with'] && crypto.createPrivateKey(fs.readFileSync(wishes['sign-with']))
const publicKey = wishes['public-key'] ?? (privateKey ? publicHalf(privateKey) : settings.updatePublicKey)

if (!isPageBuilt()) await buildPage()
fs.mkdirSync(target, { recursive: true })
const stage = fs.mkdtempSync(path.join(target, '.stage-'))
try {
  const build = path.join(stage, 'builds', version)
  putTogether(build)
  tryOut(build)
  const archive = await pack()
  writeManifest(archive)
} finally {
  fs.rmSync(stage, { recursive: true, force: true })
}

function putTogether(build: string) {
  const copy = (from: string, to: string, filter?: (file: string) => boolean) =>
    fs.cpSync(path.join(root, from), to, { recursive: true, dereference: true, filter })
  copy('scripts/installed/orvel-local', path.join(stage, 'orvel-local'))
  copy('scripts/installed/start', path.join(build, 'start'))
  fs.writeFileSync(path.join(stage, 'builds/current'), `${version}\n`)

  const page = path.join(root, 'src/window')
  copy('src', path.join(build, 'src'), (file) => file !== page)
  copy('src/window/icon.svg', path.join(build, 'src/window/icon.svg'))
  for (const name of ['dist', 'data', 'package.json']) {
    if (fs.existsSync(path.join(root, name))) copy(name, path.join(build, name))
  }
  fs.writeFileSync(path.join(build, 'src/bridge/build-settings.ts'), settingsOfBuild())

  fs.copyFileSync(process.execPath, path.join(build, 'node'))
  const packages = packagesBehind(importedNames(filesBelow(path.join(build, 'src'))))
  for (const { folder } of packages) {
    const place = path.relative(root, folder)
    // What it has in a folder of its own stands in the list by itself.
    const isOwn = (file: string) => !path.relative(folder, file).split(path.sep).includes('node_modules')
    copy(
      place,
      path.join(build, place),
      (file) => isOwn(file) && (fs.statSync(file).isDirectory() || runsHere(file)),
    )
  }
  // The model that reads messages was trained from the weights of this one.
  const firstWeights = { name: 'bge-small-en-v1.5', folder: path.join(root, 'data/reader'), license: 'MIT' }
  writeLicences(
    [...packages, ...packagesBehind(importedNames(filesBelow(page))), firstWeights],
    path.join(build, 'licences'),
  )
}

/** The settings as they are, with those that this build was given. */
function settingsOfBuild(): string {
  const given = { ...settings, updateFeed: wishes.feed, updatePublicKey: publicKey }
  return Object.entries(given)
    .map(([name, value]) => `export const ${name} = ${JSON.stringify(value)}\n`)
    .join('')
}

/** Loads every part of the program, in the copy itself: what is missing there must not first be missed by a person. */
function tryOut(build: string) {
  const names = importedNames(filesBelow(path.join(build, 'src')))
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'orvel-'))
  // What a package says that it could do with is no fault here. What it cannot do without is an error.
  const program = `
    console.warn = () => {}
    for (const name of ${JSON.stringify(['./src/main/start.ts', './src/platform/updater.ts', ...names])}) await import(name)
    const { damagedReaderFiles } = await import('./src/llm/host/reader-files.ts')
    const { bankNames, phraseBank } = await import('./src/llm/host/phrase-bank.ts')
    const damaged = [...await damagedReaderFiles(), ...bankNames.filter((name) => !phraseBank(name))]
    if (damaged.length > 0) throw new Error('These are missing or damaged in data/: ' + damaged.join(', '))
    const { loadMessageReader } = await import('./src/llm/host/message-reader.ts')
    const { loadAnswerReader } = await import('./src/llm/host/answer-reader.ts')
    await Promise.all([loadMessageReader(), loadAnswerReader()])
    const { takePlace } = await import('./src/platform/single-instance.ts')
    await takePlace(${JSON.stringify(folder)}, [])
    process.exit()`
  const { status } = spawnSync('./node', ['--input-type=module', '-e', program], {
    cwd: build,
    stdio: ['ignore', 'inherit', 'inherit'],
  })
  fs.rmSync(folder, { recursive: true })
  if (status !== 0)
    throw new Error('The copy does not start, so nothing was packaged. The reason stands above.')
}

async function pack(): Promise<string> {
  const archive = path.join(target, `orvel-local-${version}-${platform}-${arch}.tar.gz`)
  const folder = packTar([{ type: 'directory', source: stage, target: 'orvel-local', uid: 0, gid: 0 }], {
    // Whoever may read the folder may start it, whatever rights new files get on this machine.
    map: (header) => ({
      ...header,
      mode: header.type === 'directory' || header.mode! & 0o100 ? 0o755 : 0o644,
    }),
  })
  await pipeline(folder, createGzip({ level: 9 }), fs.createWriteStream(archive))
  console.log(`${archive} (${Math.round(fs.statSync(archive).size / 1e6)} MB)`)
  return archive
}

/** What installed copies ask for. An old one must not stay beside a new archive. */
function writeManifest(archive: string) {
  const manifest = path.join(target, manifestName(platform, arch))
  fs.rmSync(manifest, { force: true })
  if (!publicKey) console.log('This build takes no updates: it was given no key to check them with.')
  if (!privateKey) {
    console.log('It cannot be offered as an update: that needs a private key, given by --sign-with=FILE.')
    return
  }
  const bytes = fs.readFileSync(archive)
  const sha256 = crypto.createHash('sha256').update(bytes).digest('hex')
  const about = { version, platform, arch, archive: path.basename(archive), size: bytes.length, sha256 }
  fs.writeFileSync(manifest, signManifest(about, privateKey))
  console.log(`${manifest}\nPut both into ${wishes.feed}: the archive first.`)
}

function publicHalf(key: crypto.KeyObject): string {
  return crypto.createPublicKey(key).export({ format: 'der', type: 'spki' }).toString('base64')
}

function filesBelow(folder: string): string[] {
  return fs
    .readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => path.join(entry.parentPath, entry.name))
}
