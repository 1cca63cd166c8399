import { ledgerDb } from './ledger-file.ts'
import { getSetting } from './settings.ts'

/** A note on a month; its text is empty where the model wrote none that holds. */
type StoredNote = { text: string; factsHash: string; model: string; createdAt: string }

export function readNote(month: string): StoredNote | null {
  const note = ledgerDb()
    .prepare<[string], StoredNote>(
      'SELECT text, facts_hash AS factsHash, model, created_at AS createdAt FROM notes WHERE key = ?',
    )
    .get(`month:${month}`)
  return note ?? null
}

/** Keeps a note in place of the month's last one. */
export function upsertNote(month: string, note: Omit<StoredNote, 'createdAt'>): void {
  ledgerDb()
    .prepare(
      `INSERT INTO notes (key, kind, subject, facts_hash, text, model, created_at)
       VALUES ('month:' || @month, 'month', @month, @factsHash, @text, @model, @createdAt)
       ON CONFLICT (key) DO UPDATE
       SET facts_hash = excluded.facts_hash, text = excluded.text, model = excluded.model,
           created_at = excluded.created_at`,
    )
    .run({ month, ...note, createdAt: new Date().toISOString() })
}

/** Whether anybody sees the notes; not while the ledger is closed. */
export function notesShown(): boolean {
  try {
    return getSetting('narrator.show') === '1'
  } catch {
    return false
  }
}
