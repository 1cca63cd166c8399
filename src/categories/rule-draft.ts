import { refusal } from '../bridge/told-error.ts'
import { rowMerchantLabel } from '../budget/names/display-name.ts'
import { descriptionWords, firstMerchantKey, generalMerchantKey } from '../budget/names/merchant-identity.ts'
import { keySample, type RuleRow, readRuleRow, ruleKey } from './row-merchant.ts'
import { parseRuleConditions, type RuleCondition, typedNameCondition } from './rule-conditions.ts'
import { rule } from './rules.ts'

/** What the window says about a rule that it wants to see or to save. */
export type RuleRequest = {
  /** An existing rule, whose conditions are taken as they stand. */
  ruleId?: number | null
  /** A row whose merchant the rule is for. */
  fromTransaction?: number | null
  /** With a row: only the start of the merchant's name counts. */
  general?: boolean | null
  merchantName?: string | null
  descriptionContains?: string | null
  categoryId?: number | null
  setHidden?: boolean | null
  renameMerchantTo?: string | null
  addTags?: readonly string[] | null
  minAmount?: number | null
  maxAmount?: number | null
  priority?: number | null
  source?: string | null
  /** `replace` deletes the rules that say otherwise; any other value ranks the new one above them. */
  onConflict?: string | null
  /** `keep` leaves rows alone that the person filed elsewhere. */
  applyTo?: 'all' | 'keep' | null
  applyRetroactive?: boolean | null
}

/** What a rule would ask for, its name, and the text that its keys came from. */
export type RuleDraft = { conditions: RuleCondition[]; label: string; sample: string }

/** The conditions that a request describes; none when it names neither a merchant nor words. */
export function draftRuleConditions(request: RuleRequest): RuleDraft {
  if (request.ruleId != null) return draftOfRule(request.ruleId)
  const draft = draftOfMerchant(request)
  const typed = request.descriptionContains?.trim()
  if (!typed) return draft

  const words = descriptionWords(typed)
  if (words.length === 0)
    throw refusal('A description needs a letter or a digit.', '明細の表記には、文字か数字を入れてください。')
  draft.conditions.push({ op: 'description_contains_words', value: words.join(' ') })
  return draft.label ? draft : { conditions: draft.conditions, label: typed, sample: typed }
}

function draftOfRule(id: number): RuleDraft {
  const found = rule(id)
  const conditions = found && parseRuleConditions(found)
  if (!conditions) throw refusal('That rule is gone.', 'このルールは、もうありません。')
  return { conditions, label: found.label, sample: found.sample_raw ?? found.rule_name }
}

function draftOfMerchant({ fromTransaction, general, merchantName }: RuleRequest): RuleDraft {
  if (fromTransaction != null) {
    const row = readRuleRow(fromTransaction)
    const key = row && ruleKey(row)
    if (!key) {
      throw refusal(
        "This line names no merchant Orvel can remember. Type the merchant's name in a rule instead.",
        'この明細には、覚えられる店名がありません。ルールに店名を入力してください。',
      )
    }
    if (general) return draftOfStart(row)
    return {
      conditions: [{ op: 'key_is', value: key }],
      label: rowMerchantLabel(row),
      sample: keySample(row, key),
    }
  }
  const typed = merchantName?.trim()
  if (!typed) return { conditions: [], label: '', sample: '' }
  const condition = typedNameCondition(typed)
  if (!condition)
    throw refusal('A merchant name needs a letter or a digit.', '店名には、文字か数字を入れてください。')
  return { conditions: [condition], label: typed, sample: typed }
}

function draftOfStart(row: RuleRow): RuleDraft {
  const prefix = merchantStart(row)
  if (!prefix) {
    throw refusal(
      "This merchant's name has no shorter start to remember.",
      'この店名は、これより短くして覚えることができません。',
    )
  }
  return {
    conditions: [{ op: 'key_starts_with_words', value: prefix }],
    label: titleCaseWords(prefix),
    sample: prefix,
  }
}

/** The start of a row's merchant name that still tells the merchant, or null. */
export function merchantStart(row: RuleRow): string | null {
  return generalMerchantKey(firstMerchantKey(row.merchant_raw ?? row.merchant, row.name))
}

/** A key written as a name. */
export function titleCaseWords(text: string): string {
  return text.replace(/(^| )(\S)/gu, (_, blank: string, first: string) => blank + first.toUpperCase())
}
