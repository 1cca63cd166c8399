import { modelRepositoryHosts } from '../bridge/build-settings.ts'

const crashLimit = 3
const crashSpan = 60_000

/**
 * What to do about a crashed page: show it again, or ask the person once it has crashed too often. Keep the
 * times for the next crash.
 */
export function rendererCrashGuard(crashTimes: number[], now: number) {
  const recent = crashTimes.filter((time) => now - time < crashSpan)
  const reload = recent.length < crashLimit
  return { reload, crashTimes: reload ? [...recent, now] : recent }
}

/**
 * Which addresses the window's own traffic may reach: the sync server, the model repository and, in development,
 * the server that builds the page. The page's own files are not asked about.
 */
export function guardRequests(syncServer: string, pageServer?: string) {
  const servers = [syncServer, pageServer ?? ''].flatMap((address) => URL.parse(address)?.host || [])
  const localNames = pageServer ? ['localhost', '127.0.0.1'] : []
  return {
    allows(address: string): boolean {
      const url = URL.parse(address)
      if (!url) return true
      if (harmlessSchemes.includes(url.protocol)) return true
      return (
        servers.includes(url.host) ||
        localNames.includes(url.hostname) ||
        modelRepositoryHosts.some((host) => url.hostname === host || url.hostname.endsWith(`.${host}`))
      )
    },
    hosts: [
      ...servers.map((host) => host.replace(/:\d+$/, '')),
      ...localNames,
      ...modelRepositoryHosts.flatMap((host) => [host, `*.${host}`]),
    ],
  }
}

/** Whether an address that wants to leave the window goes to the system: the browser, the mail program. */
export function opensInSystem(address: string): boolean {
  return address.startsWith('https://') || address.startsWith('mailto:')
}

/** None of these asks a server for anything. Files stay out: the page itself is none here. */
const harmlessSchemes = ['devtools:', 'chrome-extension:', 'data:', 'blob:', 'about:']
