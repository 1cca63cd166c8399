import { formatMonthLabel } from '../../budget/money/day-labels.ts'
import type { ReaderLists } from './reader-lists.ts'
import { readerFields } from './reader-query.ts'

/** A question and how it was read, as JSON. */
export type EarlierReading = { question: string; json: string }

/** What the checking model is told before a question. It learned from texts of just this form. */
export function queryWriterPrompt(lists: ReaderLists): string {
  const { today, month, months, plannedMonths, categories, accounts, merchants } = lists
  return [
    "You read one message about the person's own money ledger and write the query it asks for, as JSON only.",
    `Today is ${today}. Current month: ${formatMonthLabel(month)} (${month}), still running. Ledger months: ${months.map((each) => `${formatMonthLabel(each)}=${each}`).join(', ')}.`,
    `Categories: ${categories.join(', ')}.`,
    `Accounts: ${accounts.map(({ name, kind }) => `${name} (${kind})`).join(', ')}.`,
    `Merchants: ${merchants.join('; ')}.`,
    `Budget months: ${plannedMonths.join(', ')}.`,
    'A follow-up changes only what it says; everything else stays as in the previous query.',
  ].join('\n')
}

/** A question behind the last two that were read, the oldest first. */
export function buildQueryMessage(question: string, earlier: readonly EarlierReading[]): string {
  const last = earlier.slice(-2)
  if (last.length === 0) return `Message: ${question}`
  const blocks = last.map(({ question, json }, index) => {
    const label = index === last.length - 1 ? 'Previous' : 'Earlier'
    return `${label} message: ${question}\n${label} query: ${json}`
  })
  return [...blocks, `Follow-up message: ${question}`].join('\n')
}

/** The JSON schema of a reading that can only name what the ledger holds. */
export function readerSchemaFor({ categories, merchants, accounts }: ReaderLists): object {
  const names = [...new Set([...categories, ...merchants, ...accounts.map(({ name }) => name)])]
  const properties = Object.entries(readerFields).map(([field, type]) => {
    if (field === 'subject') return [field, { enum: ['', ...names] }]
    if (type === 'names') return [field, { type: 'array', items: { enum: names }, maxItems: 3 }]
    return [field, typeof type === 'string' ? { type } : { enum: type }]
  })
  return {
    type: 'object',
    properties: Object.fromEntries(properties),
    required: Object.keys(readerFields),
    additionalProperties: false,
  }
}
