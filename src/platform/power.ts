import { spawn } from 'node:child_process'
import { createInterface } from 'node:readline'

type PowerEvent = 'resume' | 'unlock'

const tickMs = 60_000
const lateMs = 120_000

const listeners: ((event: PowerEvent) => void)[] = []
let lastResume = 0

/** Calls back each time the machine has woken from sleep and each time its screen has been unlocked. */
export function onPower(listener: (event: PowerEvent) => void): void {
  listeners.push(listener)
  if (listeners.length > 1) return
  watchSystemBus()
  watchClock()
}

function report(event: PowerEvent) {
  if (event === 'resume') lastResume = Date.now()
  for (const listener of listeners) listener(event)
}

/** Not every machine tells of its sleep. A timer that is much too late has slept through the difference. */
function watchClock() {
  let lastTick = Date.now()
  setInterval(() => {
    const missed = Date.now() - lastTick > tickMs + lateMs && lastResume < lastTick
    lastTick = Date.now()
    if (missed) report('resume')
  }, tickMs)
}

function watchSystemBus() {
  const monitor = spawn(
    'dbus-monitor',
    [
      '--system',
      "type='signal',interface='org.freedesktop.login1.Manager',member='PrepareForSleep'",
      "type='signal',interface='org.freedesktop.DBus.Properties',member='PropertiesChanged',arg0='org.freedesktop.login1.Session'",
    ],
    { stdio: ['ignore', 'pipe', 'ignore'] },
  )
  // Without it, the clock still tells.
  monitor.on('error', () => {})
  process.once('exit', () => monitor.kill())
  createInterface(monitor.stdout).on('line', createPowerReader(report))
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
