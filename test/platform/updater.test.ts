/*
 * Each test builds a small installation of its own, whose running build is 1.0.0, and a feed whose
 * archives and manifest lie in the `files` map. The usual path is `offer`, which puts a build on
 * the feed, then `update`, which returns what the updater reported, then `launch`, which returns
 * the log of starts so far. The order matters, since a downloaded build takes over only at a later
 * launch. The log grows over the launches of one installation, so its length counts the starts
 * that worked. Beside the log, the tests compare what is left under `builds`.
 */
import { deepEqual, equal, match, ok } from 'node:assert/strict'
import { spawn } from 'node:child_process'
import crypto from 'node:crypto'
import { once } from 'node:events'
import fs from 'node:fs'
import path from 'node:path'
import { test } from 'node:test'
import { setTimeout as sleep } from 'node:timers/promises'
import type { TarEntry } from 'modern-tar'
import { installationOf } from '../../src/platform/installation.ts'
import { manifestName } from '../../src/platform/update-manifest.ts'
import { startUpdater } from '../../src/platform/updater.ts'
import { until } from '../patience.ts'
import { readLog, smallInstallation, workingStart } from './small-installation.ts'

test('a newer build is fetched, starts at the next launch, and the one before it goes', async () => {
  const { folder, offer, update, launch } = await smallInstallation()
  await offer('1.10.0')
  deepEqual(await update(), ['found 1.10.0', 'downloaded 1.10.0'])
  // Launched beside the running one, it has had no chance to show that it works.
  deepEqual(launch('runs already'), [])
  deepEqual(launch(), ['1.10.0 started'])
  // The first launch of 1.10.0 has shown that it works, so the folder of 1.0.0 is gone; `current`
  // is a file, not a build.
  deepEqual(fs.readdirSync(path.join(folder, 'builds')).sort(), ['1.10.0', 'current'])
  deepEqual(launch(), ['1.10.0 started', '1.10.0 started'])
})

test('a restart ends the running build first, then starts the new one', async () => {
  const { folder, offer, source } = await smallInstallation()
  await offer('1.1.0')
  spawn(path.join(folder, 'orvel-local'), [source.feed, source.publicKey], { stdio: 'ignore' })
  const expected = ['1.0.0 started', '1.0.0 ends', '1.1.0 started']
  // Waits for the number of lines and not for their content, so that a wrong order fails below
  // with both lists shown.
  await until(() => readLog(folder).length === expected.length)
  deepEqual(readLog(folder), expected)
})

test('whatever is unsigned, damaged or not meant for this copy is refused, and the running build stays', async () => {
  const stranger = crypto.generateKeyPairSync('ed25519').privateKey
  const link = (linkname: string): TarEntry => ({
    header: { name: 'orvel-local/link', type: 'symlink', linkname, size: 0 },
  })
  const body = 'out'
  const outside = (name: string): TarEntry => ({ header: { name, size: body.length }, body })

  type Copy = Awaited<ReturnType<typeof smallInstallation>>
  // Latin-1 turns each byte into one character and back, so nothing but the first match of `from`
  // changes, even where the rest is not text.
  const change = ({ files }: Copy, name: string, from: string, to: string) =>
    files.set(name, {
      body: Buffer.from(files.get(name)!.body.toString('latin1').replace(from, to), 'latin1'),
    })
  // Each case has a name, a change to the feed, and the pattern that the last reported sentence
  // must match.
  const cases: [string, (copy: Copy) => unknown, RegExp][] = [
    ['no feed', () => {}, /answered 404/],
    ['signed by another', (copy) => copy.offer('1.1.0', { signedBy: stranger }), /not signed/],
    ['a manifest changed', (copy) => change(copy, manifestName(), '1.1.0', '1.2.0'), /not signed/],
    ['another machine', (copy) => copy.offer('1.1.0', { manifest: { arch: 'pdp11' } }), /another kind/],
    ['a path for a version', (copy) => copy.offer('../../1.1.0'), /cannot take/],
    ['larger than any', (copy) => copy.offer('1.1.0', { manifest: { size: 1e12 } }), /cannot take/],
    ['more than announced', (copy) => copy.offer('1.1.0', { manifest: { size: 20 } }), /more than/],
    ['an archive changed', (copy) => copy.files.get('1.1.0.tar.gz')!.body.writeUInt8(1, 50), /damaged/],
    ['an archive cut off', (copy) => copy.files.set('1.1.0.tar.gz', { body: Buffer.from('PK') }), /damaged/],
    ['a file outside', (copy) => copy.offer('1.1.0', { entries: [outside('../../escaped')] }), /unpacked/],
    ['a link outside', (copy) => copy.offer('1.1.0', { entries: [link('../../../..')] }), /unpacked/],
    [
      'a file through a link',
      (copy) => copy.offer('1.1.0', { entries: [link(copy.folder), outside('orvel-local/link/escaped')] }),
      /unpacked/,
    ],
  ]
  for (const [name, prepare, sentence] of cases) {
    const copy = await smallInstallation()
    // A sound offer of 1.1.0 goes first, so what is refused is the one thing that `prepare` then
    // changes or offers in its place.
    if (name !== 'no feed') await copy.offer('1.1.0')
    await prepare(copy)
    const heard = await copy.update()
    // Only the last sentence counts, because a refusal may come after the build was already
    // reported as found.
    match(heard.at(-1)!, sentence, name)
    ok(!heard.includes('downloaded 1.1.0'), name)
    // The whole tree is compared, so a half download, an unpacked rest or a changed set of builds
    // fails the case as well.
    const files = fs.readdirSync(copy.folder, { recursive: true }).sort()
    deepEqual(files, ['builds', 'builds/1.0.0', 'builds/1.0.0/start', 'builds/current', 'orvel-local'], name)
  }
})

test('an old manifest that is served again brings back no old build', async () => {
  const { offer, update, launch } = await smallInstallation()
  // Against the running 1.0.0 these are an older build, the same one, and a prerelease, which
  // ranks below its release.
  for (const old of ['0.9.0', '1.0.0', '1.0.0-beta.2']) {
    await offer(old)
    deepEqual(await update(), [])
  }
  await offer('1.2.0')
  await update()
  // 1.1.0 is newer than the running 1.0.0 but older than the 1.2.0 on the disk, so the one on the
  // disk stays the update.
  await offer('1.1.0')
  deepEqual(await update(), ['downloaded 1.2.0'])
  deepEqual(launch(), ['1.2.0 started'])
})

test('a build that does not start is tried once, and the one before it starts, until a newer one comes', async () => {
  const { folder, offer, update, launch } = await smallInstallation()
  const running = installationOf(path.join(folder, 'builds/1.0.0'))
  await offer('1.1.0', { start: '#!/bin/sh\nexit 1\n' })
  await update()
  // A download alone is no try: the build counts as failed only after a launch.
  equal(running.failed(), null)
  // One launch does both: 1.1.0 exits with 1 and logs nothing, then 1.0.0 starts in its place.
  deepEqual(launch(), ['1.0.0 started'])
  deepEqual(launch(), ['1.0.0 started', '1.0.0 started'])
  // The entries are evaluated from left to right, so the update runs before `failed()` is asked.
  // The feed still offers 1.1.0, yet nothing is reported.
  deepEqual([await update(), running.failed()], [[], '1.1.0'])
  await offer('1.1.1')
  await update()
  equal(launch().at(-1), '1.1.1 started')
  equal(installationOf(path.join(folder, 'builds/1.1.1')).failed(), null)
})

// A power cut ends the launcher too; a person can close the window before it shows anything.
const cutsShort = ['kill -9 $PPID', 'exit 0']

test('a build whose first start was cut short is tried once more, from the disk', async () => {
  for (const cut of cutsShort) {
    const { files, offer, update, launch } = await smallInstallation()
    const once = `#!/bin/sh\nmkdir "\${0%/*}/begun" && { ${cut}; exit; }\n`
    await offer('1.1.0', { start: workingStart.replace('#!/bin/sh\n', once) })
    await update()
    // Neither cut lets the launcher go on to 1.0.0 in the same launch; that happens at the next
    // one.
    deepEqual(launch(), [])
    deepEqual(launch(), ['1.0.0 started'])
    // With the archive gone from the feed, the second try can come only from the build that is
    // already on the disk.
    files.delete('1.1.0.tar.gz')
    deepEqual(await update(), ['downloaded 1.1.0'])
    equal(launch().at(-1), '1.1.0 started')
  }
})

test('a build that was opened twice at once, and came second, has lost no try', async () => {
  const { folder, offer, update, launch } = await smallInstallation()
  await offer('1.1.0', { start: '#!/bin/sh\nexit 0\n' })
  await update()
  // Two silent tries are all that a build gets, as the next test shows. A third round passes here
  // only because `tryAgain` gives the try back each time.
  for (const _ of [1, 2, 3]) {
    launch()
    // The one before it was faster, and finds a try of which nothing was heard.
    deepEqual(await update(), ['downloaded 1.1.0'])
    installationOf(path.join(folder, 'builds/1.1.0')).tryAgain()
  }
})

test('a build that never shows a window is left alone, until a newer one comes', async () => {
  for (const cut of cutsShort) {
    const { folder, offer, update, launch } = await smallInstallation()
    await offer('1.1.0', { start: `#!/bin/sh\n${cut}\n` })
    deepEqual(await update(), ['found 1.1.0', 'downloaded 1.1.0'])
    // The first launch is the silent try of 1.1.0 and adds no line; the second falls back to 1.0.0
    // and adds one.
    deepEqual([launch().length, launch().length], [0, 1])
    deepEqual(await update(), ['downloaded 1.1.0'])
    // The second try goes the same way: the count stays at 1, then 1.0.0 makes it 2.
    deepEqual([launch().length, launch().length], [1, 2])
    // Both tries are used up, so the updates report nothing and each launch adds a start of 1.0.0,
    // to 3 and then 4.
    deepEqual([await update(), launch().length, await update(), launch().length], [[], 3, [], 4])
    equal(installationOf(path.join(folder, 'builds/1.0.0')).failed(), '1.1.0')
    equal(fs.existsSync(path.join(folder, 'builds/1.1.0')), false)
    await offer('1.1.1')
    await update()
    equal(launch().at(-1), '1.1.1 started')
  }
})

test('on a disk without room nothing is fetched', async (t) => {
  const { files, offer, update } = await smallInstallation()
  await offer('1.1.0')
  // Were the archive asked for all the same, the last sentence would tell of a missing file and
  // not of the disk.
  files.delete('1.1.0.tar.gz')
  // 1000 free blocks of 4096 bytes are about 4 MB.
  t.mock.method(fs, 'statfsSync', () => ({ bavail: 1000, bsize: 4096 }))
  match((await update()).at(-1)!, /^There is not enough room on the disk/)
})

test('a copy that ends while it fetches a build still starts, and fetches the rest', async () => {
  const { folder, files, source, offer, update, launch } = await smallInstallation()
  await offer('1.1.0')
  const archive = files.get('1.1.0.tar.gz')!
  // The feed sends 100 bytes and no more, which holds the download open. The spread makes a new
  // entry, so `archive` itself stays whole for later.
  files.set('1.1.0.tar.gz', { ...archive, sent: 100 })
  const copy = spawn(path.join(folder, 'orvel-local'), [source.feed, source.publicKey])
  const workshop = path.join(folder, 'builds/.download')
  await once(copy.stdout, 'readable')
  // The kill must wait until the 100 bytes are on the disk; before that there would be nothing to
  // go on from.
  await until(() =>
    fs.readdirSync(workshop).some((name) => fs.statSync(path.join(workshop, name)).size === 100),
  )
  // SIGKILL cannot be caught, so the copy has no chance to tidy up its download.
  copy.kill('SIGKILL')
  await once(copy, 'exit')
  deepEqual(launch(), ['1.0.0 started', '1.0.0 started'])
  files.set('1.1.0.tar.gz', archive)
  await update()
  // The second fetch began at byte 100, so the part from before the kill was kept.
  equal(archive.from, 100)
  equal(launch().at(-1), '1.1.0 started')
})

test('switched off, a download ends without a word, and a build on the disk waits to be asked for', async () => {
  const { folder, files, source, offer, update, launch } = await smallInstallation()
  await offer('1.1.0')
  deepEqual(await update({ automatic: false }), ['found 1.1.0', 'downloaded 1.1.0'])
  // The build is on the disk, but with automatic updates off the launcher stays with 1.0.0.
  deepEqual(launch(), ['1.0.0 started'])
  // Switched on again, the same build is taken from the disk, without a new "found", and is now
  // the next to start.
  deepEqual(await update(), ['downloaded 1.1.0'])

  await offer('1.2.0')
  // The download can never finish by itself, so `cancel` is sure to meet it under way.
  files.get('1.2.0.tar.gz')!.sent = 100
  const updater = await startUpdater(installationOf(path.join(folder, 'builds/1.0.0')), source)
  const errors: Error[] = []
  // An emitter throws an "error" that has no listener; collecting them shows that a cancelled
  // download reports none.
  updater.on('error', (error) => errors.push(error))
  updater.setAutomatic(true)
  const download = await updater.check()
  download!.cancel()
  await download!.ended
  deepEqual(errors, [])
  ok(!fs.existsSync(path.join(folder, 'builds/.download')))
  // Giving up 1.2.0 does not undo 1.1.0, which was made ready before.
  equal(launch().at(-1), '1.1.0 started')
})

test('a check right after a cancelled download fetches the build anew', async (t) => {
  const { folder, files, source, offer, launch } = await smallInstallation()
  await offer('1.1.0')
  const archive = files.get('1.1.0.tar.gz')!
  files.set('1.1.0.tar.gz', { ...archive, sent: 100 })
  const updater = await startUpdater(installationOf(path.join(folder, 'builds/1.0.0')), source)
  updater.setAutomatic(true)
  const cancelled = await updater.check()
  files.set('1.1.0.tar.gz', archive)

  // The disk takes its time to clear away what was there.
  const { rm } = fs.promises
  // Slower removal lets the next check begin while the cancelled download is still being cleared
  // away. `rm` was taken before the mock, or it would call itself.
  t.mock.method(fs.promises, 'rm', (...args: Parameters<typeof rm>) => sleep(100).then(() => rm(...args)))
  cancelled!.cancel()
  // The end of the cancelled download is deliberately not awaited first, since the overlap is what
  // is tested.
  await (await updater.check())!.ended
  deepEqual(launch(), ['1.1.0 started'])
})

test('a newer archive that a person unpacked over the running copy is its update', async () => {
  const { folder, offer, update, launch } = await smallInstallation()
  await offer('1.1.0')
  const builds = path.join(folder, 'builds')
  fs.cpSync(path.join(builds, '1.0.0'), path.join(builds, '1.1.0'), { recursive: true })
  // `current` names the build to start, so this stands for what unpacking leaves. No "found"
  // follows, as nothing has to be fetched.
  fs.writeFileSync(path.join(builds, 'current'), '1.1.0\n')
  deepEqual(await update(), ['downloaded 1.1.0'])
  deepEqual(launch(), ['1.1.0 started'])
})

test('a copy that was moved while it runs gets no half a copy in its old place', async () => {
  const { folder, offer, update } = await smallInstallation()
  await offer('1.1.0')
  fs.renameSync(folder, `${folder} moved`)
  // The running copy still knows its old path; writing there would create that folder anew.
  match((await update()).at(-1)!, /no longer lies in/)
  ok(!fs.existsSync(folder))
})
