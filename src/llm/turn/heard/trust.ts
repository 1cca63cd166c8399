import fs from 'node:fs'
import path from 'node:path'
import { readerFolder } from '../../host/reader-files.ts'
import { type Found, type Message, signsOf } from './signs.ts'

/** How many sums a net takes of what is put in, of these sums, and so on; as in `training/trust.py`. */
const widths = [192, 96, 1]

/** A part of a net: first what each sum starts from, then a row for each input with how much every sum takes of it. */
type Layer = Float32Array

type Learned = { places: ReadonlyMap<string, number>; nets: Layer[][] }

let learned: Learned | undefined

/** How much the signs speak for an answer, one of `count` different ones: above zero where it is likelier than not. */
export function speaksFor(message: Message, found: Found, count: number): number {
  const { scores } = message.meant.reading
  learned ??= readLearned(scores.length)
  const { places, nets } = learned
  const inputs = new Map(scores.map((score, place) => [places.size + place, score]))
  for (const [name, holds] of signsOf(message, found, count)) {
    const place = places.get(name)
    if (place !== undefined) inputs.set(place, holds)
  }
  const sums = nets.map((net) => sumIn(net, inputs))
  return sums.reduce((one, other) => one + other) / sums.length
}

function sumIn(net: readonly Layer[], inputs: ReadonlyMap<number, number>): number {
  let [sums, passed] = [new Float32Array(), inputs]
  for (const [depth, layer] of net.entries()) {
    const width = widths[depth]
    sums = layer.slice(0, width)
    for (const [place, holds] of passed) {
      const row = (place + 1) * width
      for (let at = 0; at < width; at++) sums[at] += layer[row + at] * holds
    }
    // What speaks for nothing is not passed on.
    passed = new Map([...sums.entries()].filter(([, sum]) => sum > 0))
  }
  return sums[0]
}

/** What `training/trust.py` has written: the names of the signs, and the numbers of each net, one layer after the other. */
function readLearned(scores: number): Learned {
  const signs = fs.readFileSync(path.join(readerFolder, 'signs.txt'), 'utf8').trimEnd().split('\n')
  const bytes = fs.readFileSync(path.join(readerFolder, 'trust.bin'))
  const numbers = new Float32Array(bytes.buffer, bytes.byteOffset, bytes.length / 4)
  const sizes = widths.map((width, depth) => width * (1 + (widths[depth - 1] ?? signs.length + scores)))
  const nets: Layer[][] = []
  for (let at = 0; at < numbers.length; ) {
    nets.push(
      sizes.map((size) => {
        at += size
        return numbers.subarray(at - size, at)
      }),
    )
  }
  return { places: new Map(signs.map((name, place) => [name, place])), nets }
}
