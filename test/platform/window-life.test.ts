import { deepEqual, equal, notEqual, rejects } from 'node:assert/strict'
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import path from 'node:path'
import { test } from 'node:test'
import Database from 'better-sqlite3'
import { profileHolder } from '../../src/platform/browser-profile.ts'
import type { ChromiumWindow } from '../../src/platform/chromium-window.ts'
import { freshFolder, openTestWindow, showPage } from './open-test-window.ts'

async function inPage(window: ChromiumWindow, script: string) {
  return await (await window.page).evaluate(script)
}

test('a page or a browser that ends by itself is reported, and shows again with its bridge', async () => {
  const profileFolder = freshFolder()
  const window = openTestWindow({ profileFolder })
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
    await showPage(window)
    equal(await inPage(window, 'orvel.invoke("greet", "again")'), 'Hello again')
  }
  deepEqual(crashes, [
    ['crashed', 11],
    ['SIGKILL', 9],
  ])
  await window.close()
})

test('an application that was killed leaves nothing that keeps the next one from its window', async () => {
  for (const browserHangs of [false, true]) {
    const profileFolder = freshFolder()
    const script = path.join(import.meta.dirname, 'show-and-wait.ts')
    const killed = spawn(process.execPath, [script, profileFolder], { stdio: ['ignore', 'pipe', 'inherit'] })
    await once(killed.stdout, 'data')
    const oldBrowser = profileHolder(profileFolder)!
    if (browserHangs) process.kill(oldBrowser, 'SIGSTOP')
    killed.kill('SIGKILL')

    const window = openTestWindow({ profileFolder })
    await showPage(window)
    notEqual(profileHolder(profileFolder), oldBrowser)
    if (!browserHangs) equal(await inPage(window, 'localStorage.kept'), 'yes')
    await window.close()
  }
})

test('the browser keeps nothing of what is typed into the page', async () => {
  const profileFolder = freshFolder()
  const window = openTestWindow({ profileFolder })
  await showPage(window)
  const page = await window.page
  await page.type('#note', 'a private note')
  await page.click('button')
  await window.close()
  const kept = new Database(path.join(profileFolder, 'Default/Web Data'), { readonly: true })
  deepEqual(kept.prepare('SELECT value FROM autofill').all(), [])
  kept.close()
})

test('a window that cannot show its page says why', async () => {
  const window = openTestWindow({ pageFolder: freshFolder() })
  await rejects(window.load(), /page of the application is missing/)
  await window.close()
  process.env.ORVEL_LOCAL_BROWSER = '/bin/false'
  await rejects(openTestWindow().load(), /browser \/bin\/false ended as it started/)
  delete process.env.ORVEL_LOCAL_BROWSER
})
