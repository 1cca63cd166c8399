import type { Told } from '../bridge/told-error.ts'
import { isNewerVersion } from '../bridge/version-order.ts'

/** What is known of newer versions. */
export type UpdateRecord = {
  /** The version that runs. */
  current: string
  available: AvailableUpdate | null
  /** When the last check ended, in milliseconds since 1970. */
  checkedAt: number | null
  /** Whether updates are looked for at all. */
  enabled: boolean
  /** What went wrong last. */
  error: Told | null
}

export type AvailableUpdate = {
  version: string
  /** Where a person can get it; always https. */
  url: string
  notes: string | null
  /** On the disk, and waiting for a restart. */
  installed: boolean
  downloading: boolean
  /** The download in whole percent. */
  progress: number | null
}

/** What the version endpoint gave: the newer version, if there is one, or why it is not known. */
export type VersionAnswer = { available: AvailableUpdate | null; error: Told | null }

/**
 * What each event makes of the update on offer. One that is on the disk outlives all but a newer one: the person can
 * restart into it whatever happens meanwhile.
 */
export const updateTransitions = {
  /** The updater found a version and fetches it. */
  available(current: AvailableUpdate | null, found: AvailableUpdate): AvailableUpdate {
    return current?.installed && !isNewerVersion(found.version, current.version) ? current : found
  },
  progress(current: AvailableUpdate | null, percent: number): AvailableUpdate | null {
    return current && !current.installed ? { ...current, downloading: true, progress: percent } : current
  },
  installed(_current: AvailableUpdate | null, onDisk: AvailableUpdate): AvailableUpdate {
    return onDisk
  },
  /** The download failed, so the update is offered as before. */
  error(current: AvailableUpdate | null): AvailableUpdate | null {
    return current?.downloading && !current.installed
      ? { ...current, downloading: false, progress: null }
      : current
  },
  /** The version endpoint answered. */
  checked(current: AvailableUpdate | null, answer: VersionAnswer): AvailableUpdate | null {
    return answer.error !== null || current?.installed || current?.downloading ? current : answer.available
  },
  switchedOff(current: AvailableUpdate | null): AvailableUpdate | null {
    return current?.installed ? current : null
  },
}

/** Reads the version endpoint's answer; null when it is none. */
export function readVersionAnswer(answer: unknown): AvailableUpdate | null {
  if (typeof answer !== 'object' || answer === null) return null
  const { version, url, notes } = answer as Record<string, unknown>
  if (typeof version !== 'string' || typeof url !== 'string' || !url.startsWith('https://')) return null
  return {
    version,
    url,
    notes: (typeof notes === 'string' && notes.trim()) || null,
    installed: false,
    downloading: false,
    progress: null,
  }
}
