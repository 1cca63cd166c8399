import { useAppState } from '../app-state.ts'
import { firstPress } from '../controls/first-press.ts'
import { Progress } from '../controls/Progress.tsx'
import { mainRpc } from '../main-rpc.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import './chat.css'
import { modelStage } from './model-stage.ts'

/** The download of the models while it runs, or the button that begins it again. What comes of a press arrives with the state. */
export function ModelDownload() {
  const texts = uiTexts.chat
  const download = useAppState((state) => state.modelDownload)
  const stage = useAppState(modelStage)
  const isRunning = stage === 'downloading'
  if (!download || download.done || !(isRunning || stage === 'halted')) return null

  const { downloadedMB: done, totalMB: total } = download
  return (
    <div className="modelDownload">
      {isRunning && (
        <>
          <p>{texts.downloading}</p>
          <Progress percent={Math.round((done / Math.max(1, total)) * 100)} label={texts.downloading} />
          <small>{fillTemplate(texts.downloadOne, { done, total })}</small>
        </>
      )}
      {/* One button for both, so that it keeps the focus. */}
      <button
        type="button"
        className="link"
        onClick={firstPress(() => {
          const change = isRunning ? mainRpc.stopModelDownload : mainRpc.loadDefaultModel
          change().catch(() => {})
        })}
      >
        {isRunning ? texts.stop : fillTemplate(texts.download, { total })}
      </button>
    </div>
  )
}
