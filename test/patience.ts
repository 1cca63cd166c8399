import { setTimeout as sleep } from 'node:timers/promises'

/**
 * The milliseconds that a test gives to what must happen. Only a failure takes that long, so there is enough for a
 * machine that is busy with other work.
 */
export const patience = 60_000

/** Waits until it is so. When it never is, the test goes on, and what it compares next says what was missing. */
export async function until(isSo: () => boolean): Promise<void> {
  const end = Date.now() + patience
  while (!isSo() && Date.now() < end) await sleep(10)
}
