import { createElement, memo, useState } from 'react'
import { createRoot } from 'react-dom/client'
import { useAppState } from '../../../src/window/app-state.ts'
import { useLedgerQuery, useLedgerRevisionWatch, writeLedger } from '../../../src/window/ledger-query.ts'
import {
  formatMoney,
  setLedgerStyle,
  styleForCurrency,
  useLedgerStyle,
} from '../../../src/window/texts/money.ts'
import { uiTexts, useUiLanguage } from '../../../src/window/texts/ui-language.ts'

// This file runs in a browser, beside tests that know none.
declare const document: { getElementById(id: string): Element }

/** What each view drew, in order, for the test to compare. */
const drawn: Record<string, unknown[]> = { query: [], update: [], words: [], money: [] }

function Query() {
  const [id, setId] = useState(1)
  const { data, error, loading, reload } = useLedgerQuery('categoryUsage', [id])
  Object.assign(globalThis, { setId, reload })
  drawn.query.push([id, data, error, loading])
  return null
}

function Update() {
  drawn.update.push(useAppState((state) => state.update))
  return null
}

const Words = memo(() => {
  drawn.words.push([useUiLanguage(), uiTexts.categoryNames.Groceries])
  return null
})

const Money = memo(() => {
  useLedgerStyle()
  drawn.money.push(formatMoney(5))
  return null
})

/** Puts the money style in force as it draws, as the main page does. */
function Root() {
  useLedgerRevisionWatch()
  const [symbol, setSymbol] = useState('$')
  Object.assign(globalThis, { setSymbol })
  setLedgerStyle({ ...styleForCurrency(), symbol })
  return [Query, Update, Words, Money].map((view, key) => createElement(view, { key }))
}

Object.assign(globalThis, { drawn, writeLedger, formatMoney, setLedgerStyle })
createRoot(document.getElementById('root')).render(createElement(Root))
