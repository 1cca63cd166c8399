// Amounts stay text from the file to the ledger, as floating numbers would lose cents: "1234.50", and "-" for money out.

/** The amount that a text writes in whatever way its country does; null when it is none. */
export function writtenAmount(text: string): string | null {
  // No amount is as long as the texts that a broken file holds.
  if (text === '' || text.length > 60) return null
  return normalizeAmount(text) ?? normalizeAmount(plainNumber(text))
}

/** The amount of a text that holds nothing but a number, its decimal mark a point or a comma; null when it is none. */
export function normalizeAmount(text: string): string | null {
  let number = text.replace(/\s/g, '')
  if (/^[+-]?\d+,\d+$/.test(number)) number = number.replace(',', '.')
  else if (/^[+-]?\d{1,3}(\.\d{3})+,\d+$/.test(number)) number = number.replaceAll('.', '').replace(',', '.')
  else if (/^[+-]?\d{1,3}(,\d{3})+(\.\d+)?$/.test(number)) number = number.replaceAll(',', '')

  const parts = /^(?:\+|(-))?(\d*)(?:\.(\d*))?$/.exec(number)
  if (!parts) return null
  const [, minus, whole, decimals = ''] = parts
  if (whole === '' && decimals === '') return null
  // Three decimals would be read as a group of thousands later on.
  const fraction = decimals.length === 3 ? `${decimals}0` : decimals.padEnd(2, '0')
  return signed(whole, fraction, minus === '-')
}

/** The number in "R$ 12,50", "1'234.50" (Switzerland) and "1,23,456.50" (India). */
function plainNumber(text: string): string {
  const number = text.replace(/['’\s]|[A-Z]{0,3}\p{Sc}/gu, '')
  return /^[+-]?\d\d?(?:,\d\d)+,\d{3}(?:\.\d*)?$/.test(number) ? number.replaceAll(',', '') : number
}

/** The amount of a format that writes its sign apart, exactly as many decimals as count; null when it is none. */
export function decimalFromParts(digits: string, negative: boolean): string | null {
  const parts = /^(\d*)(?:[.,](\d*))?$/.exec(digits)
  if (!parts) return null
  const [, whole, decimals = ''] = parts
  if (whole === '' && decimals === '') return null
  return signed(whole, decimals.replace(/0+$/, '').padEnd(2, '0'), negative)
}

function signed(whole: string, fraction: string, negative: boolean): string {
  const amount = `${whole.replace(/^0+(?=\d)/, '') || '0'}.${fraction}`
  return negative && !isZero(amount) ? `-${amount}` : amount
}

/** Whether an amount moves no money. Such a one has no sign. */
export function isZero(amount: string): boolean {
  return !/[1-9]/.test(amount)
}

/** Whether an amount is money out. */
export function isMoneyOut(amount: string): boolean {
  return amount.startsWith('-')
}

/** The same amount in the other direction. */
export function turnedRound(amount: string): string {
  if (isZero(amount)) return amount
  return isMoneyOut(amount) ? amount.slice(1) : `-${amount}`
}
