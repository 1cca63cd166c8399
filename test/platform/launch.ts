import { takePlace } from '../../src/platform/single-instance.ts'

// One launch of an application that does nothing else. Told to quit, it ends after a while, as the real one does.
const [folder, patience, ...args] = process.argv.slice(2)
const place = await takePlace(folder, args, Number(patience))
if (place) {
  process.once('SIGTERM', () => {
    place.close()
    console.log('quitting')
    setTimeout(() => process.exit(), 400)
  })
}
// Last: whoever reads this may send the signal at once.
console.log(place ? 'running' : 'handed over')
place?.onLaunch((later) => console.log(later.join(' ')))
