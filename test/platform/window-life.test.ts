import { deepEqual, doesNotMatch, equal, notEqual, rejects } from 'node:assert/strict'
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { type TestContext, test } from 'node:test'
import { profileHolder } from '../../src/platform/browser-profile.ts'
import type { ChromiumWindow } from '../../src/platform/chromium-window.ts'
import type { WindowOptions } from '../../src/platform/desktop.ts'
import { temporaryFolder } from '../temporary-folder.ts'
import { openTestWindow, showPage } from './open-test-window.ts'

// What a killed browser leaves behind goes with the test's own folder.
process.env.TMPDIR = temporaryFolder()
process.env.HOME = temporaryFolder()

/** A window that a failing test leaves open would keep the whole run from ending. */
function openWindow(t: TestContext, options: Partial<WindowOptions> = {}) {
  const window = openTestWindow(options)
  t.after(window.close)
  return window
}

async function inPage(window: ChromiumWindow, script: string) {
  return await (await window.page).evaluate(script)
}

test('a page or a browser that ends by itself is reported, and shows again with its bridge', async (t) => {
  const profileFolder = temporaryFolder()
  const window = openWindow(t, { profileFolder })
  const crashes: [string, number][] = []
  window.on('crashed', (...crash) => crashes.push(crash))
  window.answer('greet', (name) => `Hello ${name}`)
  await showPage(window)
  for (const end of [
    async () => (await window.page).goto('chrome://crash'),
    async () => process.kill(profileHolder(profileFolder)!, 'SIGKILL'),
  ]) {
    const crashed = new Promise((resolve) => window.on('crashed', resolve))
    end().catch(() => {})
    await crashed
    // Without a browser there is nothing to bring forward, and nothing blank opens instead.
    const browser = profileHolder(profileFolder)
    await window.bringForward()
    equal(profileHolder(profileFolder), browser)
    await showPage(window)
    equal(await inPage(window, 'orvel.invoke("greet", "again")'), 'Hello again')
  }
  deepEqual(crashes, [
    ['crashed', 11],
    ['SIGKILL', 9],
  ])
  // No report of the crash, with what the page showed, lies beside the person's own browser.
  equal(fs.existsSync(path.join(os.homedir(), '.config')), false)
})

test('an application that was killed leaves nothing that keeps the next one from its window', async (t) => {
  // With a session bus, as on every desktop, the browser shows its arguments in another form.
  for (const [browserHangs, bus] of [
    [false, ''],
    [false, 'unix:path=/nowhere'],
    [true, 'unix:path=/nowhere'],
  ] as const) {
    process.env.DBUS_SESSION_BUS_ADDRESS = bus
    const profileFolder = temporaryFolder()
    const script = path.join(import.meta.dirname, 'show-and-wait.ts')
    const killed = spawn(process.execPath, [script, profileFolder], { stdio: ['ignore', 'pipe', 'inherit'] })
    // Also when it ends without a word.
    await once(killed.stdout, 'readable')
    const oldBrowser = profileHolder(profileFolder)!
    if (browserHangs) process.kill(oldBrowser, 'SIGSTOP')
    killed.kill('SIGKILL')

    const window = openWindow(t, { profileFolder })
    await showPage(window)
    notEqual(profileHolder(profileFolder), oldBrowser)
    if (!browserHangs) equal(await inPage(window, 'localStorage.kept'), 'yes')
  }
})

test('the browser keeps nothing of what is typed into the page', async (t) => {
  const profileFolder = temporaryFolder()
  const window = openWindow(t, { profileFolder })
  await showPage(window)
  const page = await window.page
  await page.type('#draft', 'a private draft')
  await page.type('#note', 'a private note')
  await page.click('button')
  await window.close()
  for (const file of fs.readdirSync(profileFolder, { recursive: true, withFileTypes: true })) {
    if (!file.isFile()) continue
    const bytes = fs.readFileSync(path.join(file.parentPath, file.name))
    for (const encoding of ['utf8', 'utf16le'] as const) {
      equal(bytes.indexOf('a private', 0, encoding), -1, file.name)
    }
    // Its notes on open pages can be encrypted.
    doesNotMatch(file.name, /^(Apps|Session|Tabs)_/)
  }
})

test('a window that cannot show its page says why', async (t) => {
  const window = openWindow(t, { pageFolder: temporaryFolder() })
  await rejects(window.load(), /part of Orvel Local is missing/)
  process.env.ORVEL_LOCAL_BROWSER = '/bin/false'
  await rejects(openTestWindow().load(), /browser \/bin\/false ended as it started/)
  process.env.ORVEL_LOCAL_BROWSER = '/bin/true'
  await rejects(openTestWindow().load(), /browser \/bin\/true ended as it started/)
  delete process.env.ORVEL_LOCAL_BROWSER
})

test('a window that the person closes before its page shows has closed, and nothing failed', async (t) => {
  // A browser that came up, answered on its pipe and ended with its window.
  const browser = path.join(temporaryFolder(), 'browser')
  fs.writeFileSync(browser, `#!/bin/sh\nprintf '{"id":-1}\\0' >&4\n`, { mode: 0o755 })
  process.env.ORVEL_LOCAL_BROWSER = browser
  const window = openWindow(t)
  await window.load()
  equal(window.isClosed, true)
  delete process.env.ORVEL_LOCAL_BROWSER
})
