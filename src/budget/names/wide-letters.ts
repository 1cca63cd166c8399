/** Writes wide Latin letters and digits, as Japanese banks print them, in their ordinary form. */
export function narrowLetters(text: string): string {
  return text.replace(wide, (sign) => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
}

const wide = /[０-９Ａ-Ｚａ-ｚ．＆]/g
