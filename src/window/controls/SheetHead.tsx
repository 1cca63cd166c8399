import { uiTexts } from '../texts/ui-language.ts'

/** The title of a sheet, and the button that closes it. Both stay in view while the sheet scrolls. */
export function SheetHead({ title, onClose }: { title: string; onClose: () => void }) {
  return (
    <div className="sectionHead sheetHead">
      <h3>{title}</h3>
      <button type="button" className="button quiet" onClick={onClose}>
        {uiTexts.analysis.bits.close}
      </button>
    </div>
  )
}
