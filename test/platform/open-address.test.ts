/*
 * Checks what openAddress and showFile pass to the programs of the desktop, using scripts that
 * note their arguments in place of xdg-open and gdbus.
 */
import { deepEqual, rejects } from 'node:assert/strict'
import { mock, test } from 'node:test'
import { openAddress } from '../../src/platform/open-address.ts'
import { showFile } from '../../src/platform/show-file.ts'
import { fakeProgram } from './fake-program.ts'

// On a busy machine the opener can take longer than it is waited for.
mock.timers.enable({ apis: ['setTimeout'] })

test('an address reaches the system whole, and nothing but an address does', async () => {
  const given = fakeProgram('xdg-open', {})
  const address = 'https://sync.example/link?token=a%20b&update=1;$(id)'
  await openAddress(address)
  deepEqual(given(), [address])
  for (const text of ['--help', '/etc/passwd', '']) await rejects(openAddress(text))
  // A further start would have overwritten the noted arguments, so finding the first address again
  // shows that the three rejected texts never reached the program.
  deepEqual(given(), [address])
})

test('a refusal of the system is raised, without the address and what it may hold', async () => {
  fakeProgram('xdg-open', { code: 3 })
  await rejects(openAddress('https://sync.example/link?token=secret'), {
    message: /^This machine has no program that opens this\./,
  })
})

test('a file is shown in the file manager; where there is none, its folder is opened', async () => {
  const opened = fakeProgram('xdg-open', {})
  const called = fakeProgram('gdbus', { code: 1 })
  await showFile('/data/it\'s "mine"/ledger.db')
  // The file goes over the bus as a quoted URI, so the quote marks and the space in its name are
  // percent-encoded. The folder given to xdg-open afterwards is a plain path.
  deepEqual(called().slice(-2), ["['file:///data/it%27s%20%22mine%22/ledger.db']", ''])
  deepEqual(opened(), ['/data/it\'s "mine"'])
})
