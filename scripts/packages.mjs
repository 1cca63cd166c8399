// Brings the packages of the lock file into node_modules. It runs on whatever Node.js the machine has, so it uses
// nothing newer than version 14; one of the packages is the Node.js that everything else runs on.
import { spawnSync } from 'node:child_process'
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { fileURLToPath } from 'node:url'

const root = path.dirname(path.dirname(fileURLToPath(import.meta.url)))
const inside = (...names) => path.join(root, ...names)
// Whatever the machine's own settings leave out, such as the tools that build the page.
const everything = ['ci', '--include=dev', '--include=optional']
const readJson = (...names) => JSON.parse(fs.readFileSync(inside(...names), 'utf8'))

if (process.argv[2] === 'alone') install()
else if (!installed()) {
  console.log('Getting the packages of Orvel Local. This happens once and takes a minute or so.')
  // Two starts at once would install into one folder: the second waits for the first. The lock ends with its process.
  const again = [process.execPath, fileURLToPath(import.meta.url), 'alone']
  const { error, status } = spawnSync('flock', [inside('package-lock.json'), ...again], { stdio: 'inherit' })
  if (error) install()
  else if (status !== 0) process.exitCode = 1
}

/**
 * Whether every package is there as the lock file wants it, by the list that npm writes last. The times of the files
 * do not count: installing again first deletes everything, and a machine without a network could not bring it back.
 */
function installed() {
  try {
    const present = readJson('node_modules', '.package-lock.json').packages
    const isThere = ([place, { version, optional }]) =>
      place === '' || (present[place] ? present[place].version === version : optional)
    return (
      Object.entries(readJson('package-lock.json').packages).every(isThere) &&
      fs.existsSync(inside('node_modules', '.bin', 'node'))
    )
  } catch {
    return false
  }
}

function install() {
  if (installed()) return
  const { dependencies, packageManager } = readJson('package.json')
  const isOld = Number.parseInt(process.versions.node, 10) < Number.parseInt(dependencies.node, 10)
  const done = isOld ? installWith(dependencies.node, packageManager.split('@')[1]) : npm(everything)
  if (done && installed()) return
  console.error('The packages could not be installed. Is this machine online? What npm said stands above.')
  process.exitCode = 1
}

/** An older Node.js leaves out packages that need a newer one, and says nothing: so the right one comes first. */
function installWith(node, npmVersion) {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'orvel-packages-'))
  const tools = { dependencies: { node, npm: npmVersion }, allowScripts: { node: true } }
  fs.writeFileSync(path.join(folder, 'package.json'), JSON.stringify(tools))
  const bin = path.join(folder, 'node_modules', '.bin')
  try {
    return (
      npm(['install', '--no-package-lock'], { cwd: folder }) &&
      npm(everything, {
        command: [path.join(bin, 'node'), path.join(folder, 'node_modules', 'npm', 'bin', 'npm-cli.js')],
        env: { ...process.env, PATH: bin + path.delimiter + process.env.PATH },
      })
    )
  } finally {
    fs.rmSync(folder, { recursive: true, force: true })
  }
}

function npm(words, { command, cwd, env } = {}) {
  const own = process.env.npm_execpath
  const [program, ...first] = command || (own ? [process.execPath, own] : ['npm'])
  const quiet = ['--no-audit', '--no-fund', '--loglevel=error']
  const options = { cwd: cwd || root, env: env || process.env, stdio: ['ignore', 'ignore', 'inherit'] }
  return spawnSync(program, [...first, ...words, ...quiet], options).status === 0
}
