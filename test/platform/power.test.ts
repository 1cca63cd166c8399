/*
 * Checks the two ways of noticing that the machine woke: reading the text of the bus monitor, and
 * watching for a jump of the clock when the monitor fails. The first feeds a recording line by
 * line to a reader, the second moves mocked timers.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { createPowerReader, onPower } from '../../src/platform/power.ts'
import { fakeProgram } from './fake-program.ts'

// As the bus monitor wrote it: falling asleep, waking, the lock, another property, the unlock.
const recorded = `signal time=1798699257.051737 sender=:1.1 -> destination=(null destination) serial=2 path=/org/freedesktop/login1; interface=org.freedesktop.login1.Manager; member=PrepareForSleep
   boolean true
signal time=1798699257.055155 sender=:1.1 -> destination=(null destination) serial=3 path=/org/freedesktop/login1; interface=org.freedesktop.login1.Manager; member=PrepareForSleep
   boolean false
${['LockedHint true', 'IdleHint false', 'LockedHint false'].map(sessionChange).join('')}`

/**
 * Turns a pair such as "LockedHint true" into the signal that reports it. The text ends in a
 * newline so that the next signal starts on its own line.
 */
function sessionChange(change: string) {
  const [name, value] = change.split(' ')
  return `signal time=1798699257.076281 sender=:1.3 -> destination=(null destination) serial=2 path=/org/freedesktop/login1/session/_32; interface=org.freedesktop.DBus.Properties; member=PropertiesChanged
   string "org.freedesktop.login1.Session"
   array [
      dict entry(
         string "${name}"
         variant             boolean ${value}
      )
   ]
   array [
   ]
`
}

test('waking and unlocking are told apart from falling asleep, locking and the rest', () => {
  const events: string[] = []
  // One reader takes all the lines, as a signal and its value stand on different ones. Of five
  // signals, the false after PrepareForSleep and the false of LockedHint give events.
  recorded.split('\n').forEach(createPowerReader((event) => events.push(event)))
  deepEqual(events, ['resume', 'unlock'])
})

test('where the bus tells nothing, a clock that jumped ahead is a waking', (t) => {
  fakeProgram('dbus-monitor', { code: 1 })
  t.mock.timers.enable({ apis: ['setInterval', 'Date'], now: 0 })
  const events: string[] = []
  onPower((event) => events.push(event))
  t.mock.timers.tick(180_000)
  deepEqual(events, [])
  // Moves the clock from 3 minutes to 60 without firing the interval, as sleep does. The next tick
  // then sees a gap of 57 minutes, while the ordinary minute after it adds no second event.
  t.mock.timers.setTime(3_600_000)
  t.mock.timers.tick(60_000)
  deepEqual(events, ['resume'])
  t.mock.timers.tick(60_000)
  deepEqual(events, ['resume'])
})
