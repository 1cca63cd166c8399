/*
 * Takes a running app through fetching, stopping, repairing and removing models, with fetchModel
 * in place of the network. Each fetch halts at half of its file until finish() lets it end, so the
 * tests can look at a download under way. The files come one after another, and every test relies
 * on the models folder and the open screen left by the one before.
 */
import { equal } from 'node:assert/strict'
import fs from 'node:fs'
import path from 'node:path'
import { after, before, test } from 'node:test'
import type { Page } from 'puppeteer-core'
import { chatModel as chatFile, embeddingModel as notesFile } from '../../src/bridge/build-settings.ts'
import { type FetchOptions, type ModelFile, modelFileName } from '../../src/platform/model-download.ts'
import { llmState } from '../../src/state/llm-state.ts'
import { isReaderEnabled, setReaderEnabled } from '../../src/state/reader-switch.ts'
import { startTestApp } from '../app.ts'
import { until } from '../patience.ts'
import { chatModel, embeddingModel } from '../tiny-models.mjs'

// One walk: the models are fetched, that is stopped and begun again, and they come up.

/** Lets the download that runs come to its end. */
let arrive: (() => void) | null = null
/**
 * Waits until a fetch has reached its half, then lets it end. Clearing `arrive` makes a second
 * call wait for the next file instead of resolving the same one twice.
 */
async function finish() {
  await until(() => arrive !== null)
  arrive!()
  arrive = null
}

let app: Awaited<ReturnType<typeof startTestApp>>
let page: Page

/** A slow line: half of a file, and the rest when the test says so. */
async function fetchModel(model: ModelFile, folder: string, { mayAsk, signal, onProgress }: FetchOptions) {
  const file = path.join(folder, modelFileName(model))
  // A file that exists is returned without any download, which is why the damaged model below is
  // deleted first.
  if (fs.existsSync(file)) return file
  if (!mayAsk) return null
  onProgress?.(model.bytes / 2)
  await new Promise<void>((resolve, reject) => {
    arrive = resolve
    // Stopping rejects before anything is written, so the next start finds no file and begins at
    // the half again.
    signal.addEventListener('abort', () => reject(signal.reason))
  })
  fs.mkdirSync(folder, { recursive: true })
  fs.writeFileSync(file, model === chatFile ? chatModel() : embeddingModel())
  return file
}

before(async () => {
  app = await startTestApp({ fetchModel })
  page = await app.page()
})
after(() => app.quit())

const press = (text: string) => page.locator(`button ::-p-text(${text})`).click()
const shows = (text: string) => page.waitForSelector(`::-p-text(${text})`)
const focused = () => page.evaluate('document.activeElement.textContent') as Promise<string>

test('the first run shows the download, which can be stopped and begun again by keyboard', async () => {
  // 18 MB is half of the first file, which is thus about 37 MB of the 676.
  await shows('18 of 676 MB.')
  await page.focus('.modelDownload > button')
  await page.keyboard.press('Enter')
  await shows('Download the models for the chat (676 MB)')
  // The focus goes to the button that replaces Stop, so the same key begins the download again.
  equal(await focused(), 'Download the models for the chat (676 MB)')
  await page.keyboard.press('Enter')
  await shows('18 of 676 MB.')
  equal(await focused(), 'Stop')
})

test('the chat says that nobody has to wait, and tells of the models no more once they are up', async () => {
  await page.keyboard.press('/')
  await page.waitForSelector('.rail textarea:enabled')
  await shows('Most answers need no model, so you can ask now.')
  await shows('Starting the model on this machine…')
  await finish()
  // The first file is complete and the second is at its half: about 37 and 320 MB.
  await shows('357 of 676 MB.')
  await finish()
  await page.waitForSelector('.rail footer .state.pos')
  // `$$` does not wait, so it may count only after the footer has shown that the model is up.
  equal((await page.$$('.modelState, .modelDownload')).length, 0)
})

test('a notes model that is damaged is fetched again from Settings', async () => {
  await press('Settings')
  await press('About')
  await shows('The notes model is loaded.')
  fs.rmSync(path.resolve('models', modelFileName(notesFile)))
  await press('Re-download')
  await shows('The notes model is loading.')
  await finish()
  await shows('The notes model is loaded.')
  await page.keyboard.press('Escape')
})

test('the file of an old checking model can go', async () => {
  const old = path.resolve('models/hf_unsloth_Qwen3-4B-Instruct-2507-Q4_K_M.gguf')
  fs.writeFileSync(old, '')
  // Stretches the empty file to its size without writing the data. 4,123,456,789 bytes are shown
  // as 4.1 GB.
  fs.truncateSync(old, 4_123_456_789)
  await page.reload()
  await shows('The old checker (4.1 GB) is no longer used.')
  // Keep only closes the notice. The file stays, and Settings still offers to remove it.
  await press('Keep')
  await page.waitForSelector('.notice', { hidden: true })
  await press('Settings')
  await press('Understanding questions')
  await press('Remove it')
  await shows('This frees 4.1 GB.')
  await press('Remove')
  // The removal goes on after the click, so the file may still be there for a moment.
  await until(() => !fs.existsSync(old))
  equal(fs.existsSync(old), false)
})

test('the model that reads questions can be switched off', async () => {
  setReaderEnabled(true)
  // The state is set by hand, with no model loaded. Settings is still open at this section from
  // the test before.
  llmState.change({ rewriter: { enabled: true, status: 'ready' } })
  await shows('The model is loaded.')
  await page.locator('.settings .choice').click()
  // Unchecked and enabled again means that the switch has been carried out, so the stored setting
  // can be read.
  await page.waitForSelector('.settings .choice input:not(:checked):enabled')
  equal((await page.$$('::-p-text(The model is loaded.)')).length, 0)
  equal(isReaderEnabled(), false)
})
