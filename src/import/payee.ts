import { withPlainNumbers } from '../budget/names/answers-by-text.ts'
import { type NamePiece, namePieces, namesNobody } from '../budget/names/name-pieces.ts'
import { paymentService } from '../budget/names/payment-services.ts'
import { saysOnlyWays } from '../budget/names/ways-of-paying.ts'
import type { ImportRow } from './import-records.ts'
import { meaningOfRow, type PaymentRow } from './row-meanings.ts'

/** What tells who was paid. */
export type PaidRow = PaymentRow & Pick<ImportRow, 'rawGroup' | 'merchantText'>

/** They are paid to nobody. */
const nameless: ReadonlySet<string> = new Set([
  ...['cash', 'fee', 'interest-in', 'interest-out', 'dividend', 'card-bill', 'card-thanks', 'cash-in'],
])
const ownMoves: ReadonlySet<string> = new Set(['savings', 'own-account', 'top-up'])

/** What the texts of a row may name, a list for each. */
type Candidates = readonly (readonly NamePiece[])[]

/**
 * Names the payee of each row: what is left when the words of the bank are taken away. The vocabulary tells these, or the
 * other rows of the file, where they have them too.
 */
export function namePayees(paid: readonly PaidRow[]): void {
  const found: { rows: readonly PaidRow[]; isToPerson: boolean; isRefund: boolean; texts: Candidates }[] = []
  // Most lines of a long file are like others but for their numbers.
  const alike = Map.groupBy(paid, (row) => `${row.amount > 0}\n${withPlainNumbers(lineOf(row))}`)
  for (const rows of alike.values()) {
    const meaning = meaningOfRow(rows[0], false)
    for (const row of rows) row.meaning = meaning
    if (nameless.has(meaning ?? '')) continue
    // In what is spent, savings are part of a name: "Savings Mart".
    const namesMoves = meaning === null || meaning === 'purchase' || ownMoves.has(meaning)
    const texts = textsOf(rows[0]).map((text) => namePieces(text, namesMoves))
    const isToPerson = meaning === 'transfer' || meaning === 'rent'
    if (texts.some((pieces) => pieces.length > 0))
      found.push({ rows, isToPerson, isRefund: meaning === 'refund', texts })
  }
  const isBanks = bankPieces(
    found.flatMap(({ texts }) => texts),
    Math.max(3, found.length / 6),
  )
  const isLast = standsLast(found.map(({ texts }) => texts.flat()))
  const named = found.map(({ rows, isToPerson, isRefund, texts }) => {
    const [row] = rows
    const own = texts.map((pieces) => pieces.filter((piece) => !isBanks(piece)))
    // A column for the other side names it, whatever else was written.
    const ofColumn = namesOtherSide(row) ? own[0] : []
    const pieces = withoutNotes(ofColumn.length > 0 ? ofColumn : own.flat(), isToPerson)
    const labelled = pieces.filter(({ label }) => label === 'before-payee')
    // "From one to another" names both sides.
    const isFromTo = row.amount < 0 && labelled.length > 1
    // Beside a person's name "taxi" says what the money was for.
    const sure = isFromTo
      ? labelled.at(-1)
      : pieces.find((piece) => isSure(isToPerson ? { ...piece, shop: null, isCompany: false } : piece))
    const piece = sure ?? (isLast ? pieces.at(-1) : pieces[0]) ?? texts.flat()[0]
    // "Acme Iberia" pays wages, and is no airline.
    const isShop = piece.shop !== null && (row.amount < 0 || isRefund || piece.text.startsWith(piece.shop))
    return { rows, name: piece.text.split(/\s+/), shop: isShop ? piece.shop : null }
  })
  trimCommonWords(
    named.map(({ name }) => name),
    Math.max(3, alike.size / 4),
  )
  for (const { rows, name, shop } of named) {
    const payee = shop ?? name.join(' ')
    const place = /\d{3}/.test(payee) ? lineOf(rows[0]).indexOf(payee) : -1
    for (const row of rows) {
      const own = place < 0 ? payee : lineOf(row).slice(place, place + payee.length)
      row.merchantText = row.merchant
      row.merchant = own
    }
  }
}

function lineOf({ rawType, rawCategory, rawGroup, merchant, name, texts = [] }: PaidRow): string {
  const others = texts.filter((text) => text !== name)
  return [rawType, rawCategory, rawGroup, name, merchant === name ? '' : merchant, ...others].join('\n')
}

/** Without pieces that name nobody, and for a transfer without the bank of who was paid, where others are left. */
function withoutNotes(pieces: readonly NamePiece[], isToPerson: boolean): readonly NamePiece[] {
  const names = pieces.filter(({ text, isBank }) => (isBank ? !isToPerson : !namesNobody(text)))
  // Behind the name of a broker stands what for.
  return names.some(({ label }) => label !== 'after-payee') ? names : pieces
}

function textsOf({ merchant, name, texts = [], rawCategory, rawGroup, rawType }: PaidRow): string[] {
  const labels = [rawCategory, rawGroup, rawType]
  const others = texts.filter(
    (text) => /.{3}|^\p{Lo}{2}$/su.test(text) && !labels.includes(text) && !saysOnlyWays(text),
  )
  // A shop is paid through a service, whose name the bank gives.
  const ofBank = name === merchant ? [] : [name]
  return [
    ...new Set(paymentService(merchant) ? [...ofBank, ...others, merchant] : [merchant, name, ...others]),
  ]
}

function namesOtherSide({ merchant, name }: PaidRow): boolean {
  return merchant !== name && paymentService(merchant) === null
}

/** Days and branches are ever others, beside a shop too. */
function withoutNumbers(text: string): string {
  return text.toLowerCase().replace(/\d+/g, '')
}

function isSure({ shop, isCompany, isBank, label }: NamePiece): boolean {
  // Some banks end each line with the bank of who was paid: "YES BANK LIMITED".
  return label === 'before-payee' || (label === null && (shop !== null || (isCompany && !isBank)))
}

/** What stands before ever other names is the bank's. */
function bankPieces(texts: Candidates, many: number): (piece: NamePiece) => boolean {
  const followers = new Map<string, Set<string>>()
  for (const pieces of texts) {
    for (const [at, { text, label }] of pieces.slice(1).entries()) {
      // A reference comes behind whoever is paid.
      if (label === 'after-payee') continue
      const before = pieces[at].text
      followers.set(before, (followers.get(before) ?? new Set()).add(withoutNumbers(text)))
    }
  }
  return (piece) => !isSure(piece) && (followers.get(piece.text)?.size ?? 0) >= many
}

/** Whether those who are surely names stand at the end of their lines, behind what was paid for. */
function standsLast(lines: Candidates): boolean {
  const places = lines
    .filter(({ length }) => length > 1)
    .map((pieces) => [pieces.findIndex(isSure), pieces.length - 1])
  const known = places.filter(([at]) => at >= 0)
  const last = known.filter(([at, end]) => at === end)
  return known.length > 2 && last.length > known.length * 0.6
}

/** Takes off the first and the last words that stand beside many different ones, as towns and branches do. */
function trimCommonWords(names: string[][], many: number): void {
  for (const side of [0, -1, -1, -1]) {
    const beside = new Map<string, Set<string>>()
    for (const name of names) {
      if (name.length < 2) continue
      const word = name.at(side)!.toLowerCase()
      beside.set(word, (beside.get(word) ?? new Set()).add(withoutNumbers(name.at(side === 0 ? 1 : 0)!)))
    }
    for (const name of names) {
      if (name.length < 2 || (beside.get(name.at(side)!.toLowerCase())?.size ?? 0) < many) continue
      if (!/\p{L}/u.test(name.slice(side === 0 ? 1 : 0, side === 0 ? undefined : -1).join(''))) continue
      if (side === 0) name.shift()
      else name.pop()
    }
  }
}
