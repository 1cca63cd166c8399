import { inflateRawSync } from 'node:zlib'

/**
 * The files of a ZIP archive that `wanted` names, unpacked. Sizes in an archive can lie, so that a small one could fill
 * the memory: it raises when the files come to more than `limit` bytes, or when the archive is damaged.
 */
export function unzip(
  archive: Uint8Array,
  wanted: (name: string) => boolean,
  limit: number,
): Map<string, Buffer> {
  const bytes = Buffer.from(archive.buffer, archive.byteOffset, archive.length)
  const end = bytes.lastIndexOf('PK\x05\x06')
  if (end < 0) throw new Error('The archive has no directory.')
  const files = new Map<string, Buffer>()
  let left = limit
  let at = bytes.readUInt32LE(end + 16)
  for (let count = bytes.readUInt16LE(end + 10); count > 0; count--) {
    if (bytes.readUInt32LE(at) !== 0x02014b50) throw new Error('The directory of the archive is damaged.')
    const nameEnd = at + 46 + bytes.readUInt16LE(at + 28)
    const extraEnd = nameEnd + bytes.readUInt16LE(at + 30)
    const name = bytes.toString('utf8', at + 46, nameEnd)
    if (wanted(name) && !files.has(name)) {
      const file = unpack(bytes, at, bytes.subarray(nameEnd, extraEnd), left)
      left -= file.length
      files.set(name, file)
    }
    at = extraEnd + bytes.readUInt16LE(at + 32)
  }
  return files
}

function unpack(bytes: Buffer, entry: number, extra: Buffer, limit: number): Buffer {
  const method = bytes.readUInt16LE(entry + 10)
  const { packedSize, offset } = placeOf(bytes, entry, extra)
  if (bytes.readUInt32LE(offset) !== 0x04034b50) throw new Error('A file of the archive is missing.')
  const start = offset + 30 + bytes.readUInt16LE(offset + 26) + bytes.readUInt16LE(offset + 28)
  const packed = bytes.subarray(start, start + packedSize)
  if (method === 8) return inflateRawSync(packed, { maxOutputLength: Math.max(limit, 1) })
  if (method !== 0) throw new Error('A file of the archive is packed in an unknown way.')
  if (packed.length > limit) throw new RangeError('The archive holds too much.')
  return packed
}

/** Some programs write every size in the long form, which stands apart. */
function placeOf(bytes: Buffer, entry: number, extra: Buffer) {
  const long = 0xffffffff
  let at = 0
  while (at + 4 <= extra.length && extra.readUInt16LE(at) !== 1) at += 4 + extra.readUInt16LE(at + 2)
  at += 4
  const [, packedSize, offset] = [entry + 24, entry + 20, entry + 42].map((place) => {
    const short = bytes.readUInt32LE(place)
    if (short !== long) return short
    at += 8
    return Number(extra.readBigUInt64LE(at - 8))
  })
  return { packedSize, offset }
}
