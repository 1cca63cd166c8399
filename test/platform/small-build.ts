import { appendFileSync } from 'node:fs'
import path from 'node:path'
import { installationOf } from '../../src/platform/installation.ts'
import { startUpdater } from '../../src/platform/updater.ts'

// A build that does nothing but start, which it notes. Given a feed, it takes the update that lies there and restarts;
// told that the application runs already, it leaves it at that.
const [build, feed, publicKey] = process.argv.slice(2)
const installation = installationOf(build)
if (feed === 'runs already') {
  installation.tryAgain()
  process.exit()
}
const note = (what: string) =>
  appendFileSync(path.join(installation.folder, 'log'), `${installation.running} ${what}\n`)
note('started')
await installation.settle()
if (feed) {
  // As an open window does, this keeps it running.
  setInterval(() => {}, 1000)
  process.once('SIGTERM', () => {
    note('ends')
    setTimeout(() => process.exit(), 100)
  })
  const updater = await startUpdater(installation, { feed, publicKey })
  updater.on('progress', () => console.log('downloading'))
  updater.on('downloaded', () => updater.quitAndInstall())
  updater.setAutomatic(true)
  await updater.check()
}
