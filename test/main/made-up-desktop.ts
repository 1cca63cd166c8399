/*
 * Starts the application for another process, which steers it by lines on standard input and reads
 * what happened from standard output. Each input line becomes an event of the same name, and the
 * launch, quit, window and message box parts wait for theirs. The arguments give the data folder
 * and how the request for the place turns out: refused, taken or granted.
 */
import { EventEmitter, once } from 'node:events'
import { createInterface } from 'node:readline'
import { setTimeout as sleep } from 'node:timers/promises'
import { startApp } from '../../src/main/start.ts'
import type { Desktop, DesktopWindow } from '../../src/platform/desktop.ts'

// The whole main process on a desktop that only writes down what is asked of it, and does what it is told.
const [userDataFolder, place] = process.argv.slice(2)
const told = new EventEmitter()
createInterface(process.stdin).on('line', (line) => told.emit(line))
// The rejection and the throw take separate ways out of the program. By Node's default both end in
// the uncaughtException handler below, which prints them and keeps the process running.
told.on('an error', () => {
  Promise.reject(new Error('dropped'))
  setImmediate(() => {
    throw new Error('dropped')
  })
})
process.on('uncaughtException', ({ message }) => console.log(`error ${message}`))

const desktop: Partial<Desktop> = {
  userDataFolder,
  isPackaged: true,
  async takePlace() {
    if (place === 'refused') throw new Error('The disk is full.')
    if (place === 'taken') return null
    return {
      onLaunch: (listener) => void told.on('another launch', () => listener(['orvel-local://link?exit=1'])),
      close: () => console.log('place closed'),
    }
  },
  keychain: {
    isAvailable: async () => false,
    isMissing: async () => true,
    askAgain() {},
    encrypt: () => Promise.reject(new Error('There is no keychain.')),
    decrypt: () => Promise.reject(new Error('There is no keychain.')),
  },
  onPower() {},
  fetchModel: async () => null,
  loadUpdater: () => Promise.reject(new Error('There is no feed.')),
  registerScheme: () => Promise.reject(new Error('There is no xdg-mime.')),
  openWindow: makeWindow,
  async showMessage({ detail }) {
    // Drops the text up to the last colon and space of a line, so "Cause: The disk is full."
    // prints as "box: The disk is full."
    console.log(`box: ${detail.replace(/.*: /, '')}`)
    await once(told, 'a button')
    return 0
  },
  onQuitRequest: (listener) => void told.on('a signal', listener),
  exit() {
    console.log('exit')
    process.exit()
  },
}
await startApp(desktop as Desktop, [])

function makeWindow(): DesktopWindow {
  console.log('window opened')
  const events = new EventEmitter()
  const window = {
    isClosed: false,
    load: async () => console.log('page loaded'),
    bringForward: async () => console.log('window brought forward'),
    async close() {
      // The window counts as closed at once, while its browser takes 50 ms more. An exit that does
      // not wait for this promise loses the "browser ended" line.
      hasClosed()
      await sleep(50)
      console.log('browser ended')
    },
    send() {},
    listen: () => () => {},
    answer() {},
    on: (event: string, listener: () => void) => void events.on(event, listener),
  }
  const hasClosed = () => {
    window.isClosed = true
    events.emit('closed')
  }
  told.on('the window closed', hasClosed)
  return window as unknown as DesktopWindow
}
