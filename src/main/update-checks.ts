import { connectionFailure } from '../bridge/server-failures.ts'
import type { Told } from '../bridge/told-error.ts'
import { isNewerVersion } from '../bridge/version-order.ts'
import { readAnswer } from '../connected/sync-http.ts'
import type { Desktop } from '../platform/desktop.ts'
import { notSaved } from '../state/json-file.ts'
import { llmState } from '../state/llm-state.ts'
import { syncServer } from '../state/sync-server.ts'
import {
  readVersionAnswer,
  type UpdateRecord,
  updateTransitions,
  type VersionAnswer,
} from '../state/update-record.ts'
import { storeUpdateSwitch, updateChecksEnabled } from '../state/update-switch.ts'
import { applyUpdaterSwitch, checkWithAutoUpdater, failedUpdate, startAutoUpdater } from './auto-updater.ts'

const firstCheckMs = 8000
const checkEveryMs = 6 * 60 * 60_000
const versionCheckTimeoutMs = 6000
const largestAnswer = 1_000_000
const sharedForMs = 2 * 60_000

let lastTimedCheck = 0
/** Why the updater took no build in the newest check. */
let updaterError: Told | null = null
let running: { outcome: Promise<UpdateRecord>; startedAt: number } | null = null

/**
 * Looks for newer versions from now on: soon, then every 6 hours. Needs the switch's folder to be known. Settles once the
 * updater is there, where this copy has one.
 */
export function startUpdateChecks(desktop: Pick<Desktop, 'isPackaged' | 'loadUpdater'>): Promise<unknown> {
  const started = startAutoUpdater(desktop, {
    available(found) {
      // It had asked before the person switched the checks off, and is being told to stop.
      if (!updateChecksEnabled()) return
      setUpdateRecord({ available: updateTransitions.available(onOffer(), found), error: null })
    },
    installed(onDisk) {
      setUpdateRecord({ available: updateTransitions.installed(onOffer(), onDisk), error: null })
    },
    progress(percent) {
      const available = updateTransitions.progress(onOffer(), percent)
      if (available !== onOffer()) setUpdateRecord({ available })
    },
    error(told) {
      if (!updateChecksEnabled()) return
      updaterError = told
      setUpdateRecord({ available: updateTransitions.error(onOffer()), error: told })
    },
  })
  // The window keeps the application running, not its timers.
  setTimeout(checkWhenDue, firstCheckMs).unref()
  setInterval(timedCheck, checkEveryMs).unref()
  return started
}

/** Looks for newer versions unless that was done lately. For each time that a window gains the focus, as one does when it opens. */
export function checkWhenDue() {
  // The clock can have been set back meanwhile.
  if (Math.abs(Date.now() - lastTimedCheck) > checkEveryMs) timedCheck()
}

function timedCheck() {
  if (!updateChecksEnabled()) return
  lastTimedCheck = Date.now()
  sharedUpdateCheck()
}

/** Looks for a newer version, and gives the record after it. Calls made meanwhile share the one check. Never raises. */
export function sharedUpdateCheck(): Promise<UpdateRecord> {
  // One that hangs must not stand in the way for good.
  if (running && Date.now() - running.startedAt < sharedForMs) return running.outcome
  const check = { outcome: runUpdateCheck(), startedAt: Date.now() }
  running = check
  check.outcome.finally(() => {
    if (running === check) running = null
  })
  return check.outcome
}

async function runUpdateCheck(): Promise<UpdateRecord> {
  updaterError = null
  const isAnswered = await checkWithAutoUpdater()
  const answer = isAnswered ? null : await checkVersionEndpoint(currentVersion())
  // Switched off meanwhile, nothing is offered any more, and nothing counts as checked.
  if (!updateChecksEnabled()) return setUpdateRecord({})
  const newest = answer ? updateTransitions.checked(onOffer(), answer) : onOffer()
  const failed = failedUpdate()
  const available = newest?.version === failed?.version ? null : newest
  // A build that is not taken is no “nothing newer”, whatever the server answers.
  const whyNone = available ? null : (failed?.told ?? null)
  return setUpdateRecord({
    available,
    checkedAt: Date.now(),
    error: updaterError ?? answer?.error ?? whyNone,
  })
}

/** Asks the maker's server for the newest version. Never raises. */
async function checkVersionEndpoint(current: string): Promise<VersionAnswer> {
  if (!updateChecksEnabled()) return { available: null, error: null }
  const server = syncServer()
  try {
    const response = await fetch(`${server}/api/local/version`, {
      cache: 'no-store',
      signal: AbortSignal.timeout(versionCheckTimeoutMs),
    })
    if (!response.ok) return { available: null, error: refusedCheck(response.status) }
    const available = readVersionAnswer(JSON.parse((await readAnswer(response, largestAnswer)) ?? 'null'))
    if (!available) return { available: null, error: unexpectedAnswer }
    return { available: isNewerVersion(available.version, current) ? available : null, error: null }
  } catch (error) {
    return { available: null, error: connectionFailure(error, URL.parse(server)?.host || server).told }
  }
}

function refusedCheck(status: number): Told {
  return {
    en: `The version check answered ${status}.`,
    ja: `バージョンの確認に失敗しました（応答${status}）。`,
  }
}

const unexpectedAnswer: Told = {
  en: 'The version check answered something unexpected.',
  ja: 'バージョンの確認で、予期しない応答がありました。',
}

/** Looks for newer versions from now on, or no longer: then not one request is made. */
export function setUpdateChecks(enabled: boolean): UpdateRecord {
  const error = storeUpdateSwitch(enabled) ? null : notSaved
  applyUpdaterSwitch(enabled)
  const record = setUpdateRecord(
    enabled ? { error } : { available: updateTransitions.switchedOff(onOffer()), checkedAt: null, error },
  )
  // The outcome of a check would take the place of the error before anybody has read it.
  if (enabled && !error) sharedUpdateCheck()
  return record
}

/** Writes the update record with these fields changed. */
export function setUpdateRecord(change: Partial<UpdateRecord>): UpdateRecord {
  const { update } = llmState.read()
  const record: UpdateRecord = {
    current: currentVersion(),
    available: update?.available ?? null,
    checkedAt: update?.checkedAt ?? null,
    enabled: updateChecksEnabled(),
    error: update?.error ?? null,
    ...change,
  }
  llmState.change({ update: record })
  return record
}

const currentVersion = () => llmState.read().appVersion

const onOffer = () => llmState.read().update?.available ?? null
