/*
 * Shows an available update in one of three states: installed, downloading, or neither. The state
 * picks the texts and what a press does: restart into the new version, or check for it again.
 * During a download the button is disabled and a progress bar stands below it.
 */
import { ArrowRight } from 'lucide-react'
import type { AvailableUpdate } from '../state/update-record.ts'
import { Progress } from './controls/Progress.tsx'
import { mainRpc } from './main-rpc.ts'
import { fillTemplate } from './texts/templates.ts'
import { uiTexts } from './texts/ui-language.ts'

/** A newer version, at the foot of the sidebar: on its way, or one press from running. */
export function UpdateLine({ update }: { update: AvailableUpdate }) {
  const texts = uiTexts.shell.update
  const { version, installed } = update
  // Installed wins, even if the downloading flag is still set.
  const isDownloading = update.downloading && !installed
  // Cut, not rounded, so 99.9 shows as 99 and not yet as 100. Without any progress it starts at 0.
  const pct = Math.trunc(update.progress ?? 0)
  const [title, line] = installed
    ? [texts.titleRestart, texts.restart]
    : isDownloading
      ? [texts.titleDownloading, fillTemplate(texts.downloading, { pct })]
      : [texts.titleCheckAgain, texts.checkAgain]

  return (
    <div>
      <button
        type="button"
        className="sideStatus"
        title={fillTemplate(title, { version })}
        disabled={isDownloading}
        // What comes of it arrives with the pushed state.
        onClick={() => (installed ? mainRpc.restartToApply() : mainRpc.checkForUpdate()).catch(() => {})}
      >
        <i className="state ink" />
        <b>{fillTemplate(installed ? texts.lineInstalled : texts.line, { version })}</b>
        <small>{line}</small>
        {!isDownloading && <ArrowRight className="icon" />}
      </button>
      {isDownloading && <Progress percent={pct} label={fillTemplate(title, { version })} />}
    </div>
  )
}
