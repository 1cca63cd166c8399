import type { Language } from '../state/language.ts'

/** What a person reads, in each language of the window. */
export type Told = Readonly<Record<Language, string>>

/** An error for the person: what happened, and what they can do. Its own message, for the log, is the English one. */
export function toldError(told: Told, options?: ErrorOptions): Error & { told: Told } {
  return Object.assign(new Error(told.en, options), { told })
}

/** An error that refuses what the person wanted to enter or change. */
export function refusal(en: string, ja: string): Error {
  return toldError({ en, ja })
}

/** What an error tells the person; null for one in the words of a program. */
export function toldBy(error: unknown): Told | null {
  const { told, code } = Object(error) as { told?: Told; code?: unknown }
  if (told) return told
  // The database says more exactly what the person need not know: SQLITE_IOERR_WRITE.
  const [kind] = /^SQLITE_[A-Z]+/.exec(String(code)) ?? [code]
  return diskFailures.get(kind) ?? null
}

/** Says what has failed, and why. */
export function failedBy(what: Told, error: unknown): Told {
  const why = toldBy(error) ?? { en: 'Try again in a moment.', ja: '時間をおいて、もう一度お試しください。' }
  return { en: `${what.en} ${why.en}`, ja: `${what.ja}${why.ja}` }
}

const full = {
  en: 'The disk is full, so nothing was saved. Make some free space and try again.',
  ja: 'ディスクがいっぱいのため、何も保存されませんでした。空き容量を増やして、もう一度お試しください。',
}
const failing = {
  en: 'The disk did not take or give your data, so nothing was saved. Check the disk and try again.',
  ja: 'ディスクの読み書きに失敗したため、何も保存されませんでした。ディスクを確認して、もう一度お試しください。',
}
const forbidden = {
  en: 'You have no right to use that place. Change its permissions and try again.',
  ja: 'その場所を使う権限がありません。アクセス権を変更して、もう一度お試しください。',
}
const missing = {
  en: 'That place is not there any more. Look where it has gone and try again.',
  ja: 'その場所が見つかりません。移動先を確認して、もう一度お試しください。',
}
const damaged = {
  en: 'The file with your data is damaged. Quit Orvel Local and open it again: it then tells what can be done.',
  ja: 'データのファイルが壊れています。Orvel Localを終了して開き直すと、できることが表示されます。',
}

/** What a person can do about a disk, by the code with which the system or the database refuses. */
const diskFailures: ReadonlyMap<unknown, Told> = new Map(
  Object.entries({
    ...{ ENOSPC: full, EDQUOT: full, SQLITE_FULL: full },
    ...{ EIO: failing, SQLITE_IOERR: failing },
    ...{ EACCES: forbidden, EPERM: forbidden, SQLITE_CANTOPEN: forbidden },
    ...{ ENOENT: missing, ENOTDIR: missing },
    ...{ SQLITE_CORRUPT: damaged, SQLITE_NOTADB: damaged },
    EROFS: {
      en: 'That disk can only be read. Use a place on another one.',
      ja: 'そのディスクは読み取り専用です。別のディスクを使ってください。',
    },
    SQLITE_READONLY: {
      en: 'Your data is open read-only, so nothing was saved.',
      ja: 'データは読み取り専用で開いているため、何も保存されませんでした。',
    },
    SQLITE_BUSY: {
      en: 'Another program is using your data, so nothing was saved. Try again in a moment.',
      ja: '別のプログラムがデータを使っているため、何も保存されませんでした。時間をおいて、もう一度お試しください。',
    },
  }),
)
