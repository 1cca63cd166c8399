import { currentRegion } from '../../budget/money/regions.ts'
import { decodeText } from './text-decoding.ts'

/**
 * The text of a format from the days of DOS, which some banks still write in one of its code pages. No platform knows
 * these any more, so their letters come out as signs: "N¢mina".
 */
export function decodeDosText(bytes: Uint8Array): string {
  const text = decodeText(bytes, currentRegion().code)
  // Text of several bytes a letter is shorter than its bytes.
  if (text.length !== bytes.length || !/\P{ASCII}/u.test(text)) return text
  let best = { text, fit: letterFit(text) }
  for (const page of [page850, page852]) {
    const dosText = text.replace(/\P{ASCII}/gu, (_, index: number) => page[bytes[index] - 128])
    const fit = letterFit(dosText)
    if (fit > best.fit) best = { text: dosText, fit }
  }
  return best.text
}

// Of Western and of Central Europe.
const page850 =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜø£Ø×ƒáíóúñÑªº¿®¬½¼¡«»░▒▓│┤ÁÂÀ©╣║╗╝¢¥┐└┴┬├─┼ãÃ╚╔╩╦╠═╬¤ðÐÊËÈıÍÎÏ┘┌█▄¦Ì▀ÓßÔÒõÕµþÞÚÛÙýÝ¯´\u00ad±‗¾¶§÷¸°¨·¹³²■\u00a0'
const page852 =
  'ÇüéâäůćçłëŐőîŹÄĆÉĹĺôöĽľŚśÖÜŤťŁ×čáíóúĄąŽžĘę¬źČş«»░▒▓│┤ÁÂĚŞ╣║╗╝Żż┐└┴┬├─┼Ăă╚╔╩╦╠═╬¤đĐĎËďŇÍÎě┘┌█▄ŢŮ▀ÓßÔŃńňŠšŔÚŕŰýÝţ´\u00ad˝˛ˇ˘§÷¸°¨˙űŘř■\u00a0'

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
