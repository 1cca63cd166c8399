import { searchForm } from '../../bridge/search-form.ts'
import { type LedgerRow, ledgerRows } from '../figures/ledger-rows.ts'
import { answersByText } from '../names/answers-by-text.ts'

/** The newest rows whose name, or text on the statement, holds `text`. */
export function searchLedgerRows(text: string, limit = 10): LedgerRow[] {
  const wanted = searchForm(text)
  return ledgerRows()
    .filter(({ name, merchant, display }) =>
      [name, merchant, display].some((each) => each && formOf(each).includes(wanted)),
    )
    .slice(-limit)
    .reverse()
}

const formOf = answersByText(searchForm, 20_000)
