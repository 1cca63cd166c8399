import { Lock } from 'lucide-react'
import { useState } from 'react'
import { bankFileExtensions } from '../bridge/file-extensions.ts'
import { useAppState } from './app-state.ts'
import { ModelDownload } from './chat/ModelDownload.tsx'
import { railStore } from './chat/rail.ts'
import { DropZone } from './controls/DropZone.tsx'
import { ErrorLine } from './controls/ErrorLine.tsx'
import { FirstRunPreview } from './FirstRunPreview.tsx'
import './first-run.css'
import { writeLedger } from './ledger-query.ts'
import { useStore } from './store.ts'
import { uiTexts } from './texts/ui-language.ts'
import { useSingleFlight } from './use-single-flight.ts'

/** What the page shows while the ledger is empty: the ways in, and in small what they lead to. */
export function FirstRunView({ onFiles }: { onFiles(files: File[]): void }) {
  const texts = uiTexts.common.app.firstRun
  const isConnected = useAppState((state) => state.connected)
  const isChatOpen = useStore(railStore, (rail) => rail.isOpen)
  const sample = useSingleFlight()
  const [sampleLoaded, setSampleLoaded] = useState(false)
  return (
    <div className="firstRun">
      <h2>{texts.title}</h2>
      <p className="lede">{texts.lede}</p>
      <DropZone
        lead={texts.dropTitle}
        hint={texts.dropSub}
        choose={texts.chooseFile}
        accept={bankFileExtensions}
        onFiles={onFiles}
      />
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
      {/* The open chat shows it too. */}
      {!isChatOpen && <ModelDownload />}
    </div>
  )
}
