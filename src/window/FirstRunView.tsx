import { Lock } from 'lucide-react'
import { FirstRunPreview } from './FirstRunPreview.tsx'
import './first-run.css'
import { uiTexts } from './texts/ui-language.ts'

/** What the page shows while the ledger is empty. */
export function FirstRunView() {
  const texts = uiTexts.common.app.firstRun
  return (
    <div className="firstRun">
      <h2>{texts.title}</h2>
      <FirstRunPreview />
      <p className="private">
        <Lock className="icon" />
        {texts.privacy}
      </p>
    </div>
  )
}
