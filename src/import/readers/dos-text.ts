import { decodeText } from './text-decoding.ts'

/**
 * The text of a format from the days of DOS, which some banks still write in its code page 850. No platform knows that
 * one any more, so its letters come out as signs: "N¢mina".
 */
export function decodeStatementText(bytes: Uint8Array): string {
  const text = decodeText(bytes)
  // Text of several bytes a letter is shorter than its bytes.
  if (text.length !== bytes.length || !/\P{ASCII}/u.test(text)) return text
  const dosText = text.replace(/\P{ASCII}/gu, (_, index: number) => page850[bytes[index] - 128])
  return letterFit(dosText) > letterFit(text) ? dosText : text
}

const page850 =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜø£Ø×ƒáíóúñÑªº¿®¬½¼¡«»░▒▓│┤ÁÂÀ©╣║╗╝¢¥┐└┴┬├─┼ãÃ╚╔╩╦╠═╬¤ðÐÊËÈıÍÎÏ┘┌█▄¦Ì▀ÓßÔÒõÕµþÞÚÛÙýÝ¯´\u00ad±‗¾¶§÷¸°¨·¹³²■\u00a0'

/** How many national characters stand beside plain letters as a letter would, less those that do not. */
function letterFit(text: string): number {
  let fit = 0
  for (const [, before, character, after] of text.matchAll(/([A-Za-z]?)(\P{ASCII})(?=([A-Za-z]?))/gu)) {
    if (!before && !after) continue
    const isLetter = /\p{L}/u.test(character)
    // "aÓ" and "àM" are no pieces of a word.
    const isTorn = isLower(before) ? isUpper(character) : isLower(character) && isUpper(after)
    fit += isLetter && !isTorn ? 1 : -1
  }
  return fit
}

function isLower(character: string): boolean {
  return character !== '' && character !== character.toUpperCase()
}

function isUpper(character: string): boolean {
  return character !== '' && character !== character.toLowerCase()
}
