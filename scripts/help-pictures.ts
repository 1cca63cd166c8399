// Takes the pictures that Help shows, and the one of the README, from the application as it is.
import fs from 'node:fs'
import path from 'node:path'
import { pictureScenes } from '../test/window/help/picture-scenes.ts'

const root = path.dirname(import.meta.dirname)
const folder = path.join(root, 'src/window/public/help')

async function takePictures() {
  const texts: Record<string, string> = {}
  for await (const { name, text, page, clip } of pictureScenes()) {
    texts[name] = text
    const [file, type] =
      name === 'window'
        ? [path.join(root, 'docs/window.png'), 'png' as const]
        : [path.join(folder, `${name}.webp`), 'webp' as const]
    // Beyond the viewport, the window would be another size for a moment, and fold its chat.
    const image = await page.screenshot({ type, clip, captureBeyondViewport: false })
    fs.writeFileSync(file, image)
    console.log(`${name}: ${Math.round(image.length / 1000)} KB`)
  }
  // By these texts a test sees when the window has changed.
  fs.writeFileSync(path.join(folder, 'pictures.json'), `${JSON.stringify(texts, null, 2)}\n`)
}

// The application that runs in this process would go on after an error.
await takePictures().then(
  () => process.exit(),
  (error) => {
    console.error(error)
    process.exit(1)
  },
)
