import { useId } from 'react'
import type { CsvAnalysis, OpenedFile } from '../../../import/import-records.ts'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { useLedgerQuery } from '../../ledger-query.ts'
import { formatNumber } from '../../texts/money.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { accountList } from './account-list.ts'
import type { ImportWizard } from './use-import.ts'

type Props = Pick<ImportWizard, 'account' | 'typeAccount' | 'nameOf'> & {
  file: OpenedFile
  analysis: CsvAnalysis
}

/** The accounts that the file names, or the name for the one that it does not. */
export function AccountLine({ file, analysis, account, typeAccount, nameOf }: Props) {
  const { data: known } = useLedgerQuery('accounts', [])
  const list = useId()
  const texts = uiTexts.imports
  const { label, hint, statementHint, heldHint } = texts.accountName
  const others = analysis.accounts.filter((name) => name !== account.offered)
  if (others.length > 0)
    return <p>{fillTemplate(texts.accountsInFile, { list: accountList(others.map(nameOf)) })}</p>
  const held = account.typed === account.offered && analysis.heldRows
  const counts = { n: formatNumber(held || 0), rows: formatNumber(analysis.usableRows) }
  return (
    <LabelledField
      label={label}
      hint={held ? fillTemplate(heldHint, counts) : file.account ? statementHint : hint}
    >
      <input
        className="field"
        list={list}
        value={account.typed}
        onChange={(event) => typeAccount(event.target.value)}
      />
      {/* Next month's file belongs to the account of this one, under the very same name. */}
      <datalist id={list}>
        {known?.map(({ name }) => (
          <option key={name} value={name} />
        ))}
      </datalist>
    </LabelledField>
  )
}
