import { accountLabel } from '../../texts/account-label.ts'
import { formatNumber } from '../../texts/money.ts'
import { uiTexts } from '../../texts/ui-language.ts'

const mostNames = 20
const longestName = 60

/** The names of accounts in one line. A file can name thousands, when another column was taken for the account. */
export function accountList(names: readonly string[]): string {
  const shown = names
    .slice(0, mostNames)
    .map(accountLabel)
    .map((name) => (name.length > longestName ? `${name.slice(0, longestName)}…` : name))
    .join(uiTexts.common.comma)
  return names.length > mostNames ? `${shown} … (${formatNumber(names.length)})` : shown
}
