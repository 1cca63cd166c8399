// Brings the packages of the lock file into node_modules. It runs on whatever Node.js the machine has, so it uses
// nothing newer than version 14; one of the packages is the Node.js that everything else runs on.
import { spawnSync } from 'node:child_process'
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { fileURLToPath } from 'node:url'

const root = path.dirname(path.dirname(fileURLToPath(import.meta.url)))
const inside = (...names) => path.join(root, ...names)
const changedAt = (file) => (fs.existsSync(file) ? fs.statSync(file).mtimeMs : 0)

// npm writes its own copy of the lock file last, so a broken-off installation has none.
const installed = () =>
  changedAt(inside('node_modules', '.package-lock.json')) >= changedAt(inside('package-lock.json')) &&
  fs.existsSync(inside('node_modules', '.bin', 'node'))

if (!installed()) alone(install)

function install() {
  if (installed()) return
  console.log('Getting the packages of Orvel Local. This happens once and takes a minute or so.')
  const { dependencies, packageManager } = JSON.parse(fs.readFileSync(inside('package.json'), 'utf8'))
  const isOld = Number.parseInt(process.versions.node, 10) < Number.parseInt(dependencies.node, 10)
  const done = isOld ? installWith(dependencies.node, packageManager.split('@')[1]) : npm(['ci'])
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
      npm(['ci'], {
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

/** Two starts at once would install into one folder: the second waits for the first. */
function alone(work) {
  const lock = inside('.installing')
  const mine = `${lock}.${process.pid}`
  fs.writeFileSync(mine, String(process.pid))
  while (!linked(mine, lock)) {
    if (!isRunning(Number(fs.readFileSync(lock, 'utf8')))) fs.unlinkSync(lock)
    else Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 300)
  }
  try {
    work()
  } finally {
    fs.unlinkSync(lock)
    fs.unlinkSync(mine)
  }
}

/** A link is there with its content or not at all. */
function linked(file, name) {
  try {
    fs.linkSync(file, name)
    return true
  } catch (error) {
    if (error.code === 'EEXIST') return false
    throw error
  }
}

function isRunning(pid) {
  try {
    return pid > 0 && process.kill(pid, 0)
  } catch {
    return false
  }
}
