// Brings the packages of the lock file into node_modules. It runs on whatever Node.js the machine has, so it uses
// nothing newer than version 14; one of the packages is the Node.js that everything else runs on.
import { spawnSync } from 'node:child_process'
import crypto from 'node:crypto'
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { fileURLToPath } from 'node:url'

const root = path.dirname(path.dirname(fileURLToPath(import.meta.url)))
const inside = (...names) => path.join(root, ...names)
// Also what the machine's own settings leave out, such as the tools that build the page. Packages come ready made, so
// none runs a script of its own.
const everything = ['ci', '--include=dev', '--include=optional', '--ignore-scripts']
const readJson = (...names) => JSON.parse(fs.readFileSync(inside(...names), 'utf8'))
const nodePackage = `node-${process.platform}-${process.arch}`

if (process.argv[2] === 'alone') install()
else if (!installed()) {
  console.log('Getting the packages of Orvel Local. This happens once and takes a minute or so.')
  // Two starts at once would install into one folder: the second waits for the first. The lock ends with its process.
  const again = [process.execPath, fileURLToPath(import.meta.url), 'alone']
  const { error, status } = spawnSync('flock', [inside('package-lock.json'), ...again], { stdio: 'inherit' })
  if (error) install()
  else if (status !== 0) process.exitCode = 1
}
if (installed()) linkNode()

/**
 * Whether every package is there as the lock file wants it, by the list that npm writes last. The times of the files
 * do not count: installing again first deletes everything, and a machine without a network could not bring it back.
 */
function installed() {
  try {
    const present = readJson('node_modules', '.package-lock.json').packages
    // npm also leaves out an optional package that it could not fetch, and says nothing.
    const isForHere = ({ os = [], cpu = [], libc = [] }) =>
      os.includes(process.platform) && cpu.includes(process.arch) && !libc.includes('musl')
    const isThere = ([place, wanted]) =>
      place === '' ||
      (present[place] ? present[place].version === wanted.version : wanted.optional && !isForHere(wanted))
    return (
      Object.entries(readJson('package-lock.json').packages).every(isThere) &&
      fs.existsSync(inside('node_modules', nodePackage, 'bin', 'node'))
    )
  } catch {
    return false
  }
}

/** Many versions of npm take this link away together with the Node.js of another processor, which they leave out. */
function linkNode() {
  const link = inside('node_modules', '.bin', 'node')
  if (fs.existsSync(link)) return
  fs.mkdirSync(path.dirname(link), { recursive: true })
  // Renamed into its place, so that two starts at once do not meet.
  const own = `${link}.${process.pid}`
  fs.symlinkSync(path.join('..', nodePackage, 'bin', 'node'), own)
  fs.renameSync(own, link)
}

function install() {
  if (installed()) return
  const node = readJson('package-lock.json').packages[`node_modules/${nodePackage}`]
  if (!node) {
    console.error(`Orvel Local does not run on this kind of machine (${process.platform}, ${process.arch}).`)
    process.exitCode = 1
    return
  }
  const isOld = Number.parseInt(process.versions.node, 10) < Number.parseInt(node.version, 10)
  // An npm that is too old for the lock file fails, even on a new Node.js.
  if ((!isOld && npm(everything) && installed()) || (installWith(node) && installed())) return
  console.error('The packages could not be installed. Is this machine online? What npm said stands above.')
  process.exitCode = 1
}

/** An older Node.js leaves out packages that need a newer one, and says nothing: so the right one comes first. */
function installWith(node) {
  const [, npmVersion, npmDigest] = /^npm@([\d.]+)\+sha512\.(\w+)$/.exec(
    readJson('package.json').packageManager,
  )
  const nodeDigest = Buffer.from(node.integrity.replace('sha512-', ''), 'base64').toString('hex')
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'orvel-packages-'))
  try {
    return (
      unpack(folder, nodePackage, node.version, nodeDigest) &&
      unpack(folder, 'npm', npmVersion, npmDigest) &&
      npm(everything, {
        command: [
          path.join(folder, nodePackage, 'bin', 'node'),
          path.join(folder, 'npm', 'bin', 'npm-cli.js'),
        ],
      })
    )
  } finally {
    fs.rmSync(folder, { recursive: true, force: true })
  }
}

/** Brings one package into a folder of its own name, and tells whether it came and has this digest. */
function unpack(folder, name, version, digest) {
  if (!npm(['pack', `${name}@${version}`], { cwd: folder })) return false
  const archive = path.join(folder, `${name}-${version}.tgz`)
  if (crypto.createHash('sha512').update(fs.readFileSync(archive)).digest('hex') !== digest) {
    console.error(`The package “${name}” is not the one that was expected, so it was not used.`)
    return false
  }
  const target = path.join(folder, name)
  fs.mkdirSync(target)
  const words = ['-xzf', archive, '-C', target, '--strip-components=1']
  const { error, status } = spawnSync('tar', words, { stdio: 'inherit' })
  if (error) console.error(`The program “tar” could not be started: ${error.message}`)
  return status === 0
}

function npm(words, { command, cwd = root } = {}) {
  // Another package manager puts itself there.
  const own = /npm-cli\.js$/.test(process.env.npm_execpath) && process.env.npm_execpath
  // The Node.js that runs this may lie in node_modules, which a failed npm has emptied.
  const node = fs.existsSync(process.execPath) ? process.execPath : process.env.npm_node_execpath || 'node'
  const [program, ...first] = command || (own ? [node, own] : ['npm'])
  const quiet = ['--no-audit', '--no-fund', '--loglevel=error']
  return (
    spawnSync(program, [...first, ...words, ...quiet], { cwd, stdio: ['ignore', 'ignore', 'inherit'] })
      .status === 0
  )
}
