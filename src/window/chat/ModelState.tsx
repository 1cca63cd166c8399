import { useAppState } from '../app-state.ts'
import { currentUiLanguage, uiTexts } from '../texts/ui-language.ts'
import { ModelDownload } from './ModelDownload.tsx'
import { modelStage } from './model-stage.ts'

/** Says how the models are doing until they are up, and that nobody has to wait for them. */
export function ModelState() {
  const { loading, askNow } = uiTexts.chat
  const stage = useAppState(modelStage)
  const error = useAppState((state) => state.model.error)
  if (stage === 'ready') return null
  if (stage === 'loading') return <p className="modelState">{loading}</p>
  const smallPrint = stage === 'halted' ? error?.[currentUiLanguage()] : askNow
  return (
    <div className="notice modelState">
      {stage === 'halted' && <p>{askNow}</p>}
      <ModelDownload />
      {smallPrint && <small>{smallPrint}</small>}
    </div>
  )
}
