import type { ReactNode } from 'react'
import { uiTexts } from '../texts/ui-language.ts'

type Props = { isError?: boolean; onDismiss(): void; children: ReactNode }

/** What came of an action. It stays until it is dismissed. */
export function Notice({ isError, onDismiss, children }: Props) {
  return (
    <div role={isError ? 'alert' : 'status'} className={isError ? 'notice neg' : 'notice'}>
      {children}{' '}
      <button type="button" className="link" onClick={onDismiss}>
        {uiTexts.transactions.dismiss}
      </button>
    </div>
  )
}
