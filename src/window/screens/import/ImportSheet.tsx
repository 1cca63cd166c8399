import type { ImportResult } from '../../../import/import-records.ts'
import { Sheet } from '../../controls/Sheet.tsx'
import { uiTexts } from '../../texts/ui-language.ts'
import { ChooseStep } from './ChooseStep.tsx'
import { ImportDone } from './ImportDone.tsx'
import './import.css'
import { ReviewStep } from './ReviewStep.tsx'
import { useImport } from './use-import.ts'

type Props = {
  initialFiles: File[]
  /** The month on screen. */
  month: string
  onImported(result: ImportResult): void
  /** Closes the sheet and shows a month. */
  onShowMonth(month: string): void
  onClose(): void
}

/** The way of a bank file into the ledger: choose it, look at how it was read, import it. */
export function ImportSheet({ initialFiles, month, onImported, onShowMonth, onClose }: Props) {
  const wizard = useImport(initialFiles, onImported)
  const { review, result, isImporting } = wizard
  // What comes of an import must be seen, a failure above all.
  const close = () => !isImporting && onClose()
  return (
    <Sheet wide title={uiTexts.imports.title} onClose={close}>
      {result ? (
        <ImportDone result={result} wizard={wizard} month={month} onShowMonth={onShowMonth} onClose={close} />
      ) : review ? (
        <ReviewStep {...review} wizard={wizard} onClose={close} />
      ) : (
        <ChooseStep wizard={wizard} onClose={close} />
      )}
    </Sheet>
  )
}
