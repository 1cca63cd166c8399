import type { CsvAnalysis, OpenedFile } from '../../../import/import-records.ts'
import { LabelledField } from '../../controls/LabelledField.tsx'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { nameWithoutExtension } from './default-account-name.ts'
import type { ImportWizard } from './use-import.ts'

type Props = Pick<ImportWizard, 'account' | 'typeAccount'> & { file: OpenedFile; analysis: CsvAnalysis }

/** The accounts that the file names, or the name for the one that it does not. */
export function AccountLine({ file, analysis, account, typeAccount }: Props) {
  const texts = uiTexts.imports
  const { label, hint, statementHint } = texts.accountName
  const others = analysis.accounts.filter((name) => name !== account.proposed)
  if (others.length > 0) return <p>{fillTemplate(texts.accountsInFile, { list: others.join(', ') })}</p>
  const isNamed = file.account && account.proposed !== nameWithoutExtension(file.name)
  return (
    <LabelledField label={label} hint={isNamed ? statementHint : hint}>
      <input className="field" value={account.typed} onChange={(event) => typeAccount(event.target.value)} />
    </LabelledField>
  )
}
