import fs from 'node:fs/promises'
import path from 'node:path'

/** The answer to a request of the page for one of its own files. */
export async function answerFromPageFolder(pageFolder: string, address: string) {
  const file = fileInFolder(pageFolder, address)
  const body = file && (await fs.readFile(file).catch(() => null))
  if (!file || !body) return { status: 404, headers: {}, body: Buffer.from('') }
  const headers = {
    'Content-Type': contentTypes[path.extname(file).toLowerCase()] ?? 'application/octet-stream',
    'Content-Security-Policy': pagePolicy,
    'X-Content-Type-Options': 'nosniff',
    'Cache-Control': 'no-store',
  }
  return { status: 200, headers, body }
}

/** The file that an address names, or null when it lies outside the folder or cannot be read as a path. */
export function fileInFolder(folder: string, address: string): string | null {
  let name: string
  try {
    name = decodeURIComponent(new URL(address).pathname)
  } catch {
    return null
  }
  // Only now: an encoded slash hides the steps upwards from the address itself.
  const file = path.join(folder, name.endsWith('/') ? `${name}index.html` : name)
  return file.startsWith(path.join(folder, path.sep)) && !file.includes('\0') ? file : null
}

/** The page talks to nobody but this process, not by a socket either, which no request guard sees. */
const pagePolicy = [
  "default-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data: blob:",
  "worker-src 'none'",
  "frame-src 'none'",
  "object-src 'none'",
  "form-action 'none'",
  "base-uri 'none'",
].join('; ')

const contentTypes: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.woff': 'font/woff',
}
