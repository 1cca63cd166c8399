import { Download, ShieldCheck } from 'lucide-react'
import { BankSyncCard } from '../../bank/BankSyncCard.tsx'
import { DropZone } from '../../controls/DropZone.tsx'
import { ErrorLine } from '../../controls/ErrorLine.tsx'
import { takeFocus } from '../../controls/take-focus.ts'
import { countText } from '../../texts/count-text.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { CheckedLine } from './CheckedLine.tsx'
import type { ImportWizard } from './use-import.ts'

/** The first step: a file is dropped or chosen. */
export function ChooseStep({ wizard, onClose }: { wizard: ImportWizard; onClose(): void }) {
  const { busy, isReading, error, pickFile, dropFiles, saveTemplate } = wizard
  const texts = uiTexts.imports
  return (
    <div className="importStep">
      <DropZone
        lead={isReading ? texts.reading : texts.dropHere}
        hint={texts.or}
        busy={isReading}
        onFiles={dropFiles}
      >
        <button type="button" className="button primary" ref={takeFocus} disabled={busy} onClick={pickFile}>
          {texts.chooseFile}
        </button>
      </DropZone>
      <ErrorLine text={error} />
      {wizard.waiting > 0 && !isReading && (
        <p>
          {countText(texts.filesWait, wizard.waiting)}{' '}
          <button type="button" className="link" onClick={wizard.openNext}>
            {texts.openNext}
          </button>
        </p>
      )}
      <div className="worksWith">
        <div className="lines">
          <h4>{texts.worksWith}</h4>
          <CheckedLine>{texts.worksBank}</CheckedLine>
          <CheckedLine>{texts.worksSheet}</CheckedLine>
        </div>
        <button type="button" className="card filled" onClick={saveTemplate}>
          <Download className="icon" aria-hidden />
          <b>{texts.templateTitle}</b>
          <small>{texts.templateNote}</small>
        </button>
      </div>
      {wizard.templateAt !== null && (
        <p role="status" className="notice">
          {fillTemplate(uiTexts.common.app.saved, { file: wizard.templateAt })}
        </p>
      )}
      <BankSyncCard onDone={onClose} />
      <small>
        <ShieldCheck className="icon" aria-hidden />
        {texts.privacy}
      </small>
    </div>
  )
}
