import { type NamePiece, namePieces } from '../budget/names/name-pieces.ts'
import { paymentService } from '../budget/names/payment-services.ts'
import type { CheckedRow, ImportRow } from './import-records.ts'
import { meaningOfRow } from './row-meanings.ts'

/** They are paid to nobody. */
const nameless: ReadonlySet<string> = new Set([
  ...['cash', 'fee', 'interest-in', 'interest-out', 'dividend', 'card-bill', 'card-thanks', 'cash-in'],
])
const ownMoves: ReadonlySet<string> = new Set(['savings', 'own-account', 'top-up'])

/** Names the payee of each row: what is left when the words of the bank are taken away, which the vocabulary or the other rows tell. */
export function namePayees(usable: readonly CheckedRow[]): void {
  const found: { row: ImportRow; pieces: readonly NamePiece[] }[] = []
  for (const { row } of usable) {
    const meaning = meaningOfRow(row, false)
    if (nameless.has(meaning ?? '')) continue
    const isMove = ownMoves.has(meaning ?? '')
    const pieces = textsOf(row).flatMap((text) => namePieces(text, isMove))
    if (pieces.length > 0) found.push({ row, pieces })
  }
  const isBanks = bankPieces(found.map(({ pieces }) => pieces))
  const isLast = standsLast(found.map(({ pieces }) => pieces))
  const named = found.map(({ row, pieces }) => {
    const own = pieces.filter(({ text }) => !isBanks(text))
    const sure = own.find(isSure)
    const piece = sure ?? (isLast ? own.at(-1) : own[0]) ?? pieces[0]
    return { row, name: piece.text.split(/\s+/), shop: piece.shop }
  })
  trimCommonWords(
    named.map(({ name }) => name),
    Math.max(3, usable.length / 4),
  )
  for (const { row, name, shop } of named) row.merchant = shop ?? name.join(' ')
}

function isSure({ shop, isCompany, label }: NamePiece): boolean {
  return shop !== null || isCompany || label === 'before-payee'
}

/** What stands before ever other names is the bank's. */
function bankPieces(lines: readonly (readonly NamePiece[])[]): (text: string) => boolean {
  const followers = new Map<string, Set<string>>()
  for (const pieces of lines) {
    for (const [at, { text }] of pieces.slice(1).entries()) {
      const before = pieces[at].text
      followers.set(before, (followers.get(before) ?? new Set()).add(text))
    }
  }
  const many = Math.max(3, lines.length / 6)
  return (text) => (followers.get(text)?.size ?? 0) >= many
}

/** Whether those who are surely names stand at the end of their lines, behind what was paid for. */
function standsLast(lines: readonly (readonly NamePiece[])[]): boolean {
  const places = lines
    .filter(({ length }) => length > 1)
    .map((pieces) => [pieces.findIndex(isSure), pieces.length - 1])
  const known = places.filter(([at]) => at >= 0)
  const last = known.filter(([at, end]) => at === end)
  return known.length > 2 && last.length > known.length * 0.6
}

function textsOf({ merchant, name, texts = [], rawCategory, rawGroup, rawType }: ImportRow): string[] {
  const labels = [rawCategory, rawGroup, rawType]
  const others = texts.filter((text) => text.length > 2 && !labels.includes(text))
  // A shop is paid through a service, whose name the bank gives.
  return [...new Set(paymentService(merchant) ? [name, ...others, merchant] : [merchant, name, ...others])]
}

/** Takes off the first and the last words that stand beside many different ones, as towns and branches do. */
function trimCommonWords(names: string[][], many: number): void {
  for (const side of [0, -1, -1, -1]) {
    const beside = new Map<string, Set<string>>()
    for (const name of names) {
      if (name.length < 2) continue
      const word = name.at(side)!.toLowerCase()
      beside.set(word, (beside.get(word) ?? new Set()).add(name.at(side === 0 ? 1 : 0)!.toLowerCase()))
    }
    for (const name of names) {
      if (name.length < 2 || (beside.get(name.at(side)!.toLowerCase())?.size ?? 0) < many) continue
      if (!/\p{L}/u.test(name.slice(side === 0 ? 1 : 0, side === 0 ? undefined : -1).join(''))) continue
      if (side === 0) name.shift()
      else name.pop()
    }
  }
}
