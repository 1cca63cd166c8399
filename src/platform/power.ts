import { spawn } from 'node:child_process'
import { createInterface } from 'node:readline'

type PowerEvent = 'resume' | 'unlock'

const tickMs = 60_000
const lateMs = 120_000

/** Calls back each time the machine has woken from sleep and each time its screen has been unlocked. */
export function onPower(listener: (event: PowerEvent) => void): void {
  let lastResume = 0
  const report = (event: PowerEvent) => {
    if (event === 'resume') lastResume = Date.now()
    listener(event)
  }
  watchSystemBus(report)

  // Not every machine tells. A timer that is much too late has slept through the difference.
  let lastTick = Date.now()
  setInterval(() => {
    const missed = Date.now() - lastTick > tickMs + lateMs && lastResume < lastTick
    lastTick = Date.now()
    if (missed) report('resume')
  }, tickMs).unref()
}

function watchSystemBus(report: (event: PowerEvent) => void) {
  const monitor = spawn(
    'dbus-monitor',
    [
      '--system',
      "type='signal',interface='org.freedesktop.login1.Manager',member='PrepareForSleep'",
      "type='signal',interface='org.freedesktop.DBus.Properties',member='PropertiesChanged',arg0='org.freedesktop.login1.Session'",
    ],
    { stdio: ['ignore', 'pipe', 'ignore'] },
  )
  monitor.on('error', () => {})
  monitor.unref()
  process.once('exit', () => monitor.kill())
  const read = createPowerReader(report)
  createInterface(monitor.stdout).on('line', read)
}

/** Reads what the bus monitor writes, line by line. */
export function createPowerReader(report: (event: PowerEvent) => void): (line: string) => void {
  let awaited: PowerEvent | null = null
  return (line) => {
    if (line.includes('member=PrepareForSleep')) awaited = 'resume'
    else if (line.includes('string "LockedHint"')) awaited = 'unlock'
    else if (line.includes('boolean ')) {
      // Both are told twice: true as the sleep or the lock begins, false as it ends.
      if (awaited && line.endsWith('boolean false')) report(awaited)
      awaited = null
    }
  }
}
