/*
 * Drives a real browser window and checks what passes between it and this process, and what it
 * keeps from leaving. One window, one page and one local server are shared by all the tests, so
 * each has to leave the page usable for the next. The server stands for a machine the page might
 * call: it answers everyone, so that a refusal must come from the window or the page's policy. The
 * last test switches that policy off and therefore has to stay last.
 */
import assert, { deepEqual, equal } from 'node:assert/strict'
import crypto from 'node:crypto'
import { once } from 'node:events'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import { after, before, test } from 'node:test'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'puppeteer-core'
import type { ChromiumWindow } from '../../src/platform/chromium-window.ts'
import { until } from '../patience.ts'
import { openTestWindow, showPage } from './open-test-window.ts'

const pageAddress = 'http://orvel.localhost/'
let server: http.Server
let window: ChromiumWindow
let page: Page

before(async () => {
  server = http.createServer((_request, response) => {
    // Any origin may read the answer, so the browser's own rule about origins is not what makes a
    // request fail below.
    response.setHeader('Access-Control-Allow-Origin', '*').end('answered')
  })
  // Port 0 lets the system choose a free one; it is known once the server listens.
  await once(server.listen(0, '127.0.0.1'), 'listening')
  window = openTestWindow({
    hosts: ['127.0.0.1'],
    allows: (address) => address === serverAddress('/allowed'),
  })
  // Whatever fails from here on, no open server keeps the tests from ending.
  server.unref()
  await showPage(window)
  page = await window.page
})

after(() => window.close())

const serverAddress = (path: string) => `http://127.0.0.1:${(server.address() as AddressInfo).port}${path}`

test('texts of every kind and size pass the bridge unchanged, both ways', async () => {
  // No texts at all, an empty one, characters that quoting or line handling could spoil, halves of
  // surrogate pairs, and a text of four million characters.
  for (const texts of [
    [],
    ['', 'a'],
    ['"\\ \u2028\u2029 \0 \ud83d half \ude00 😀 円'],
    ['ab"é'.repeat(1_000_000), '<script>'],
  ]) {
    // Listening begins before anything is sent, so the echo cannot be missed. The listener removes
    // itself, or it would also hear the next round.
    const answer = new Promise<string[]>((resolve) => {
      const stop = window.listen('echo', (...received) => {
        stop()
        resolve(received)
      })
    })
    window.send('echo', ...texts)
    assert((await answer).every((text, index) => text === texts[index]))
    // The check before passes for an empty answer and for one that is cut short, so the number is
    // compared as well.
    equal((await answer).length, texts.length)
  }
})

test('the page does not fill its memory with what it was sent', async () => {
  window.answer('random', () => crypto.randomBytes(500_000).toString('hex'))
  // Each answer is a million hex digits, and sixty of them are fetched one after another without
  // the page keeping any.
  await page.evaluate(`(async () => { for (let i = 0; i < 60; i++) await orvel.invoke('random') })()`)
  const session = await page.createCDPSession()
  const { usedSize } = await session.send('Runtime.getHeapUsage')
  assert(usedSize < 80_000_000, `${usedSize} bytes`)
})

test('what the page invokes is answered, and a refusal reaches it as an error', async () => {
  window.answer('double', (text) => text + text)
  window.answer('refuse', () => Promise.reject(new Error('Not today.')))
  equal(await page.evaluate('orvel.invoke("double", "ab")'), 'abab')
  equal(await page.evaluate('orvel.invoke("refuse").catch((error) => error.message)'), 'Not today.')
})

test('no link or address leads out of the window; what wanted to go is told once', async () => {
  let heard: string[] = []
  window.on('leaving', (address) => heard.push(address))
  const click = (selector: string, button: 'left' | 'middle' = 'left') => page.click(selector, { button })
  // The added 0 is what the evaluation returns, as a window or another object could not be handed
  // back so simply.
  const inPage = (script: string) => page.evaluate(`${script}; 0`)
  for (const [act, leaving] of [
    [() => click('#https'), ['https://example.org/read']],
    [() => click('#https', 'middle'), ['https://example.org/read']],
    [() => click('#new-window'), ['https://example.org/new']],
    [() => click('#held-back'), ['https://example.org/held']],
    [() => click('#taken'), []],
    [() => click('#http'), ['http://example.org/plain']],
    [() => click('#mail'), ['mailto:someone@example.org']],
    [() => click('#fragment', 'middle'), []],
    [() => inPage('location.href = "https://example.org/moved"'), ['https://example.org/moved']],
    [() => inPage('location.href = "mailto:a@example.org"'), ['mailto:a@example.org']],
    [() => inPage('window.open("/other")'), [`${pageAddress}other`]],
    [() => inPage('location.href = "file:///etc/hostname"'), []],
    [() => page.goto('https://example.org/typed').catch(() => {}), ['https://example.org/typed']],
  ] as const) {
    // The listener reads the variable each time it is called, so a new array is enough to begin
    // again.
    heard = []
    await act()
    // Where nothing is expected this returns at once, and the pause after it is what gives a stray
    // report time to arrive.
    await until(() => heard.length >= leaving.length)
    // Long enough for one that is told twice.
    await sleep(100)
    deepEqual(heard, leaving, String(act))
    // Every attempt has to leave the page where it was, which also gives the next one its starting
    // point.
    equal(await page.evaluate('location.href'), pageAddress)
  }
  // A fragment does change the address, so this comes after the loop that expects it unchanged.
  await click('#fragment')
  equal(await page.evaluate('location.href'), `${pageAddress}#below`)
  equal((await page.browser().pages()).length, 1)
})

test('a file or a link dropped on the window opens nothing, and the page still takes those it wants', async () => {
  const session = await page.createCDPSession()
  const opened: string[] = []
  page.browser().on('targetcreated', (target) => opened.push(target.url()))
  // The paragraph at the top accepts drops. Without cancelling `dragover` a browser does not
  // deliver a drop to the page at all.
  await page.evaluate(`
    document.querySelector('p').addEventListener('dragover', (event) => event.preventDefault())
    document.querySelector('p').addEventListener('drop', (event) => {
      event.preventDefault()
      document.title = event.dataTransfer.files[0].name
    })`)
  const link = { items: [{ mimeType: 'text/uri-list', data: 'https://example.org/dropped' }] }
  // The first two are let go at 600, away from the paragraph, and the last at 20, upon it.
  for (const [data, y] of [
    [{ items: [], files: ['/etc/hostname'] }, 600],
    [link, 600],
    [{ items: [], files: ['/etc/hostname'] }, 20],
  ] as const) {
    for (const type of ['dragEnter', 'dragOver', 'drop'] as const) {
      const drag = {
        items: [...data.items],
        files: 'files' in data ? [...data.files] : [],
        dragOperationsMask: 1,
      }
      await session.send('Input.dispatchDragEvent', { type, x: 40, y, data: drag })
    }
  }
  // The title changes when the last drop has arrived, so by then all three have had their chance
  // to open something.
  await page.waitForFunction('document.title === "hostname"')
  deepEqual(opened, [])
})

test('the page reaches its own files and nothing else; without its policy, only what is allowed', async () => {
  // Beyond this process, the browser itself asks the person before a page may reach the machine it runs on.
  const session = await page.createCDPSession()
  await session.send('Browser.grantPermissions', { permissions: ['loopbackNetwork'] })
  // A request that fails gives the word, one that is answered its status, so a missing file is
  // told apart from a refusal.
  const fetched = (address: string) =>
    page.evaluate(`fetch(${JSON.stringify(address)}).then((answer) => answer.status, () => 'refused')`)
  let sockets = 0
  // Counting on the server's side shows that no connection was even tried, which an error in the
  // page alone would not.
  server.on('upgrade', (_request, socket) => {
    sockets++
    socket.destroy()
  })
  for (const [address, outcome] of [
    ['/page.js?again', 200],
    ['/missing.js', 404],
    ['/..%2f..%2f..%2fpackage.json', 404],
    [serverAddress('/allowed'), 'refused'],
    ['https://example.org/', 'refused'],
  ] as const)
    equal(await fetched(address), outcome, address)
  // Replacing the first `http` turns the address into that of a socket at the same place.
  const socketAddress = serverAddress('/allowed').replace('http', 'ws')
  await page.evaluate(
    `new Promise((resolve) => { new WebSocket('${socketAddress}').onerror = resolve }).then(() => 0)`,
  )
  equal(sockets, 0)
  equal(await page.evaluate('navigator.serviceWorker.register("/page.js").catch(() => "refused")'), 'refused')

  await page.setBypassCSP(true)
  // The policy is applied as a page loads, so the bypass takes effect with this fresh one. What
  // remains is the window's own list, which lets one of the two addresses through.
  await showPage(window)
  equal(await fetched(serverAddress('/allowed')), 200)
  equal(await fetched(serverAddress('/other')), 'refused')
})
