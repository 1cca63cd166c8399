import { Check, FileSpreadsheet, ShieldCheck } from 'lucide-react'
import { DropZone } from '../../controls/DropZone.tsx'
import { ErrorLine } from '../../controls/ErrorLine.tsx'
import { uiTexts } from '../../texts/ui-language.ts'
import type { ImportWizard } from './use-import.ts'

/** The first step: a file is dropped or chosen. */
export function ChooseStep({ wizard }: { wizard: ImportWizard }) {
  const { busy, isReading, error, pickFile, dropFile, saveTemplate } = wizard
  const texts = uiTexts.imports
  return (
    <div className="importStep">
      <DropZone
        lead={isReading ? texts.reading : texts.dropHere}
        hint={texts.or}
        busy={isReading}
        onFile={dropFile}
      >
        <button type="button" className="button primary" disabled={busy} onClick={pickFile}>
          {texts.chooseFile}
        </button>
      </DropZone>
      <ErrorLine text={error} />
      <div className="worksWith">
        <div>
          <h4>{texts.worksWith}</h4>
          {[texts.worksBank, texts.worksSheet].map((line) => (
            <p key={line} className="pos">
              <Check className="icon" aria-hidden />
              {line}
            </p>
          ))}
        </div>
        <button type="button" className="card filled template" onClick={saveTemplate}>
          <FileSpreadsheet className="icon" aria-hidden />
          <span>
            <strong>{texts.templateTitle}</strong>
            <small>{texts.templateNote}</small>
          </span>
        </button>
      </div>
      <p className="private">
        <ShieldCheck className="icon" aria-hidden />
        {texts.privacy}
      </p>
    </div>
  )
}
