/** Writes wide Latin letters and digits, as Japanese banks print them, in their ordinary form. */
export function narrowLetters(text: string): string {
  return text.replace(wide, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
}

const wide = /[０-９Ａ-Ｚａ-ｚ．＆]/g

/** Writes katakana as Japanese banks may print it: often narrow, without small ones, and with a hyphen for a long vowel. */
export function plainKana(text: string): string {
  return text
    .normalize('NFKC')
    .replace(/(?<=[ァ-ヶ])[-−]/g, 'ー')
    .replace(/[ァィゥェォッャュョ]/g, (small) => String.fromCharCode(small.charCodeAt(0) + 1))
}
