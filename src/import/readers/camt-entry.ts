import { calendarDate } from '../../bridge/days.ts'
import { bankPhrases } from '../../budget/names/bank-words.ts'
import { isSum } from './balance-check.ts'
import { decimalFromParts, isMoneyOut } from './statement-amounts.ts'
import { foldSpaces, joinCutLines } from './statement-text.ts'
import type { BankStatement } from './statements-output.ts'
import { childrenNamed, descendants, valueAt, type XmlElement } from './xml.ts'

/** A booked entry: one row, or one for each payment of a batch. */
export type CamtEntry = { amount: string; rows: Row[] }

type Row = BankStatement['rows'][number]

/** What an entry of a message gives, or why it gives nothing. */
export function readCamtEntry(entry: XmlElement): CamtEntry | 'pending' | 'information' | 'unread' {
  const status = valueAt(entry, 'Sts/Cd', 'Sts').toUpperCase()
  if (status === 'PDNG') return 'pending'
  if (status === 'INFO') return 'information'
  const amount = camtAmount(entry, 'Amt')
  const date = dayAt(entry, 'ValDt') ?? dayAt(entry, 'BookgDt')
  if (!amount || !date) return 'unread'

  const details = descendants(entry)
    .filter((element) => element.name === 'TxDtls')
    .toArray()
  const reference = valueAt(entry, 'AcctSvcrRef', 'NtryRef')
  const information = valueAt(entry, 'AddtlNtryInf')
  const isReversal = valueAt(entry, 'RvslInd').toLowerCase() === 'true'
  const parts = details.length > 1 ? detailAmounts(entry, details) : null
  if (parts && isSum(parts, amount)) {
    const rows = details.map((detail, index) => {
      const own = valueAt(detail, 'Refs/AcctSvcrRef') || (reference && `${reference}/${index + 1}`)
      return detailRow(detail, { date, amount: parts[index], reference: own, information, isReversal })
    })
    return { amount, rows }
  }

  const row = detailRow(details[0] ?? null, { date, amount, reference, information, isReversal })
  if (details.length > 1) {
    // One row for a whole batch is not the first payment's alone.
    if (information) row.description = information
    if (details.some((detail) => counterpartyOf(detail, amount, isReversal) !== row.merchant))
      row.merchant = ''
  }
  return { amount, rows: [row] }
}

/** The amount at a path, signed by the indicator beside it or by another one. A minus turns the indicator round. */
export function camtAmount(
  element: XmlElement,
  path: string,
  indicator = valueAt(element, 'CdtDbtInd'),
): string | null {
  const parts = /^([+-]?)(\d{0,30}(?:\.\d{0,30})?)$/.exec(valueAt(element, path))
  if (!parts) return null
  return decimalFromParts(parts[2], (indicator.toUpperCase() === 'DBIT') !== (parts[1] === '-'))
}

function dayAt(entry: XmlElement, name: string): string | null {
  for (const path of [`${name}/Dt`, `${name}/DtTm`]) {
    const parts = /^(\d{4})-(\d\d)-(\d\d)/.exec(valueAt(entry, path))
    const date = parts && calendarDate(Number(parts[1]), Number(parts[2]), Number(parts[3]))
    if (date) return date
  }
  return null
}

/** The amounts of all details, or null when one has none. */
function detailAmounts(entry: XmlElement, details: readonly XmlElement[]): string[] | null {
  const indicator = valueAt(entry, 'CdtDbtInd')
  const amounts: string[] = []
  for (const detail of details) {
    const own = valueAt(detail, 'CdtDbtInd') || indicator
    const path = ['Amt', 'AmtDtls/TxAmt/Amt', 'AmtDtls/InstdAmt/Amt'].find((each) => valueAt(detail, each))
    const amount = path ? camtAmount(detail, path, own) : null
    if (!amount) return null
    amounts.push(amount)
  }
  return amounts
}

type RowFacts = {
  date: string
  amount: string
  reference: string
  information: string
  isReversal: boolean
}

function detailRow(detail: XmlElement | null, facts: RowFacts): Row {
  const { date, amount, reference, information, isReversal } = facts
  const counterparty = detail ? counterpartyOf(detail, amount, isReversal) : ''
  return {
    date,
    description:
      (detail && (remittance(detail) || valueAt(detail, 'AddtlTxInf'))) ||
      information ||
      (detail && paymentReference(detail)) ||
      counterparty ||
      (reference && `Ref. ${reference}`),
    merchant: counterparty,
    amount,
    sourceRef: reference,
  }
}

/** Who paid the money that came in, or got what went out. A payment that is taken back still names both as before. */
function counterpartyOf(detail: XmlElement, amount: string, isReversal: boolean): string {
  const creditor = partyName(detail, 'Cdtr') || partyName(detail, 'UltmtCdtr')
  const debtor = partyName(detail, 'Dbtr') || partyName(detail, 'UltmtDbtr')
  return isMoneyOut(amount) !== isReversal ? creditor || debtor : debtor || creditor
}

function partyName(detail: XmlElement, party: string): string {
  const name = valueAt(detail, `RltdPties/${party}/Nm`, `RltdPties/${party}/Pty/Nm`)
  return bankPhrases('t-nobody').includes(name.toLowerCase()) ? '' : name
}

/** What the payer wrote. Some countries have a place for it only beside the reference. */
function remittance(detail: XmlElement): string {
  const remittances = childrenNamed(detail, 'RmtInf')
  const texts = (elements: readonly XmlElement[], name: string) =>
    elements.flatMap((element) => childrenNamed(element, name)).map((piece) => foldSpaces(piece.text))
  const free = texts(remittances, 'Ustrd').filter(Boolean)
  if (free.length > 0) return joinCutLines(free, 140)
  const structured = remittances.flatMap((information) => childrenNamed(information, 'Strd'))
  // "?REJECT?0" is a mark of Swiss banks.
  return texts(structured, 'AddtlRmtInf')
    .filter((text) => !text.startsWith('?'))
    .join(' ')
}

function paymentReference(detail: XmlElement): string {
  const references = childrenNamed(detail, 'RmtInf')
    .flatMap((information) => childrenNamed(information, 'Strd'))
    .map((structured) => valueAt(structured, 'CdtrRefInf/Ref'))
    .filter(Boolean)
  return references.length > 0 ? `Ref. ${references.join(' ')}` : ''
}
