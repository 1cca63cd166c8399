/*
 * Lets a person divide one transaction into two or more parts and writes them together. The sheet
 * opens with the amount halved, and from then on the parts are the only state: the balance and its
 * message are worked out from them on each render. Saving needs a balance that isSplitBalanced
 * accepts and a category on every part, so the second part, which starts without one, has to be
 * filled in first.
 */
import { useState } from 'react'
import type { CategoryRecord } from '../../../budget/ledger/category-list.ts'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { CategoryPicker } from '../../controls/CategoryPicker.tsx'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { MoneyInput } from '../../controls/MoneyInput.tsx'
import { Sheet } from '../../controls/Sheet.tsx'
import { SheetFoot } from '../../controls/SheetFoot.tsx'
import { writeLedger } from '../../ledger-query.ts'
import { formatMoney, styleForCurrency } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { useSheetForm } from '../../use-sheet-form.ts'
import { halveAmount, isSplitBalanced, splitBalance, splitDecimals } from './split-amounts.ts'
import './transactions.css'

type Props = { row: TransactionRecord; categories: readonly CategoryRecord[]; onClose(): void }
/**
 * The key only identifies the list item for React and is left out of what is written.
 */
type Part = { key: number; categoryId: number | null; amount: number }

/** Splits a transaction into parts, each with a category of its own. */
export function SplitSheet({ row, categories, onClose }: Props) {
  const texts = uiTexts.transactions
  // One precision for halving, balance and check, taken from both the amount and its currency. If
  // the three used different ones, parts that look right could fail the check.
  const decimals = splitDecimals(row.amount, styleForCurrency(row.currency).decimals)
  // Passed as a function, so the halves are worked out once when the sheet opens and later renders
  // leave the person's amounts alone. The first part keeps the category of the row.
  const [parts, setParts] = useState<Part[]>(() => {
    const [first, second] = halveAmount(row.amount, decimals)
    return [
      { key: 0, categoryId: row.category_id, amount: first },
      { key: 1, categoryId: null, amount: second },
    ]
  })
  const { busy, error, submit } = useSheetForm(onClose)

  const money = (amount: number) => formatMoney(amount, { currency: row.currency, cents: true })
  const amounts = parts.map(({ amount }) => amount)
  // Above zero the parts fall short of the transaction, below zero they exceed it. The message
  // shows the size without the sign.
  const balance = splitBalance(row.amount, amounts, decimals)
  const isBalanced = isSplitBalanced(balance, decimals)

  // Finds the part by identity, so it must be given an object from the current parts. The others
  // are kept as they are.
  const change = (part: Part, changes: Partial<Part>) =>
    setParts(parts.map((each) => (each === part ? { ...part, ...changes } : each)))
  // The new part takes up what is still missing: with 3.20 short it starts at 3.20, and with the
  // parts 1.00 over it starts at 0. Keys grow along the list, so the last one plus 1 is free:
  // after removing 1 from 0, 1, 2 the next is 3. There is always a last part, because removal is
  // offered only above two.
  const add = () =>
    setParts([...parts, { key: parts.at(-1)!.key + 1, categoryId: null, amount: Math.max(0, balance) }])

  // Sends all parts in a single write and in the order shown.
  const split = () =>
    writeLedger(
      'splitTransaction',
      row.id,
      parts.map(({ categoryId, amount }) => ({ categoryId, amount })),
    )

  return (
    <Sheet title={texts.splitTitle} onClose={onClose}>
      <form onSubmit={submit(split)}>
        <p>{fillTemplate(texts.splitLede, { name: row.display, money: money(row.amount) })}</p>
        <ul className="parts">
          {parts.map((part) => (
            <li key={part.key}>
              <LabelledField label={texts.category}>
                <CategoryPicker
                  categories={categories}
                  leavesOnly
                  allowNone={false}
                  value={part.categoryId}
                  onChange={(categoryId) => change(part, { categoryId })}
                />
              </LabelledField>
              <LabelledField label={texts.amount}>
                <MoneyInput value={part.amount} onChange={(amount) => change(part, { amount })} />
              </LabelledField>
              {parts.length > 2 && (
                <button
                  type="button"
                  className="link"
                  onClick={() => setParts(parts.filter((each) => each !== part))}
                >
                  {texts.removePart}
                </button>
              )}
            </li>
          ))}
        </ul>
        <div className="partSum">
          <button type="button" className="link" onClick={add}>
            {texts.addPart}
          </button>
          <p role="status" className={isBalanced ? 'pos' : 'neg'}>
            {isBalanced
              ? fillTemplate(texts.sumBalanced, { money: money(Math.abs(row.amount)) })
              : fillTemplate(balance > 0 ? texts.sumShort : texts.sumOver, {
                  money: money(Math.abs(balance)),
                })}
          </p>
        </div>
        <SheetFoot
          error={error}
          cancel={texts.cancel}
          save={texts.splitIt}
          canSave={!busy && isBalanced && parts.every(({ categoryId }) => categoryId !== null)}
          onClose={onClose}
        />
      </form>
    </Sheet>
  )
}
