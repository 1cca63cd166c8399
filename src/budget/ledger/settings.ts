import { ledgerDb } from './ledger-file.ts'

/** The text kept under a settings key, or null when there is none. */
export function getSetting(key: string): string | null {
  const value = ledgerDb()
    .prepare<[string], string>('SELECT value FROM settings WHERE key = ?')
    .pluck()
    .get(key)
  return value ?? null
}

let written = 0

/** Takes a settings key away with its text. */
export function removeSetting(key: string) {
  written += ledgerDb().prepare('DELETE FROM settings WHERE key = ?').run(key).changes
}

/** Keeps a text under a settings key, in place of the one before. */
export function setSetting(key: string, value: string) {
  written += ledgerDb()
    .prepare(
      'INSERT INTO settings (key, value) VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET value = excluded.value',
    )
    .run(key, value).changes
}

/** How many rows of the settings this process has written. */
export function settingsWritten(): number {
  return written
}

/** The setting read as JSON, or `fallback` when it is missing or is no JSON. Its shape is the caller's to test. */
export function readJsonSetting<T>(key: string, fallback: T): T {
  const text = getSetting(key)
  if (text === null) return fallback
  try {
    return JSON.parse(text)
  } catch {
    return fallback
  }
}
