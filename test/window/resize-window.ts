import type { Page, Viewport } from 'puppeteer-core'

/** Gives the window another size, its own for null, and waits until the page has heard of it: that closes every menu. */
export async function resizeWindow(page: Page, size: Viewport | null): Promise<void> {
  const resize = await page.evaluateHandle(
    "({ heard: new Promise((done) => addEventListener('resize', () => done(), { once: true })) })",
  )
  await page.setViewport(size)
  await resize.evaluate((event) => (event as { heard: Promise<void> }).heard)
}
