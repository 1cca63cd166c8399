/*
 * Builds the page with Vite and leaves a digest of its sources in `dist`, by which a later run can
 * tell whether that page is still current.
 */
import { createHash } from 'node:crypto'
import fs from 'node:fs'
import path from 'node:path'

const root = path.dirname(import.meta.dirname)
const sources = ['src/window', 'src/bridge', 'vite.config.ts', 'package-lock.json']
const stamp = path.join(root, 'dist', '.sources')

/** Builds the window's page into `dist`. */
export async function buildPage() {
  // Taken before the build, so that a source changed meanwhile makes the page count as outdated.
  const digest = digestOf(sources)
  const { build } = await import('vite')
  await build({ configFile: path.join(root, 'vite.config.ts'), logLevel: 'warn' })
  fs.writeFileSync(stamp, digest)
}

/** Whether the page in `dist` was made from the sources as they are. */
export function isPageBuilt(): boolean {
  return fs.existsSync(stamp) && fs.readFileSync(stamp, 'utf8') === digestOf(sources)
}

function digestOf(places: string[]) {
  const hash = createHash('sha256')
  for (const place of places) {
    const full = path.join(root, place)
    // Sorted, so that the same files give the same digest in whatever order they are listed.
    const names = fs.statSync(full).isDirectory()
      ? fs.readdirSync(full, { recursive: true }).map(String).sort()
      : ['']
    for (const name of names) {
      const file = path.join(full, name)
      // The name goes in too, so renaming a file also changes the digest.
      if (fs.statSync(file).isFile()) hash.update(`${place}/${name}\0`).update(fs.readFileSync(file))
    }
  }
  return hash.digest('hex')
}
