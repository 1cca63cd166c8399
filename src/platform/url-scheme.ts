import fs from 'node:fs'
import path from 'node:path'
import { ownInstallation } from './installation.ts'
import { baseFolder, isInstalledCopy } from './places.ts'
import { runProgram } from './run-program.ts'

const entryName = 'orvel-local.desktop'
const iconFile = path.join(import.meta.dirname, '../window/icon.svg')
const schemeType = 'x-scheme-handler/orvel-local'

/** Makes this application the one that opens `orvel-local:` addresses. */
export async function registerScheme(): Promise<void> {
  const folder = path.join(baseFolder('XDG_DATA_HOME', '.local/share'), 'applications')
  const file = path.join(folder, entryName)
  const entry = desktopEntry(launchCommand())
  if (readText(file) !== entry) {
    fs.mkdirSync(folder, { recursive: true })
    fs.writeFileSync(file, entry)
  }
  // The list of the person's own choices is left alone while it says so already.
  const choices = readText(path.join(baseFolder('XDG_CONFIG_HOME', '.config'), 'mimeapps.list'))
  if (choices.split('\n').includes(`${schemeType}=${entryName}`)) return
  const { code, errors } = await runProgram('xdg-mime', ['default', entryName, schemeType])
  if (code !== 0)
    throw new Error(`The system did not take this application for its addresses: ${errors.trim()}`)
}

function readText(file: string): string {
  return fs.existsSync(file) ? fs.readFileSync(file, 'utf8') : ''
}

/** How this very application is started again. A run from the sources keeps its data in the working folder. */
function launchCommand(): string[] {
  return isInstalledCopy()
    ? [ownInstallation.launcher]
    : ['env', '-C', process.cwd(), process.execPath, process.argv[1]]
}

/** The entry by which the desktop knows the application, its window and its addresses. */
export function desktopEntry(command: string[]): string {
  return `[Desktop Entry]
Type=Application
Name=Orvel Local
Icon=${escapeValue(iconFile)}
Exec=${escapeValue(command.map(quoteWord).join(' '))} %u
Terminal=false
MimeType=${schemeType};
StartupWMClass=orvel-local
`
}

/** Every value has escapes of its own, around those of the command's quotes. */
function escapeValue(value: string): string {
  return value.replaceAll('\\', '\\\\').replaceAll('\n', '\\n')
}

/** Plain words stay bare: some openers take the command apart at its spaces and know no quotes. */
function quoteWord(word: string): string {
  const literal = word.replaceAll('%', '%%')
  return /^[\w%+,./:=@-]+$/.test(word) ? literal : `"${literal.replace(/["$\\`]/g, '\\$&')}"`
}
