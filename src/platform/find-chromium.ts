import fs from 'node:fs'
import path from 'node:path'
import { toldError } from '../bridge/told-error.ts'

/**
 * The browser that shows the window: the one that `ORVEL_LOCAL_BROWSER` names, else the first that this machine
 * has, or null. Raises when the setting names no program.
 */
export function findChromium(environment: NodeJS.ProcessEnv = process.env): string | null {
  const folders = (environment.PATH ?? '').split(path.delimiter).filter(path.isAbsolute)
  const chosen = environment.ORVEL_LOCAL_BROWSER
  if (chosen) {
    const program = findProgram(chosen, folders)
    if (program) return program
    throw toldError({
      en: `ORVEL_LOCAL_BROWSER names “${chosen}”, which is no program on this machine. Give it the path of a browser, or none.`,
      ja: `ORVEL_LOCAL_BROWSERに指定された「${chosen}」は、この端末にありません。ブラウザーのパスを指定するか、設定を外してください。`,
    })
  }
  const found = browserNames.flatMap((name) => findProgram(name, [...folders, ...usualFolders]) ?? [])
  // A snap sees little of the person's files, so any other comes first.
  return found.find((program) => !isSnap(program)) ?? found[0] ?? null
}

/** Whether a browser comes as a snap, which cannot write to hidden folders of the person's home. */
export function isSnap(program: string): boolean {
  if (program.startsWith('/snap/') || fs.realpathSync(program).endsWith('/snap')) return true
  // Some systems leave a small script in the old place, which starts the snap.
  const { size } = fs.statSync(program)
  return size < 10_000 && fs.readFileSync(program, 'utf8').includes('/snap/bin/')
}

const browserNames = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
  'microsoft-edge-stable',
]

/** Where browsers lie when the desktop starts the application with a short PATH. */
const usualFolders = [
  '/usr/bin',
  '/usr/local/bin',
  '/opt/google/chrome',
  '/opt/microsoft/msedge',
  '/snap/bin',
]

function findProgram(name: string, folders: string[]): string | null {
  const places = name.includes('/') ? [path.resolve(name)] : folders.map((folder) => path.join(folder, name))
  return places.find(isProgram) ?? null
}

function isProgram(file: string): boolean {
  try {
    fs.accessSync(file, fs.constants.X_OK)
    return fs.statSync(file).isFile()
  } catch {
    return false
  }
}
