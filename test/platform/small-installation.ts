import { spawnSync } from 'node:child_process'
import crypto from 'node:crypto'
import fs from 'node:fs'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import path from 'node:path'
import { gzipSync } from 'node:zlib'
import { packTar, type TarEntry } from 'modern-tar'
import { installationOf } from '../../src/platform/installation.ts'
import { manifestName, signManifest, type UpdateManifest } from '../../src/platform/update-manifest.ts'
import { startUpdater } from '../../src/platform/updater.ts'
import { temporaryFolder } from '../temporary-folder.ts'

const launcher = path.join(import.meta.dirname, '../../scripts/installed/orvel-local')
const smallBuild = path.join(import.meta.dirname, 'small-build.ts')
export const workingStart: string = `#!/bin/sh\nexec '${process.execPath}' '${smallBuild}' "\${0%/*}" "$@"\n`
const maker = crypto.generateKeyPairSync('ed25519')

type Offer = {
  /** The program that starts the build; the usual one works. */
  start?: string
  /** What the archive holds besides. */
  entries?: TarEntry[]
  signedBy?: crypto.KeyObject
  manifest?: Partial<UpdateManifest>
}

/** An installed copy of version 1.0.0 behind the real launcher, with a feed on this machine. */
export async function smallInstallation() {
  const folder = path.join(temporaryFolder(), 'a folder')
  const build = path.join(folder, 'builds/1.0.0')
  fs.mkdirSync(build, { recursive: true })
  fs.copyFileSync(launcher, path.join(folder, 'orvel-local'))
  fs.writeFileSync(path.join(folder, 'builds/current'), '1.0.0\n')
  fs.writeFileSync(path.join(build, 'start'), workingStart, { mode: 0o755 })

  /**
   * What the feed holds, by name, and from which byte on it was asked for last. A file of which only a part is sent never
   * ends.
   */
  const files = new Map<string, { body: Buffer; sent?: number; from?: number }>()
  const server = http.createServer((request, response) => {
    const file = files.get(path.basename(request.url!))
    // Or the connection would keep the test waiting at its end.
    response.setHeader('Connection', 'close')
    if (!file) return response.writeHead(404).end()
    file.from = Number(/\d+/.exec(request.headers.range ?? '0')![0])
    if (file.from > 0) response.writeHead(206)
    if (file.sent) response.write(file.body.subarray(0, file.sent))
    else response.end(file.body.subarray(file.from))
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  server.unref()
  const source = {
    feed: `http://127.0.0.1:${(server.address() as AddressInfo).port}/updates`,
    publicKey: maker.publicKey.export({ format: 'der', type: 'spki' }).toString('base64'),
  }

  return {
    folder,
    files,
    source,
    /** Puts a build into the feed. */
    async offer(version: string, { start = workingStart, entries = [], signedBy, manifest }: Offer = {}) {
      const name = `orvel-local/builds/${version}/start`
      const program = { header: { name, size: start.length, mode: 0o755 }, body: start }
      const body = gzipSync(await packTar([program, ...entries]))
      const about = {
        version,
        platform: process.platform,
        arch: process.arch,
        archive: `${version}.tar.gz`,
        size: body.length,
        sha256: crypto.createHash('sha256').update(body).digest('hex'),
        ...manifest,
      }
      files.set(about.archive, { body })
      files.set(manifestName(), { body: signManifest(about, signedBy ?? maker.privateKey) })
    },
    /** Looks for an update as version 1.0.0 does, and waits for its download. Gives what was heard of it. */
    async update({ automatic = true } = {}) {
      const heard: string[] = []
      const updater = await startUpdater(installationOf(build), source)
      updater.on('found', (version) => heard.push(`found ${version}`))
      updater.on('downloaded', (version) => heard.push(`downloaded ${version}`))
      updater.on('error', (error) => heard.push(error.message))
      updater.setAutomatic(true)
      const download = await updater.check().catch(() => null)
      updater.setAutomatic(automatic)
      await download?.ended
      return heard
    },
    /** Starts the copy as a person does, and gives every start so far. */
    launch(...args: string[]): string[] {
      spawnSync(path.join(folder, 'orvel-local'), args)
      return readLog(folder)
    },
  }
}

/** What the builds of a copy noted. */
export function readLog(folder: string): string[] {
  const file = path.join(folder, 'log')
  return fs.existsSync(file) ? fs.readFileSync(file, 'utf8').split('\n').slice(0, -1) : []
}
