import fs from 'node:fs'
import net from 'node:net'
import path from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import Database from 'better-sqlite3'
import { type Told, toldError } from '../bridge/told-error.ts'
import type { Place } from './desktop.ts'

const retryMs = 100
const taken = 'taken'

/** Held until the process ends: a connection that nothing refers to would be closed, and its lock with it. */
const locks: Database.Database[] = []

/**
 * Becomes the one running application of this data folder, or hands `args` to the one that runs: then null.
 * While the other one is starting or quitting it neither answers nor gives up the place; both are tried again.
 */
export async function takePlace(
  dataFolder: string,
  args: string[],
  patienceMs = 30_000,
): Promise<Place | null> {
  fs.mkdirSync(dataFolder, { recursive: true, mode: 0o700 })
  checkWritable(dataFolder)
  closeToOthers(dataFolder)
  const folder = fs.openSync(dataFolder, fs.constants.O_DIRECTORY)
  // A socket's path has room for 107 bytes, and a data folder may be longer.
  const socketPath = `/proc/self/fd/${folder}/instance.socket`
  const deadline = Date.now() + patienceMs
  let takesLocks: boolean | undefined
  do {
    const lock = lockFile(path.join(dataFolder, 'instance.lock'))
    if (lock) {
      locks.push(lock)
      return await openPlace(socketPath)
    }
    if (await handOver(socketPath, args, deadline - Date.now())) {
      fs.closeSync(folder)
      return null
    }
    takesLocks ??= canLock(dataFolder)
    if (!takesLocks) break
    await sleep(retryMs)
  } while (Date.now() < deadline)
  fs.closeSync(folder)
  throw toldError(takesLocks ? silent : lockless)
}

const silent: Told = {
  en: 'Orvel Local is already running, but it does not answer. Sign out of this machine and in again, then open it.',
  ja: 'Orvel Localはすでに動いていますが、応答しません。この端末からいったんログアウトして、開き直してください。',
}
const lockless: Told = {
  en: 'The disk with your data cannot lock files, so Orvel Local does not open it there. Use a disk of this machine.',
  ja: 'データのあるディスクではファイルをロックできないため、Orvel Localは開きません。この端末のディスクを使ってください。',
}

function checkWritable(dataFolder: string) {
  try {
    fs.accessSync(dataFolder, fs.constants.W_OK)
  } catch (error) {
    const told = {
      en: 'Orvel Local may not write to this folder. Allow writing to it, then open Orvel Local again.',
      ja: 'このフォルダーに書き込む権限がありません。書き込みを許可してから、Orvel Localを開き直してください。',
    }
    throw toldError(told, { cause: error })
  }
}

/** The folder may have been there before, open to everyone on this machine. */
function closeToOthers(dataFolder: string) {
  try {
    fs.chmodSync(dataFolder, 0o700)
  } catch {
    // It belongs to someone else, or its disk knows no such rights.
  }
}

/** Some network disks refuse every lock, just as though another application held it. */
function canLock(dataFolder: string): boolean {
  const file = path.join(dataFolder, `instance.lock.${process.pid}`)
  try {
    const lock = lockFile(file)
    lock?.close()
    return lock !== null
  } finally {
    fs.rmSync(file, { force: true })
  }
}

/** Null when another one holds the lock. It ends with its process, however that ends, and two never both get it. */
function lockFile(file: string): Database.Database | null {
  const lock = new Database(file, { timeout: 0 })
  try {
    // Nothing is ever written, so no journal need lie beside it.
    lock.pragma('journal_mode = memory')
    lock.exec('BEGIN EXCLUSIVE')
    return lock
  } catch (error) {
    lock.close()
    if (error instanceof Database.SqliteError && error.code.startsWith('SQLITE_BUSY')) return null
    throw error
  }
}

async function openPlace(socketPath: string): Promise<Place> {
  const early: string[][] = []
  let notify = (args: string[]) => {
    early.push(args)
  }
  const connections = new Set<net.Socket>()
  const server = net.createServer((connection) => {
    connections.add(connection)
    connection.on('close', () => connections.delete(connection)).on('error', () => {})
    readLine(connection, (line) => {
      const args = JSON.parse(line)
      connection.end(`${taken}\n`)
      notify(args)
    })
  })
  // Whoever holds the lock is alone: a socket that lies there belongs to a process that has ended.
  fs.rmSync(socketPath, { force: true })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(socketPath, resolve)
  })
  const close = () => {
    server.close()
    for (const connection of connections) connection.destroy()
  }
  // Before the lock ends: afterwards the socket of that name may be the next application's.
  process.once('exit', close)
  return {
    onLaunch(listener) {
      notify = listener
      for (const args of early.splice(0)) listener(args)
    },
    close,
  }
}

/** Gives whether the running application took the arguments. */
function handOver(socketPath: string, args: string[], waitMs: number): Promise<boolean> {
  return new Promise((resolve) => {
    const connection = net.connect(socketPath, () => connection.write(`${JSON.stringify(args)}\n`))
    connection.setTimeout(Math.max(waitMs, 1), () => connection.destroy())
    connection.on('error', () => {}).on('close', () => resolve(false))
    readLine(connection, (line) => {
      resolve(line === taken)
      connection.destroy()
    })
  })
}

function readLine(connection: net.Socket, take: (line: string) => void) {
  let text = ''
  connection.setEncoding('utf8').on('data', (piece: string) => {
    text += piece
    if (text.endsWith('\n')) take(text.slice(0, -1))
  })
}
