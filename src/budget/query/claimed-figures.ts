import {
  formatAmount,
  formatAmountExact,
  formatAmountIn,
  roundMoney,
  roundToUnit,
} from '../money/money-format.ts'
import { currencyDecimals } from '../money/money-style.ts'
import { currentRegion } from '../money/regions.ts'
import type { Claim } from './query-records.ts'

/** What has to fit the words around a figure. */
export type Backing = Pick<Claim, 'metric' | 'months'>

export type ClaimedFigures = {
  /** The claims that are written exactly like this. */
  writtenAs(figure: string): readonly Backing[]
  /** What a figure can be as the sum or the difference of two claims. */
  workedOut(value: number): readonly Backing[]
  /** Whether a claim in another currency is written like this. */
  isForeign(figure: string): boolean
}

/** The money claims of an answer, made ready for looking up its figures. */
export function claimedFigures(claims: readonly Claim[]): ClaimedFigures {
  const money = withoutRepeats(claims.filter(({ unit, value }) => unit === 'money' && Number.isFinite(value)))
  const own = money.filter(isOwnMoney)
  const foreign = money.filter((claim) => !isOwnMoney(claim))
  const byForm = new Map<string, Claim[]>()
  const formsOfValue = new Map<number, string[]>()
  for (const claim of own) {
    const forms = formsOfValue.get(claim.value) ?? ownForms(claim.value)
    formsOfValue.set(claim.value, forms)
    for (const form of forms) addTo(byForm, form, claim)
  }
  // The code takes the place of a symbol that another of the answer's currencies bears too.
  const beside = [...new Set(foreign.map(({ currency }) => currency!))]
  const foreignFigures = new Set<string>()
  for (const claim of foreign) {
    for (const value of [claim.value, Math.round(claim.value)]) {
      for (const others of [[], beside]) {
        const form = plainFigure(formatAmountIn(value, claim.currency!, others))
        foreignFigures.add(form)
        addTo(byForm, form, claim)
      }
    }
  }
  let sums: ((value: number) => Backing[]) | null = null
  return {
    writtenAs: (figure) => byForm.get(plainFigure(figure)) ?? [],
    workedOut(value) {
      sums ??= sumsAndDifferences(own)
      return sums(value)
    },
    isForeign: (figure) => foreignFigures.has(plainFigure(figure)),
  }
}

/** Whether a claim is in the ledger's own currency. */
function isOwnMoney({ currency }: Pick<Claim, 'currency'>): boolean {
  return !currency || currency.toUpperCase() === currentRegion().currency
}

/** An amount as it is compared: all blanks alike, and no marks of the writing direction. */
export function plainFigure(figure: string): string {
  return figure
    .replace(/[\u200e\u200f\u061c]/g, '')
    .replace(/\s+/g, ' ')
    .trim()
}

function ownForms(value: number): string[] {
  const forms = [formatAmount(value), formatAmount(Math.round(value)), formatAmountExact(value)]
  return [...new Set(forms.map(plainFigure))]
}

function addTo<Key, Item>(lists: Map<Key, Item[]>, key: Key, item: Item): void {
  const list = lists.get(key)
  if (!list) lists.set(key, [item])
  else if (list.at(-1) !== item) list.push(item)
}

/** Two rows of the same amount are two; a total that is claimed under several names is one. */
function withoutRepeats(claims: readonly Claim[]): Claim[] {
  const seen = new Map<string, Claim>()
  for (const claim of claims) {
    const { value, metric, months, currency, role, label } = claim
    const row = isSummaryClaim(claim) ? '' : label
    const key = [roundMoney(value), metric, months, currency, role, row].join('|')
    if (!seen.has(key)) seen.set(key, claim)
  }
  return [...seen.values()]
}

/** Whether a claim stands for more than a single row. */
function isSummaryClaim({ label = '' }: Pick<Claim, 'label'>): boolean {
  return !(
    label.startsWith('rows[') ||
    label.includes('.merchants[') ||
    label === 'charge.row' ||
    label === 'refund row'
  )
}

/** Among more rows than these nearly every figure is the sum of some two, which would vouch for anything. */
const fewRows = 40

/** Looks partners up by their amount: to try all pairs takes seconds over a long list. */
function sumsAndDifferences(claims: readonly Claim[]): (figure: number) => Backing[] {
  const entries = claims.map((claim) => ({
    claim,
    size: Math.abs(claim.value),
    isSummary: isSummaryClaim(claim),
    group: `${claim.metric}|${claim.months?.toSorted()}`,
  }))
  type Entry = (typeof entries)[number]
  const unit = 10 ** currencyDecimals()
  const keyOf = (group: string, units: number) => `${group}|${units}`
  const byAmount = new Map<string, Entry[]>()
  for (const entry of entries) addTo(byAmount, keyOf(entry.group, Math.round(entry.size * unit)), entry)
  const rows = entries.filter(({ isSummary }) => !isSummary)
  const firsts = rows.length > fewRows ? entries.filter(({ isSummary }) => isSummary) : entries
  const against = entries.filter(({ claim }) => claim.role === 'against')

  /** Two amounts that are each rounded can miss the figure by one unit, so the neighbours are looked at as well. */
  const partners = (group: string, size: number) => {
    const units = Math.round(size * unit)
    return [units - 1, units, units + 1].flatMap((each) => byAmount.get(keyOf(group, each)) ?? [])
  }
  const ofSameMonths = (figure: number, one: Entry): boolean => {
    const makesIt = (other: Entry) => {
      // A figure is no sum with itself, told a second time.
      if (other === one || (other.size === one.size && (one.isSummary || other.isSummary))) return false
      if (roundToUnit(one.size + other.size) === figure) return true
      return (one.isSummary || other.isSummary) && roundToUnit(Math.abs(one.size - other.size)) === figure
    }
    const sizes = [figure - one.size, one.size + figure, one.size - figure]
    return sizes.some((size) => size >= 0 && partners(one.group, size).some(makesIt))
  }
  return (figure) => {
    const found = new Map<string, Backing>()
    for (const one of firsts) {
      if (!found.has(one.group) && ofSameMonths(figure, one)) found.set(one.group, one.claim)
    }
    for (const { claim: other, group, size: otherSize } of against) {
      for (const { claim, group: ownGroup, size } of entries) {
        if (claim.role === 'against' || claim.metric !== other.metric || group === ownGroup) continue
        const difference = Math.abs(claim.value - other.value)
        const forms = [
          roundToUnit(difference),
          Math.round(difference),
          roundToUnit(Math.abs(size - otherSize)),
        ]
        if (!forms.includes(figure)) continue
        const months = claim.months && other.months && [...new Set([...claim.months, ...other.months])]
        found.set(`${ownGroup}|${group}`, { metric: claim.metric, ...(months && { months }) })
      }
    }
    return [...found.values()]
  }
}
