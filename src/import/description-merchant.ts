import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { nameMerchants } from '../budget/ledger/transaction-changes.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'
import { longestText } from './row-words.ts'

/** The shop that a bank names in a field of its own within the description; empty when there is none. */
export function merchantNameFromDescription(description: string): string {
  const named = /(?:^|;)\s*merchant name:([^;]*)/i.exec(description)
  const line = description.slice(0, longestText)
  return (named ?? labelledField.exec(line))?.[1].trim() ?? withoutNumbersOfPayment(line)
}

/**
 * A line of a bank without what it adds for each single payment, or the rent had another name each month.
 * Empty for any other line.
 */
function withoutNumbersOfPayment(line: string): string {
  const text = line.replace(/\s{2,}|[^\S ]/g, ' ').trim()
  for (const pattern of linesOfPayments) {
    const found = pattern.exec(text)
    if (found) return found.slice(1).join(' ').replace(/\s+/g, ' ').trim()
  }
  return ''
}

/** The shop behind a payment service, which the bank takes for the one that was paid; empty when there is none. */
export function shopBehindService(description: string): string {
  return purchaseThrough.exec(description.slice(0, longestText))?.[1].trim() ?? ''
}

/** Who stands on the other side, else what was written, where a bank puts all that it knows into one column. */
const labelledField = new RegExp(
  String.raw`^\s*(?:auftraggeber|empfänger|zahlungspflichtiger|begünstigter|buchungstext):` +
    String.raw`((?:(?!kto/iban:|blz/bic:|buchungstext:| ref\. ).)*)`,
  'i',
)
/** What is in brackets names who was paid, and for what. */
const linesWithNumbers = [
  /^(.+?) DES:(.*?) ID:/,
  /^(.+?)(?:\s+\d{4,}\S*)?\s+(?:PPD|WEB|CCD|TEL) ID\b/,
  /^ORIG CO NAME:(.+?) (?:ORIG ID|DESC DATE|CO ENTRY DESCR):/i,
  /^(zelle transfer) conf# ?[a-z\d]+; (.+)$/i,
  /^(zelle (?:payment )?(?:to|from) .+?)(?: for "| on \d\d\/\d\d\b|;| conf#| (?=[a-z]*\d)[a-z\d]{8,}$)/i,
  /^(?:purchase|recurring payment) authorized on \d\d\/\d\d (.+?) [SP]\d{12,} CARD \d{4}\b/i,
  /^(.+?)\s+\d\d\/\d\d(?: PURCHASE\b.*)?$/,
]

/** French and Spanish banks put how one paid, the day and the number of the card around the name. */
const cardLine = String.raw`^(?:(?:facture|paiement|achat|avoir|credit|remboursement|ann paiement|par) )*(?:carte(?: bancaire)?|cb|psc)(?: du)?(?: x\d{4})?(?: rembt)?`
const dayOfPurchase = String.raw`\d\d[/.]?\d\d(?:[/.]?(?:\d\d){1,2})?`
const wayOfPaying = String.raw`^(?:\d+ )?(?:prlv|prelevement|vir|virement)(?: (?:sepa|europeen|instantane|inst|permanent|perm|emis|recu|web|logitel|en votre faveur|\d{6,}\w?))*`
const linesAroundNames = [
  String.raw`${cardLine} ${dayOfPurchase} (.+?)(?: (?:carte|cb)\b.*)?$`,
  `${cardLine} (.+?)(?: fact)? ${dayOfPurchase}(?: carte .*)?$`,
  String.raw`${wayOfPaying}(?:(?: /motif .*?)? (?:/ben|/?de|pour):?)? (.+?)(?: (?:/|(?:id|ref|reference|motif|mandat|ech)\b|\S*\d{4}).*)?$`,
  String.raw`^compra (?:en )?(.+?),? (?:con la )?tarj(?:eta)?\b`,
  `^recibo (.+?) (?:n[º°o]|ref)[ .]`,
].map((pattern) => new RegExp(pattern, 'i'))
const linesOfPayments = [...linesAroundNames, ...linesWithNumbers]
const purchaseThrough = /\bihr einkauf bei ((?:(?! ref\. )[^,;])+)/i

/** Gives stored rows without a merchant of their own the one that their description names, and tells how many. */
export function merchantsFromDescriptions(): number {
  const rows = ledgerDb()
    .prepare<[], Pick<TransactionRow, 'id' | 'name'>>(
      `SELECT id, name FROM transactions
       WHERE is_deleted = 0 AND (merchant IS NULL OR merchant IN ('', name)) AND name LIKE '%merchant name:%'`,
    )
    .all()
  return nameMerchants(rows.map(({ id, name }) => ({ id, merchant: merchantNameFromDescription(name) })))
}
