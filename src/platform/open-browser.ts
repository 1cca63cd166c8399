import crypto from 'node:crypto'
import os from 'node:os'
import path from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import type { CDPSession, Page } from 'puppeteer-core'
import { toldError } from '../bridge/told-error.ts'
import { endProfileHolder, prepareProfile, profileHolder } from './browser-profile.ts'
import { type ChromiumProcess, startChromium } from './chromium-process.ts'
import type { WindowOptions } from './desktop.ts'
import { findChromium, isSnap } from './find-chromium.ts'

export type OpenPage = { chromium: ChromiumProcess; page: Page; session: CDPSession }

const patienceMs = 60_000

/**
 * Starts the machine's browser with one blank window, whose page `prepare` makes ready. Gives null when the
 * person closed the window before that. Up to its first wait this runs at once.
 */
export async function openBrowser(
  options: WindowOptions,
  headless: boolean,
  prepare: (page: Page) => Promise<CDPSession>,
): Promise<OpenPage | null> {
  const program = findChromium()
  if (!program) {
    throw toldError({
      en: 'Orvel Local needs Chromium, Google Chrome or Microsoft Edge for its window, and found none on this machine. Install one of them.',
      ja: 'Orvel Localの画面には、Chromium、Google Chrome、Microsoft Edgeのどれかが必要ですが、この端末にはありません。いずれかをインストールしてください。',
    })
  }
  const profileFolder = isSnap(program) ? snapProfileFolder(options.profileFolder) : options.profileFolder
  if (profileHolder(profileFolder)) await endProfileHolder(profileFolder)
  prepareProfile(profileFolder)

  const chromium = startChromium(program, browserArguments(options, profileFolder, headless))
  const ended = chromium.ended.then(async ({ code }) => {
    // What it said last may still be on its way.
    await sleep(100)
    if (code === 0 && chromium.hasAnswered()) return null
    const said = chromium.lastWords()
    throw toldError({
      en: `The browser ${program} ended as it started. Try whether it opens by itself, or install another one. ${said}`.trim(),
      ja: `ブラウザー（${program}）が、起動してすぐに終了しました。単独で開けるか確かめるか、別のブラウザーをインストールしてください。${said}`,
    })
  })
  const late = sleep(patienceMs, undefined, { ref: false }).then(() => {
    const seconds = patienceMs / 1000
    throw toldError({
      en: `The browser ${program} did not open a window within ${seconds} seconds. Close other programs and open Orvel Local again.`,
      ja: `ブラウザー（${program}）が${seconds}秒以内に画面を開きませんでした。ほかのプログラムを閉じてから、Orvel Localを開き直してください。`,
    })
  })
  const open = async () => {
    try {
      const page = await firstPage(chromium)
      return { chromium, page, session: await prepare(page) }
    } catch (error) {
      // A browser takes its page along a moment before it has ended, and only its end tells why.
      await sleep(5000, undefined, { ref: false })
      throw error
    }
  }
  try {
    return await Promise.race([open(), ended, late])
  } catch (error) {
    chromium.kill()
    throw error
  }
}

async function firstPage({ transport }: ChromiumProcess): Promise<Page> {
  // Loaded while the browser comes up, not before it.
  const { connect } = await import('puppeteer-core')
  const browser = await connect({ transport, defaultViewport: null, issuesEnabled: false })
  const target = await browser.waitForTarget((target) => target.type() === 'page')
  return (await target.page())!
}

function browserArguments(options: WindowOptions, profileFolder: string, headless: boolean): string[] {
  const { width, height, hosts } = options
  return [
    // A page that needs no server, so that nobody is asked for one before this process answers.
    '--app=data:text/html,<title>Orvel Local</title>',
    '--class=orvel-local',
    `--window-size=${width},${height}`,
    `--user-data-dir=${profileFolder}`,
    // No name is looked up for anyone, the browser's own services included, but for these.
    `--host-resolver-rules=${['MAP * ~NOTFOUND', ...hosts.map((host) => `EXCLUDE ${host}`)].join(', ')}`,
    // Keeps the browser from warning the person about the rule above.
    '--test-type',
    '--no-first-run',
    '--no-default-browser-check',
    '--hide-crash-restore-bubble',
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-sync',
    '--disable-extensions',
    '--disable-features=Translate',
    // The one way to the network that the rule above does not close.
    '--webrtc-ip-handling-policy=disable_non_proxied_udp',
    '--password-store=basic',
    ...(headless ? ['--headless=new'] : []),
    // The browser's sandbox cannot be had as root.
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
  ]
}

/** The one place in a person's home that a browser from a snap may write to and that stays. */
function snapProfileFolder(profileFolder: string): string {
  const mark = crypto.createHash('sha256').update(path.resolve(profileFolder)).digest('hex').slice(0, 12)
  return path.join(os.homedir(), 'snap/chromium/common', `orvel-local-${mark}`)
}
