import { Lock } from 'lucide-react'
import { useState } from 'react'
import { bankFileExtensions } from '../bridge/file-extensions.ts'
import { useAppState } from './app-state.ts'
import { ModelDownload } from './chat/ModelDownload.tsx'
import { DropZone } from './controls/DropZone.tsx'
import { ErrorLine } from './controls/ErrorLine.tsx'
import { FirstRunPreview } from './FirstRunPreview.tsx'
import './first-run.css'
import { writeLedger } from './ledger-query.ts'
import { uiTexts } from './texts/ui-language.ts'
import { useSingleFlight } from './use-single-flight.ts'

/** What the page shows while the ledger is empty: the ways in, and in small what they lead to. */
export function FirstRunView({ onImport, onFiles }: { onImport(): void; onFiles(files: File[]): void }) {
  const texts = uiTexts.common.app.firstRun
  const isConnected = useAppState((state) => state.connected)
  const sample = useSingleFlight()
  const [sampleLoaded, setSampleLoaded] = useState(false)
  return (
    <div className="firstRun">
      <h2>{texts.title}</h2>
      <p className="lede">{texts.lede}</p>
      <DropZone lead={texts.dropTitle} hint={texts.dropSub} accept={bankFileExtensions} onFiles={onFiles}>
        <button
          type="button"
          className="button primary"
          onClick={(event) => {
            // Within the zone a press would open its own choice of files.
            event.preventDefault()
            onImport()
          }}
        >
          {texts.chooseFile}
        </button>
      </DropZone>
      <button
        type="button"
        className="link"
        // Until the page has heard of the rows, the link stays as it is.
        disabled={sample.busy || sampleLoaded}
        onClick={() =>
          sample.run(async () => setSampleLoaded((await writeLedger('importSample')).inserted > 0))
        }
      >
        {sample.busy || sampleLoaded ? texts.loadingSample : texts.trySample}
      </button>
      <ErrorLine text={sample.error} />
      <FirstRunPreview />
      {/* What a linked bank sends comes through the server. */}
      {!isConnected && (
        <p className="private">
          <Lock className="icon" />
          {texts.privacy}
        </p>
      )}
      <ModelDownload />
    </div>
  )
}
