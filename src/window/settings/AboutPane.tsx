/*
 * Renders the version section of Settings from a pushed update record, along with the notes model,
 * help and backup blocks. Clicks only send calls through mainRpc or the two callbacks; no result
 * is stored here, so the checkbox and the version sentence change when a new record comes in as a
 * prop. newerVersionText words the states that need no click, while the component itself draws the
 * buttons for fetching a version or restarting into it.
 */
import type { UpdateRecord } from '../../state/update-record.ts'
import { Checkbox } from '../controls/Checkbox.tsx'
import { ErrorLine } from '../controls/ErrorLine.tsx'
import { mainRpc } from '../main-rpc.ts'
import { fillTemplate, joinSentences, splitTemplate } from '../texts/templates.ts'
import { currentUiLanguage, uiTexts } from '../texts/ui-language.ts'
import { useSingleFlight } from '../use-single-flight.ts'
import { LedgerBackupLine } from './LedgerBackupLine.tsx'
import { NotesModel } from './NotesModel.tsx'
import { timeAgo } from './time-ago.ts'

type Props = { update?: UpdateRecord; onFeedback(): void; onHelp(): void }

/** The version that runs, a newer one where there is one, and whether the application looks for it. */
export function AboutPane({ update, onFeedback, onHelp }: Props) {
  const texts = uiTexts.settings.version
  // What came of a call, an error too, arrives with the pushed record.
  const { busy, run } = useSingleFlight()
  // Kept apart from the first one so that opening the link does not disable the checkbox or the
  // check button, and so that its error has a line of its own.
  const opening = useSingleFlight()
  // The sentence is cut at its app slot so that the name and version can stand in bold between the
  // two halves, wherever a language puts them.
  const [before, after] = splitTemplate(texts.running, 'app')
  // Undefined while no record has come; the optional chaining below then leaves out the fetch
  // button, the restart button and the notes.
  const available = update?.available
  // Nothing brings it by itself: the person gets it where it lies.
  const mustBeFetched = available && !available.installed && !available.downloading

  return (
    <>
      <div className="setting">
        <h4>{texts.label}</h4>
        <p>
          {before}
          <b>Orvel Local {update?.current ?? '…'}</b>
          {joinSentences(after, newerVersionText(update))}{' '}
          {mustBeFetched && (
            <button
              type="button"
              className="link"
              onClick={() => opening.run(() => mainRpc.openExternal(available.url))}
            >
              {fillTemplate(texts.newer, { version: available.version })}
            </button>
          )}
        </p>
        <ErrorLine text={opening.error} />
        {available?.installed && (
          <p>
            <button
              type="button"
              className="button primary"
              onClick={() => mainRpc.restartToApply().catch(() => {})}
            >
              {texts.restart}
            </button>
          </p>
        )}
        {available?.notes && <p className="muted releaseNotes">{available.notes}</p>}
        <Checkbox
          label={texts.keepUpToDate}
          checked={update?.enabled !== false}
          disabled={busy}
          onChange={(on) => run(() => mainRpc.setUpdateChecks(on))}
        >
          {texts.explain}
        </Checkbox>
        <p className="links">
          <button
            type="button"
            className="link"
            disabled={busy || update?.enabled === false}
            onClick={() => run(() => mainRpc.checkForUpdate())}
          >
            {busy ? texts.checking : texts.checkNow}
          </button>
          <button type="button" className="link" onClick={onFeedback}>
            {texts.sendFeedback}
          </button>
        </p>
      </div>
      <div className="setting">
        <NotesModel />
      </div>
      <div className="setting">
        <h4>{uiTexts.help.title}</h4>
        <p className="muted">{uiTexts.help.aboutLine}</p>
        <p>
          <button type="button" className="button" onClick={onHelp}>
            {uiTexts.help.aboutOpen}
          </button>
        </p>
      </div>
      <LedgerBackupLine />
    </>
  )
}

/**
 * Adds nothing about a version that is neither installed nor downloading, because the link in
 * AboutPane already names that one. An error is added whatever else was said, so a download that
 * runs and an error give two sentences.
 */
function newerVersionText(update?: UpdateRecord): string {
  // Without a record nothing is known yet, and the line shows just the name with an ellipsis for
  // the version.
  if (!update) return ''
  const texts = uiTexts.settings.version
  const { available, checkedAt, error } = update
  const parts: string[] = []
  if (available?.installed || available?.downloading) {
    // Installed wins when both flags are set.
    const text = available.installed ? texts.newerInstalled : texts.newerDownloading
    // Both texts get the same values. Progress that is not known yet counts as 0, so a download
    // starts at 0 and not at an empty slot.
    parts.push(fillTemplate(text, { version: available.version, pct: available.progress ?? 0 }))
  } else if (!available && checkedAt !== null && !error) {
    // Reached only when a check has been made, found no version and left no error; a failed check
    // must not read as being up to date.
    parts.push(fillTemplate(texts.nothingNewer, { when: timeAgo(checkedAt) }))
  }
  // The record carries its error in each window language, and the one in use is picked at render
  // time.
  if (error) parts.push(error[currentUiLanguage()])
  return joinSentences(...parts)
}
