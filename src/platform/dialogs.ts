import os from 'node:os'
import path from 'node:path'
import { type Told, toldError } from '../bridge/told-error.ts'
import type { FileDialog, MessageBox } from './desktop.ts'
import { isMissingProgram, type ProgramResult, runProgram } from './run-program.ts'

/** Shows a message box. Where none can be shown, the text goes to the console and the box counts as dismissed. */
export async function showMessage(box: MessageBox): Promise<number | null> {
  const text = `${box.message}\n\n${box.detail}`
  const [first, ...others] = box.buttons
  // An error box has one button of its own, which tells it apart from a dismissal; the others print their names.
  const result = await runProgram('zenity', [
    `--${box.kind}`,
    '--no-markup',
    '--title=Orvel Local',
    `--text=${fitText(text)}`,
    `--ok-label=${first}`,
    ...others.map((button) => `--extra-button=${button}`),
  ]).catch((error: Error): ProgramResult => ({ code: null, output: '', errors: error.message }))
  if (result.code === 0) return 0
  const pressed = others.indexOf(result.output.trim())
  if (pressed >= 0) return pressed + 1
  if (!isDismissal(result))
    console.error(`${text}\n(This could not be shown in a window: ${result.errors.trim()})`)
  return null
}

/** Asks for a file to open. */
export function pickFile(dialog: FileDialog): Promise<string | null> {
  // The slash at the end makes it the folder to look into, not an entry to select.
  return askForPath(dialog, dialog.startAt ? [`--filename=${path.join(dialog.startAt, '/')}`] : [])
}

/** Asks where to save a file, and whether to replace one that is there. */
export function pickSavePath(dialog: FileDialog): Promise<string | null> {
  const start = path.resolve(os.homedir(), dialog.startAt ?? 'untitled')
  return askForPath(dialog, ['--save', '--confirm-overwrite', `--filename=${start}`])
}

async function askForPath({ title, filters }: FileDialog, args: string[]): Promise<string | null> {
  const result = await runProgram('zenity', [
    '--file-selection',
    `--title=${title}`,
    ...args,
    ...filters.map(({ name, extensions }) => `--file-filter=${name} | ${filterPatterns(extensions)}`),
  ]).catch((error) => {
    if (!isMissingProgram(error)) throw error
    throw noFileDialog({
      en: 'Choosing a file needs the program “zenity”, which is not installed on this machine. Install it and try again.',
      ja: 'ファイルを選ぶには「zenity」というプログラムが必要ですが、この端末にはありません。インストールしてから、もう一度お試しください。',
    })
  })
  // Only the last line end is the program's own: a file name may hold others.
  if (result.code === 0) return result.output.replace(/\n$/, '') || null
  if (isDismissal(result)) return null
  console.error(`The window for choosing a file could not be shown: ${result.errors.trim()}`)
  throw noFileDialog({
    en: 'The program “zenity” could not open its window for choosing a file. Try again, or start this machine anew.',
    ja: '「zenity」がファイルを選ぶ画面を開けませんでした。もう一度試すか、この端末を再起動してください。',
  })
}

/** The page knows it by its name, and asks in a way of its own. */
function noFileDialog(reason: Told): Error {
  return Object.assign(toldError(reason), { name: 'NoFileDialog' })
}

/** Code 1 means dismissed, but also that there is no screen to show anything on. */
function isDismissal({ code, errors }: ProgramResult): boolean {
  return code === 1 && !/open display/i.test(errors)
}

/** Matches capital and small letters alike, which the dialog by itself does not. */
function filterPatterns(extensions: string[]): string {
  if (extensions.length === 0) return '*'
  const eitherCase = (letter: string) => `[${letter.toLowerCase()}${letter.toUpperCase()}]`
  return extensions.map((extension) => `*.${extension.replace(/[a-z]/gi, eitherCase)}`).join(' ')
}

/**
 * The box grows with its text and never scrolls: past these bounds its buttons would lie outside the screen.
 * Characters that a program's argument cannot hold are left out.
 */
function fitText(text: string): string {
  const lines = text
    .replace(/[^\P{Cc}\n\t]/gu, '')
    .replace(/[^\s\u2e80-\uffef]{80}(?=\S)/g, '$&\n')
    .split('\n')
  const short = lines.slice(0, 14).join('\n').slice(0, 900)
  return short.length < lines.join('\n').length ? `${short}…` : short
}
