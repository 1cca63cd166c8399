/*
 * Names an account by the tail of its number, else by the institution, else by the file name
 * without its extension.
 */
import type { OpenedFile } from '../../../import/import-records.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'

/** What the account of a file is called until the person gives it a name. */
export function defaultAccountName(file: Pick<OpenedFile, 'name' | 'account' | 'institution'>): string {
  // A number of nothing but zeros or signs, such as "000-0", tells nothing and falls through to
  // the institution.
  if (/[1-9\p{L}]/u.test(file.account ?? '')) {
    return fillTemplate(uiTexts.imports.statementAccount, { last4: accountTail(file.account!) })
  }
  return file.institution?.trim() || nameWithoutExtension(file.name)
}

export function nameWithoutExtension(fileName: string): string {
  return fileName.replace(/\.[^.]*$/, '')
}

function accountTail(account: string): string {
  const compact = account.replace(/\s/g, '')
  // An account shaped like an IBAN keeps letters in its tail, so one ending in "0a1b" gives
  // "0A1B". Others go by digits: "**12-345" gives "2345", but "AB-12" has too few and stays whole.
  if (/^[a-z]{2}\d{2}[a-z\d]{8,}$/i.test(compact)) return compact.slice(-4).toUpperCase()
  const digits = compact.replace(/\D/g, '')
  return digits.length >= 4 ? digits.slice(-4) : compact
}
