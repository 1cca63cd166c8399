import { uiTexts } from './ui-language.ts'

/** The account of what was paid in cash, as it is stored in every language. */
export const cashAccountName = 'Cash'

/** How an account is called on screen. What goes back to the main process is always the stored name. */
export function accountLabel(name: string): string {
  return name === cashAccountName ? uiTexts.transactions.cash : name
}
