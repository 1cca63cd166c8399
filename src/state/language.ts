import { createJsonFile } from './json-file.ts'

const supportedLanguages = ['en', 'ja'] as const

export type Language = (typeof supportedLanguages)[number]

const languageFile = createJsonFile('language.json')

/** The language that the window and the figures' texts are written in. The chat always answers in English. */
export function interfaceLanguage(): Language {
  const chosen = [process.env.ORVEL_UI_LANG, languageFile.read().language]
  return chosen.find(isSupportedLanguage) ?? machineLanguage()
}

/** Changes the language from now on. Gives false when that could not be saved. */
export function setInterfaceLanguage(language: Language): boolean {
  return languageFile.write({ language })
}

// Asked for with each line of a file that cannot be read, and slow to find out.
const machineLocale = new Intl.DateTimeFormat().resolvedOptions().locale

/** The machine's language where the application speaks it, else English. */
export function machineLanguage(locale: string = machineLocale): Language {
  const language = locale.split(/[-_]/, 1)[0].toLowerCase()
  return isSupportedLanguage(language) ? language : 'en'
}

export function isSupportedLanguage(value: unknown): value is Language {
  return supportedLanguages.some((language) => language === value)
}
