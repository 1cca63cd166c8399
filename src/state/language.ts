import fs from 'node:fs'
import path from 'node:path'
import { writeFileAtomic } from './atomic-file.ts'

export const supportedLanguages = ['en', 'ja'] as const

export type Language = (typeof supportedLanguages)[number]

let languageFile: string | null = null
let cached: Language | null = null

/** The language that the window and the figures' texts are written in. The chat always answers in English. */
export function interfaceLanguage(): Language {
  const forced = process.env.ORVEL_UI_LANG
  if (isSupportedLanguage(forced)) return forced
  if (cached) return cached
  // Not kept before the folder is known, or the file would never be read.
  if (!languageFile) return machineLanguage()
  cached = storedLanguage(languageFile) ?? machineLanguage()
  return cached
}

/** Changes the language from now on. When the file cannot be written, it holds until the application ends. */
export function setInterfaceLanguage(language: Language) {
  cached = language
  if (!languageFile) return
  try {
    writeFileAtomic(languageFile, `${JSON.stringify({ language })}\n`)
  } catch {
    // The language still holds for this run.
  }
}

/** Tells where the language is kept: beside the ledger, so that emptying the ledger leaves it alone. */
export function setLanguageFolder(folder: string) {
  languageFile = path.join(folder, 'language.json')
  cached = null
}

/** The machine's language where the application speaks it, else English. */
export function machineLanguage(
  locale: string = new Intl.DateTimeFormat().resolvedOptions().locale,
): Language {
  const language = locale.split(/[-_]/, 1)[0].toLowerCase()
  return isSupportedLanguage(language) ? language : 'en'
}

export function isSupportedLanguage(value: unknown): value is Language {
  return supportedLanguages.some((language) => language === value)
}

function storedLanguage(file: string): Language | null {
  try {
    const stored = JSON.parse(fs.readFileSync(file, 'utf8'))
    return isSupportedLanguage(stored?.language) ? stored.language : null
  } catch {
    return null
  }
}
