import type { fetchModel } from './model-download.ts'
import type { startModelRuntime } from './model-runtime.ts'

/**
 * What the application needs of the desktop below it, as one record. `main/` sees nothing else of the machine,
 * and a test hands in the same record with answers of its own.
 */
export type Desktop = {
  /** The person's own folder for this application; others may not look into it. */
  userDataFolder: string
  /** Whether this is an installed copy, not a run from the sources. */
  isPackaged: boolean
  /** Becomes the one running application of this data folder, or hands `args` to the one that runs: then null. */
  takePlace(dataFolder: string, args: string[]): Promise<Place | null>
  /** Makes this application the one that opens `orvel-local:` addresses. */
  registerScheme(): Promise<void>
  /** Starts to open a window and returns at once; nothing shows in it until `load`. */
  openWindow(options: WindowOptions): DesktopWindow
  /** Gives the number of the button pressed, or null when the box was dismissed. */
  showMessage(box: MessageBox): Promise<number | null>
  /** Gives the path chosen, or null when the dialog was cancelled. */
  pickFile(dialog: FileDialog): Promise<string | null>
  /** Gives the path chosen, or null when the dialog was cancelled. */
  pickSavePath(dialog: FileDialog): Promise<string | null>
  /** Hands an address to the system: a browser, a mail program. Raises when the system refuses it. */
  openAddress(address: string): Promise<void>
  /** Shows a file, selected, in the system's file manager. */
  showFile(path: string): Promise<void>
  /** The person's own keychain. */
  keychain: Keychain
  /** Calls back each time the machine wakes from sleep and each time its screen is unlocked. */
  onPower(listener: (event: 'resume' | 'unlock') => void): void
  /** Gives the one updater of an installed copy; a run from the sources has none. Raises when it cannot run here. */
  loadUpdater(): Promise<Updater>
  /** Starts the process in which the models run. */
  startModelRuntime: typeof startModelRuntime
  /** Gives the file of a model, fetched where it is missing. */
  fetchModel: typeof fetchModel
  /** Calls back each time the system asks the application to end: a signal, the end of the session. */
  onQuitRequest(listener: () => void): void
  /** Ends the process. */
  exit(): void
}

/** Seals texts, so that a file holds nothing that can be read without the person's own session. */
export type Keychain = {
  /** Whether it can open now what it has sealed. */
  isAvailable(): Promise<boolean>
  /** Whether the machine has none at all, rather than one that is locked. */
  isMissing(): Promise<boolean>
  /** A locked one asks the person to unlock it, once. Call this for what they do themselves: it may ask once more. */
  askAgain(): void
  encrypt(text: string): Promise<Buffer>
  /** Raises when these bytes do not come from `encrypt` on this machine. */
  decrypt(bytes: Buffer): Promise<string>
}

/** The place of the one running application. */
export type Place = {
  /** Calls back with the arguments of each later launch. */
  onLaunch(listener: (args: string[]) => void): void
  /** From now on a new launch no longer hands over: it waits for this process to end, then starts by itself. */
  close(): void
}

/** Fetches newer builds of an installed copy, and puts them in its place. */
export type Updater = {
  /** The newer version that was tried here, and did not start. It is not fetched again. */
  failed(): string | null
  /**
   * On: a build that `check` finds is downloaded at once, and one on the disk replaces the running one when the
   * application ends. Off, as at the start: neither.
   */
  setAutomatic(on: boolean): void
  /**
   * Asks the feed for a newer build. Gives the download that runs after it, one that ran before included, or null
   * when there is none. Raises when the feed could not be asked or trusted.
   */
  check(): Promise<UpdateDownload | null>
  /**
   * Asks the application to end as a signal of the system would. Once it has ended, the build on the disk takes its
   * place and starts, whatever `setAutomatic` was given last. Without such a build nothing happens.
   */
  quitAndInstall(): void
  /** A newer build was found, and its download begins; later, that build is whole, checked and on the disk. */
  on(event: 'found' | 'downloaded', listener: (version: string) => void): void
  /** How much of the download is there, in percent, with fractions. */
  on(event: 'progress', listener: (percent: number) => void): void
  /** A check or a download failed. A cancelled download did not fail. */
  on(event: 'error', listener: (error: Error) => void): void
}

/** A download in flight. */
export type UpdateDownload = {
  /** Settles once the download has ended, however it ended; never raises. */
  ended: Promise<void>
  /** Ends it and removes what it left on the disk. Nothing happens once it has ended. */
  cancel(): void
}

export type WindowOptions = {
  /** The folder with the built page, served to this window alone. */
  pageFolder: string
  /** In development: the address of a server that gives the page instead. */
  pageServer?: string
  /** Where the window keeps its own data, such as the page's local storage. */
  profileFolder: string
  width: number
  height: number
  /** Whether the page may ask for this address. Holds before the first page loads. */
  allows(address: string): boolean
  /** Hosts besides the page's own that `allows` lets through, in the resolver's own pattern form (`*.example.org`). */
  hosts: string[]
}

export type DesktopWindow = {
  /** Shows the page, or shows it again. */
  load(): Promise<void>
  /** Brings the window to the front, restored when it was minimised. */
  bringForward(): Promise<void>
  close(): Promise<void>
  readonly isClosed: boolean
  /** Sends texts to the page's listeners of `channel`. Dropped when the window is gone. */
  send(channel: string, ...texts: string[]): void
  /** Hears what the page sends on `channel`; gives the operation that ends it. */
  listen(channel: string, listener: (...texts: string[]) => void): () => void
  /** Answers what the page invokes on `channel`. */
  answer(channel: string, answerer: (...texts: string[]) => string | Promise<string>): void
  on(event: 'loaded' | 'focus' | 'closed', listener: () => void): void
  /** The page's process ended by itself; "clean-exit" when nothing was wrong. */
  on(event: 'crashed', listener: (reason: string, exitCode: number) => void): void
  /** The page asked for another page or a new window. Nothing of it opens here. */
  on(event: 'leaving', listener: (address: string) => void): void
}

/** What the page finds as `window.orvel`: its only way to the main process. */
export type PageBridge = {
  /** The listener is called with the event's own record, then the texts; gives the operation that ends it. */
  subscribe(channel: string, listener: (event: { channel: string }, ...texts: string[]) => void): () => void
  send(channel: string, ...texts: string[]): void
  invoke(channel: string, ...texts: string[]): Promise<string>
}

export type MessageBox = {
  kind: 'warning' | 'error'
  message: string
  detail: string
  /** The first is the one that Enter presses. */
  buttons: string[]
}

export type FileDialog = {
  title: string
  button?: string
  /** Extensions without their point; none means every file. */
  filters: { name: string; extensions: string[] }[]
  /** Where the dialog starts: a folder, or a suggested file name. */
  startAt?: string
}
