import fs from 'node:fs'
import path from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'

/**
 * The browser that still holds the window's profile, or null: one whose application was killed, or whose window
 * has only just closed. A new browser would hand over to it and end.
 */
export function profileHolder(profileFolder: string): number | null {
  try {
    const holder = Number(fs.readlinkSync(lockFile(profileFolder)).split('-').at(-1))
    // The number may have gone to another program since. On a desktop with a session bus, a browser that is up writes its
    // arguments anew, with blanks between them.
    const command = fs.readFileSync(`/proc/${holder}/cmdline`, 'utf8').replaceAll('\0', ' ')
    return command.includes(` --user-data-dir=${profileFolder} --`) ? holder : null
  } catch {
    return null
  }
}

/** Lets the browser that holds the profile end, and ends it when it does not. */
export async function endProfileHolder(profileFolder: string): Promise<void> {
  const patience = Date.now() + 3000
  for (let holder = profileHolder(profileFolder); holder; holder = profileHolder(profileFolder)) {
    if (Date.now() > patience) process.kill(holder, 'SIGKILL')
    await sleep(50)
  }
}

/**
 * Makes the folder ready for a new browser: without the lock that a killed one left, in which an old name of the
 * machine would keep every later one from starting. The browser keeps nothing of what is typed into the page: it
 * would outlast a ledger that the person has emptied.
 */
export function prepareProfile(profileFolder: string): void {
  const folder = path.join(profileFolder, 'Default')
  fs.rmSync(lockFile(profileFolder), { force: true })
  fs.mkdirSync(folder, { recursive: true, mode: 0o700 })
  for (const name of sessionFolders) {
    fs.rmSync(path.join(folder, name), { recursive: true, force: true })
    fs.writeFileSync(path.join(folder, name), '')
  }
  const preferences = path.join(folder, 'Preferences')
  if (!fs.existsSync(preferences)) fs.writeFileSync(preferences, JSON.stringify(firstPreferences))
}

/** Here it notes the fields of every open page. No setting prevents that, but a file in the folder's place does. */
const sessionFolders = ['Sessions', 'Sessions_Encrypted']

const firstPreferences = {
  autofill: { profile_enabled: false, credit_card_enabled: false },
  credentials_enable_service: false,
}

function lockFile(profileFolder: string): string {
  return path.join(profileFolder, 'SingletonLock')
}
