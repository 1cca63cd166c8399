import type { PickedFile } from '../../../import/import-records.ts'
import { Sheet } from '../../controls/Sheet.tsx'
import { uiTexts } from '../../texts/ui-language.ts'
import { ChooseStep } from './ChooseStep.tsx'
import { ImportDone } from './ImportDone.tsx'
import './import.css'
import { ReviewStep } from './ReviewStep.tsx'
import { useImport } from './use-import.ts'

/** The way of a bank file into the ledger: choose it, look at how it was read, import it. */
export function ImportSheet({ initialFile, onClose }: { initialFile: PickedFile | null; onClose(): void }) {
  const wizard = useImport(initialFile)
  const { review, result } = wizard
  return (
    <Sheet wide title={uiTexts.imports.title} onClose={onClose}>
      {result ? (
        <ImportDone result={result} wizard={wizard} onClose={onClose} />
      ) : review ? (
        <ReviewStep {...review} wizard={wizard} onClose={onClose} />
      ) : (
        <ChooseStep wizard={wizard} />
      )}
    </Sheet>
  )
}
