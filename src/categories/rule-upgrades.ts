import { inLedgerTransaction, ledgerDb } from '../budget/ledger/ledger-file.ts'
import { pairChangedRows } from '../budget/ledger/transfers.ts'
import { descriptionWords, isEntityKey, typedNameKey } from '../budget/names/merchant-identity.ts'
import { merchantKey, NORMALISER_VERSION } from '../budget/names/merchant-key.ts'
import { type RuleRow, readRuleRows } from './row-merchant.ts'
import { ruleFiler } from './rule-applying.ts'
import {
  conditionsText,
  parseRuleConditions,
  type RuleCondition,
  ruleMatchRow,
  typedNameCondition,
} from './rule-conditions.ts'
import type { RuleRecord } from './rule-matching.ts'
import { activeRulesInOrder, matchingRules, removeRules } from './rules.ts'

/** New conditions for a rule; null when the old ones stay and only the version is noted. */
type Upgrade = { rule: RuleRecord; conditions: RuleCondition[] | null; label: string }

/**
 * Brings stored rules to the present way of making merchant keys, and files the rows waiting for the person that an
 * upgraded rule matches now. At nearly every start there is nothing to do.
 */
export function upgradeRuleConditions(log: (line: string) => void = console.log): void {
  const rules = ledgerDb().prepare('SELECT * FROM rules ORDER BY id').all() as RuleRecord[]
  const upgrades = rules.map(planUpgrade).filter((upgrade) => upgrade !== null)
  if (upgrades.length === 0) return

  // Written only once all of it is kept.
  const lines = inLedgerTransaction(() => {
    const rows = readRuleRows()
    const changes = countChanges(upgrades, rows)
    for (const upgrade of upgrades) writeUpgrade(upgrade)
    const removals = removeLearnedDuplicates()
    const filed = fileWaitingRows(upgrades, rows)
    pairChangedRows()
    const reports = upgrades.map(({ rule, conditions, label }) => {
      const who = `rule ${rule.id} (${rule.source}) "${label}"`
      if (!conditions) return `[rules] ${who} keeps its conditions under normaliser ${NORMALISER_VERSION}`
      const from = rule.merchant_pattern ?? rule.description_pattern ?? rule.conditions ?? ''
      const { gained, lost } = changes.get(rule.id)!
      return `[rules] upgraded ${who}: ${from} -> ${conditionsText(conditions)}; rows +${gained} -${lost}; filed from review ${filed.get(rule.id) ?? 0}`
    })
    return [...removals, ...reports]
  })
  for (const line of lines) log(line)
}

function planUpgrade(rule: RuleRecord): Upgrade | null {
  const conditions = parseRuleConditions(rule)
  if (!conditions) return planLegacyUpgrade(rule)
  if ((rule.normaliser_version ?? NORMALISER_VERSION) === NORMALISER_VERSION) return null

  const label = rule.rule_name
  const namesEntity = conditions.some(({ op, value }) => op === 'key_is' && isEntityKey(value))
  // What the person wrote stays as they wrote it.
  if (!rule.sample_raw || rule.source !== 'auto' || namesEntity) return { rule, conditions: null, label }
  const renewed = conditions.map((condition) => renewCondition(condition, rule.sample_raw!))
  return renewed.every((condition) => condition !== null) ? { rule, conditions: renewed, label } : null
}

function renewCondition(condition: RuleCondition, sample: string): RuleCondition | null {
  const { op } = condition
  if (op !== 'key_is' && op !== 'key_starts_with_words') return condition
  const value = op === 'key_is' ? merchantKey(sample).key : typedNameKey(sample)
  return value ? { op, value } : null
}

// A plain text as an old pattern holds it: the characters that mean something to a pattern stand behind a backslash.
const literal = String.raw`((?:[^\\.*+?^$\x7b\x7d()|[\]]|\\[\\.*+?^$\x7b\x7d()|[\]])+)`
const merchantLiteral = new RegExp(String.raw`^\^${literal}\(\\s\|\$\|#\|-\)$`)
const descriptionLiteral = new RegExp(`^${literal}$`)

function planLegacyUpgrade(rule: RuleRecord): Upgrade | null {
  const merchant = literalText(rule.merchant_pattern, merchantLiteral)
  const description = literalText(rule.description_pattern, descriptionLiteral)
  if (merchant === null || description === null || (merchant === '' && description === '')) return null

  const conditions: RuleCondition[] = []
  if (merchant !== '') {
    const condition = typedNameCondition(merchant)
    if (!condition) return null
    conditions.push(condition)
  }
  if (description !== '') {
    const words = descriptionWords(description)
    if (words.length === 0) return null
    conditions.push({ op: 'description_contains_words', value: words.join(' ') })
  }
  return { rule, conditions, label: merchant || description }
}

/** The plain text of a pattern; empty for none, null for one that says more than a text. */
function literalText(pattern: string | null, form: RegExp): string | null {
  if (!pattern) return ''
  return form.exec(pattern)?.[1].replace(/\\(.)/g, '$1') ?? null
}

/** How many rows each rule matches only under its new conditions, and only under its old ones. */
function countChanges(
  upgrades: readonly Upgrade[],
  rows: readonly RuleRow[],
): Map<number, { gained: number; lost: number }> {
  const before = upgrades.map(({ rule }) => rule)
  const after = upgrades.map(({ rule, conditions }) =>
    conditions ? { ...rule, conditions: conditionsText(conditions) } : rule,
  )
  const counts = new Map(before.map(({ id }) => [id, { gained: 0, lost: 0 }]))
  for (const row of rows.map(ruleMatchRow)) {
    for (const stage of ['rename', 'categorise'] as const) {
      const matchedBy = (rules: readonly RuleRecord[]) =>
        new Set(matchingRules(row, rules, stage).map(({ id }) => id))
      const [old, now] = [matchedBy(before), matchedBy(after)]
      for (const id of now.difference(old)) counts.get(id)!.gained++
      for (const id of old.difference(now)) counts.get(id)!.lost++
    }
  }
  return counts
}

function writeUpgrade({ rule, conditions, label }: Upgrade): void {
  if (!conditions) {
    ledgerDb()
      .prepare('UPDATE rules SET normaliser_version = ? WHERE id = ?')
      .run(NORMALISER_VERSION, rule.id)
    return
  }
  ledgerDb()
    .prepare(
      `UPDATE rules SET conditions = ?, normaliser_version = ?, sample_raw = coalesce(sample_raw, ?),
         merchant_pattern = NULL, description_pattern = NULL WHERE id = ?`,
    )
    .run(conditionsText(conditions), NORMALISER_VERSION, label, rule.id)
}

/** Of learned rules that ask for the same, the newest stays. Gives a line for each that went. */
function removeLearnedDuplicates(): string[] {
  const learned = ledgerDb().prepare("SELECT * FROM rules WHERE source = 'auto' ORDER BY id DESC").all()
  const newest = new Map<string, number>()
  const replaced = new Map<number, number>()
  for (const rule of learned as RuleRecord[]) {
    if (!parseRuleConditions(rule)) continue
    const newer = newest.get(rule.conditions!)
    if (newer === undefined) newest.set(rule.conditions!, rule.id)
    else replaced.set(rule.id, newer)
  }
  removeRules([...replaced.keys()])
  return Array.from(
    replaced,
    ([id, newer]) => `[rules] learned rule ${id} now keys like rule ${newer}: removed, the newer one stays`,
  )
}

/** Files the rows under review whose first matching rule was upgraded, and counts them by rule. */
function fileWaitingRows(upgrades: readonly Upgrade[], rows: readonly RuleRow[]): Map<number, number> {
  const rules = activeRulesInOrder()
  const upgraded = new Set(upgrades.flatMap(({ rule, conditions }) => (conditions ? rule.id : [])))
  // Rules of older versions renamed and filed at once.
  const claim = ledgerDb().prepare(
    'UPDATE transactions SET rule_id = ?, merchant = coalesce(?, merchant) WHERE id = ?',
  )
  const filed = new Map<number, number>()
  for (const row of rows) {
    if (row.needs_review !== 1) continue
    const [rule] = matchingRules(ruleMatchRow(row), rules, 'categorise')
    if (!rule || !upgraded.has(rule.id)) continue
    ruleFiler(rule)(row)
    claim.run(rule.id, rule.rename_merchant_to, row.id)
    filed.set(rule.id, (filed.get(rule.id) ?? 0) + 1)
  }
  return filed
}
