import { latin1Text, sniffUtf16 } from './text-decoding.ts'

/** What a file that no reader knows seems to be; null for text. */
export function sniffFileKind(bytes: Uint8Array): 'excel' | 'pdf' | 'binary' | null {
  const start = bytes.subarray(0, 4096)
  const packed = packedKind(bytes)
  if (packed === 'zip') return /xl\/|\[Content_Types\]/.test(latin1Text(start)) ? 'excel' : 'binary'
  if (packed) return packed
  return (start.includes(0) && !isUtf16(bytes)) || isMostlyControls(bytes) ? 'binary' : null
}

/** Whether a reader of texts may find one in the file. To look for it in any other costs seconds. */
export function mayBeText(bytes: Uint8Array): boolean {
  return packedKind(bytes) === null && !isMostlyControls(bytes)
}

// The files that are no text, by their first four bytes.
function packedKind(bytes: Uint8Array): 'excel' | 'zip' | 'pdf' | null {
  const start = latin1Text(bytes, 4)
  if (start === '\xd0\xcf\x11\xe0') return 'excel'
  if (start === 'PK\x03\x04') return 'zip'
  return start === '%PDF' ? 'pdf' : null
}

function isMostlyControls(bytes: Uint8Array): boolean {
  const start = bytes.subarray(0, 4096)
  const controls = start.filter((byte) => byte < 9 || (byte >= 14 && byte <= 31)).length
  return controls > 0.05 * start.length && !isUtf16(bytes)
}

function isUtf16(bytes: Uint8Array): boolean {
  const mark = latin1Text(bytes, 2)
  return mark === '\xff\xfe' || mark === '\xfe\xff' || sniffUtf16(bytes) !== null
}
