import { type MerchantIdentity, merchantIdentity } from '../budget/names/merchant-identity.ts'
import { namePieces } from '../budget/names/name-pieces.ts'
import { paymentService } from '../budget/names/payment-services.ts'
import { rowMeaning } from '../budget/names/row-meaning.ts'
import { isMoneySpent, taxonomyParentOf } from '../budget/names/taxonomy.ts'
import { leafForFeedCategory } from '../categories/feed-categories.ts'
import { cleanMerchantForVotes, isGenericMerchantText } from '../categories/history-votes.ts'
import { keywordLeaf } from '../categories/keywords.ts'
import { leafOfMeaning } from '../categories/leaf-of-meaning.ts'
import { leafOfWords } from '../categories/leaf-of-words.ts'
import { isRewardCredit } from '../categories/reward-credits.ts'
import type { RuleMatchRow } from '../categories/rule-conditions.ts'
import type { RuleAction } from '../categories/rule-matching.ts'
import { applyRules } from '../categories/rules.ts'
import type { FilingContext } from './filing-context.ts'
import type { FilingSource, ImportRow } from './import-records.ts'
import { isRefund } from './row-meanings.ts'
import { wordsOf } from './row-words.ts'
import { wordPattern } from './table/word-pattern.ts'

/** Where a row lands, and why. */
export type ImportFiling = {
  /** What the rules that matched do. */
  rule: RuleAction | null
  rename: RuleAction | null
  identity: MerchantIdentity
  merchant: string
  categoryId: number | null
  categoryName: string | null
  /** The category was given by something surer than the words of the row. */
  stated: boolean
  reward: boolean
  review: boolean
  source: FilingSource
}

/** What one of the sources of a category says about a row. */
type Filed = Pick<ImportFiling, 'categoryId' | 'source'> & {
  /** The file's own name for the category. */
  name?: string
  /** A mere guess, from the words of the row. */
  guessed?: true
  reward?: true
  review?: true
}

type Source = (row: ImportRow, context: FilingContext) => Filed | null

/** Where the category of a row that no rule files is looked for, the surest first. */
const sources: readonly Source[] = [
  ...[
    byFile,
    byReward,
    byFeedCodes,
    byOwnMove,
    byCardPayment,
    byHistory,
    byMeaning,
    byLargeCredit,
    byKeywords,
  ],
]

/** Files a row by the first source that knows a category for it. */
export function fileCategoryForRow(row: ImportRow, context: FilingContext): ImportFiling {
  const identity = merchantIdentity(row.name, row.merchant, row.entity)
  const isSplitParent = row.split?.role === 'parent'
  const ruled = isSplitParent ? null : applyRules(matchedRow(row, identity), context.rules)
  const rule = ruled?.category ?? null

  let filed: Filed | null = rule?.categoryId == null ? null : { categoryId: rule.categoryId, source: 'rule' }
  filed ??= byRowType(row, context)
  // The parts of a split are filed, not the whole.
  for (const source of isSplitParent ? [] : sources) filed ??= source(row, context)

  const category = context.categories.byId.get(filed?.categoryId ?? -1)
  const stated = filed !== null && !filed.guessed
  // Nobody earns money on a credit card.
  const isIncome = category?.kind === 'income' && !context.cardAccounts.has(row.account)
  const ownAnswer = context.format === 'orvel' ? row.review : null
  const isUnexplained = row.amount > 0 && !stated && !isIncome && !isRefund(row)
  const review = ownAnswer ?? (filed?.review || isUnexplained)
  return {
    rule,
    rename: ruled?.rename ?? null,
    identity,
    merchant: ruled?.merchant ?? row.merchant,
    categoryId: filed?.categoryId ?? null,
    categoryName: filed?.name ?? category?.name ?? null,
    stated,
    reward: filed?.reward ?? false,
    review,
    source: review ? 'review' : (filed?.source ?? 'keywords'),
  }
}

/** A row of a file as the rules see it. */
export function matchedRow(
  { name, merchant, merchantText = merchant, amount }: ImportRow,
  identity: MerchantIdentity,
): RuleMatchRow {
  return { name, merchant, amount, merchant_key: identity.key, merchant_raw: merchantText }
}

/** The category of this name, where the ledger has it. */
function filedUnder(
  name: string,
  { categories }: FilingContext,
  fields: Omit<Filed, 'categoryId'>,
): Filed | null {
  const categoryId = categories.idsByName.get(name)
  return categoryId === undefined ? null : { categoryId, ...fields }
}

const cardWords = wordPattern(['card', 'credit', 'payment'])

function byRowType(row: ImportRow, context: FilingContext): Filed | null {
  if (context.format !== 'copilot' || row.rawCategory !== '') return null
  if (row.type !== 'transfer' && row.type !== 'income') return null
  const paysCard = cardWords.test(wordsOf(row))
  const name = row.type === 'income' ? 'Other Income' : paysCard ? 'Credit Card Payment' : 'Account Transfer'
  const source = { source: 'file' } as const
  return filedUnder(name, context, source) ?? filedUnder('Account Transfer', context, source)
}

function byFile(row: ImportRow, context: FilingContext): Filed | null {
  const found = context.fileCategory(row)
  return found && { categoryId: found.id, name: found.name, source: 'file' }
}

function byReward(row: ImportRow, context: FilingContext): Filed | null {
  if (!isRewardCredit(wordsOf(row), row.amount)) return null
  // On a card it makes cheaper what was bought there.
  if (context.cardAccounts.has(row.account)) return filedUnder('Other Fees', context, { source: 'keywords' })
  return filedUnder('Other Income', context, { source: 'keywords', reward: true })
}

function byFeedCodes(row: ImportRow, context: FilingContext): Filed | null {
  if (row.pfc === null && row.pfcDetail === null) return null
  const { pfc, pfcDetail, amount } = row
  const known = context.categories.idsByName
  const leaf = leafForFeedCategory(pfc, pfcDetail, wordsOf(row), amount, known)
  return leaf === 'Other' ? null : filedUnder(leaf, context, { source: 'file' })
}

function byOwnMove(row: ImportRow, context: FilingContext): Filed | null {
  return context.ownMoves.has(row) ? filedUnder('Account Transfer', context, { source: 'file' }) : null
}

function byCardPayment(row: ImportRow, context: FilingContext): Filed | null {
  const meaning = context.meanings.get(row)
  return meaning === 'card-bill' || meaning === 'card-thanks' ? byMeaning(row, context) : null
}

function byMeaning(row: ImportRow, context: FilingContext): Filed | null {
  const leaf = leafOfMeaning(context.meanings.get(row) ?? null)
  return leaf && filedUnder(leaf, context, { source: 'keywords' })
}

function byHistory(row: ImportRow, { votes, categories, meanings }: FilingContext): Filed | null {
  if (votes.size === 0) return null
  const merchant = row.merchant || row.name
  const vote = isGenericMerchantText(merchant) ? undefined : votes.get(cleanMerchantForVotes(merchant))
  if (!vote || vote.confidence < 0.6) return null
  // One buys from one's employer, and pays whom one is paid by.
  const isIncome = categories.byId.get(vote.categoryId)!.kind === 'income'
  const suits = isIncome ? row.amount > 0 : meanings.get(row) !== 'wages'
  return suits ? { categoryId: vote.categoryId, source: 'history' } : null
}

/** More than was ever paid with a card nobody gives back, so it pays the card. A shop that is known can be an exception. */
function byLargeCredit(row: ImportRow, context: FilingContext): Filed | null {
  const dearest = context.dearestPurchases.get(row.account) ?? Number.POSITIVE_INFINITY
  if (row.amount <= dearest || context.meanings.get(row) === 'refund') return null
  if (keywordLeaf(wordsOf(row), context.categories.idsByName, -row.amount) !== 'Other') return null
  return filedUnder('Credit Card Payment', context, { source: 'keywords', review: true })
}

function byKeywords(row: ImportRow, context: FilingContext): Filed {
  const meaning = context.meanings.get(row)
  // What comes back goes where it was spent.
  const isOnCard = context.cardAccounts.has(row.account)
  const isBack = isOnCard || meaning === 'refund'
  const amount = isBack ? -Math.abs(row.amount) : row.amount
  const known = context.categories.idsByName
  // Nobody saves with a credit card.
  const isBought = meaning === 'purchase' || (isOnCard && row.amount < 0)
  const bought = isBought ? keywordLeaf(wordsOf(row), known, amount) : null
  // "Transfer Station Pub"
  const isMoved = bought !== null && taxonomyParentOf(bought) === 'Transfers'
  const told = isMoved ? 'Other' : (bought ?? leafOfWords(wordsOf(row), amount, known))
  // So that it finds its other half, if it came from an account of one's own.
  const isMovedIn = told === 'Other' && row.amount > 0 && rowMeaning([row.rawCategory], 1) === 'transfer'
  const isEarned = row.amount > 0 && meaning === 'transfer' && isFromCompany(row, known)
  // "AMEX DINING CREDIT" names the card that gives something back.
  const isGiven = isOnCard && meaning === 'refund' && told === 'Credit Card Payment'
  const leaf = isGiven ? 'Other Fees' : isEarned ? 'Other Income' : isMovedIn ? 'Other Transfer' : told
  const guess = { source: 'keywords', guessed: true } as const
  const filed = filedUnder(leaf, context, guess) ?? { categoryId: null, ...guess }
  return leaf === 'Other' ? { ...filed, review: true } : filed
}

/** Whether a company sent the money: that is wages or a fee, and no move between one's own accounts. */
function isFromCompany(
  { name, merchantText = name }: ImportRow,
  known: { has(name: string): boolean },
): boolean {
  if (paymentService(name) !== null) return false
  return [merchantText, name].some((text) => {
    const [payer] = namePieces(text)
    if (!payer || payer.isBank || payer.shop !== null) return false
    const trade = keywordLeaf(payer.text, known, -1)
    return payer.isCompany || (trade !== 'Other' && isMoneySpent(trade))
  })
}
