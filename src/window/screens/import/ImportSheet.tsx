import { Sheet } from '../../controls/Sheet.tsx'
import { uiTexts } from '../../texts/ui-language.ts'
import { ChooseStep } from './ChooseStep.tsx'
import { ImportDone } from './ImportDone.tsx'
import './import.css'
import { ReviewStep } from './ReviewStep.tsx'
import { useImport } from './use-import.ts'

type Props = {
  initialFiles: File[]
  /** Told when an import has taken the sample data's place. */
  onSampleRemoved(): void
  onClose(): void
}

/** The way of a bank file into the ledger: choose it, look at how it was read, import it. */
export function ImportSheet({ initialFiles, onSampleRemoved, onClose }: Props) {
  const wizard = useImport(initialFiles, onSampleRemoved)
  const { review, result, isImporting } = wizard
  // What comes of an import must be seen, a failure above all.
  const close = () => !isImporting && onClose()
  return (
    <Sheet wide title={uiTexts.imports.title} onClose={close}>
      {result ? (
        <ImportDone result={result} wizard={wizard} onClose={close} />
      ) : review ? (
        <ReviewStep {...review} wizard={wizard} onClose={close} />
      ) : (
        <ChooseStep wizard={wizard} onClose={close} />
      )}
    </Sheet>
  )
}
