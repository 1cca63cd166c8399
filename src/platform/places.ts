import os from 'node:os'
import path from 'node:path'

/** What the launcher of an installed copy adds to the command line. A run from the sources has it not. */
const installedArgument = '--installed'

/** Whether the launcher of an installed copy started this process. */
export function isInstalledCopy(): boolean {
  return process.argv.includes(installedArgument)
}

/** The person's own folder for this application. It is made when the application takes its place there. */
export function userDataFolder(): string {
  return path.join(baseFolder('XDG_CONFIG_HOME', '.config'), 'orvel-local')
}

/** One of the person's base folders. A relative path in the environment does not count. */
export function baseFolder(variable: string, belowHome: string): string {
  const set = process.env[variable]
  return set && path.isAbsolute(set) ? set : path.join(os.homedir(), belowHome)
}
