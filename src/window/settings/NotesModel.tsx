import { useEffect, useState } from 'react'
import type { NotesModelState } from '../../llm/host/notes-model.ts'
import { mainRpc } from '../main-rpc.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { useSingleFlight } from '../use-single-flight.ts'
import { notesModelText } from './notes-model-text.ts'

const pollMs = 2000
/** What is left to say when the main process says nothing. */
const unknown: NotesModelState = { status: 'failed', fault: 'download' }

/** The model by which notes are found, and the way to repair it. */
export function NotesModel() {
  const texts = uiTexts.settings.version
  const [state, setState] = useState<NotesModelState | null>(null)
  const { busy, run } = useSingleFlight()
  const isLoading = !state || state.status === 'loading'

  useEffect(() => {
    // The repair gives its own answer.
    if (!isLoading || busy) return
    const ask = () => mainRpc.notesModelStatus().then(setState, () => {})
    ask()
    const timer = setInterval(ask, pollMs)
    return () => clearInterval(timer)
  }, [isLoading, busy])

  async function redownload() {
    setState({ status: 'loading', fault: null })
    // A slow download outlasts the call: then it is still loading, and is asked for again.
    const answer = mainRpc.redownloadNotesModel().catch(() => mainRpc.notesModelStatus())
    setState(await answer.catch(() => unknown))
  }

  return (
    <>
      <h4>{texts.notesModel}</h4>
      <p className={state?.status === 'failed' || state?.status === 'missing' ? undefined : 'muted'}>
        {notesModelText(state)}
      </p>
      <p>
        <button type="button" className="link" disabled={busy || isLoading} onClick={() => run(redownload)}>
          {busy ? texts.redownloading : texts.redownload}
        </button>
      </p>
    </>
  )
}
