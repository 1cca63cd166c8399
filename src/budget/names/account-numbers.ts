/** Whether the text is nothing but an account number: one shaped like an IBAN, or a long run of digits. */
export function isAccountNumber(text: string): boolean {
  const trimmed = text.trim()
  return isIbanShaped(trimmed) || isDigitRun(trimmed)
}

function isIbanShaped(text: string): boolean {
  if (!/^[a-z]{2}\d{2}[a-z\d\s.-]*[a-z\d]$/i.test(text)) return false
  const compact = text.replace(/[\s.-]+/g, '')
  return compact.length >= 12 && compact.length <= 34 && /\d{4}/.test(compact.slice(4))
}

function isDigitRun(text: string): boolean {
  return /^\d[\d\s./-]{5,}\d$/.test(text) && text.replace(/\D+/g, '').length >= 8
}

/** Whether a compact upper-case text is an IBAN whose check digits are right. */
export function isValidIban(text: string): boolean {
  if (!/^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/.test(text)) return false
  let remainder = 0
  for (const character of text.slice(4) + text.slice(0, 4)) {
    // Base 36 gives each letter its number in the check: A is 10, Z is 35.
    const value = Number.parseInt(character, 36)
    remainder = (remainder * (value > 9 ? 100 : 10) + value) % 97
  }
  return remainder === 1
}

/**
 * Whether two numbers can be those of one account. Banks leave out what stands for themselves, or fill up with zeros, where
 * another kind of file has the whole number.
 */
export function canBeOneAccount(one: string, other: string): boolean {
  const numbers = [one, other].map(compactNumber)
  if (numbers.every(isValidIban)) return numbers[0] === numbers[1]
  const [short, long] = numbers.map(inOrder).sort((a, b) => a.length - b.length)
  let at = -1
  return Array.from(short).every((digit) => {
    at = long.indexOf(digit, at + 1)
    return at >= 0
  })
}

/** Whether two such numbers also end alike, zeros aside: then one of them lacks no more than the bank, or what fills it up. */
export function endAlike(one: string, other: string): boolean {
  const [end, otherEnd] = [one, other].map((number) =>
    inOrder(compactNumber(number))
      .replace(/(?:0000)+$/, '')
      .slice(-tellingDigits),
  )
  return end.length === tellingDigits && end === otherEnd && canBeOneAccount(one, other)
}

// Fewer can be alike by chance.
const tellingDigits = 8

/** A number without what parts its groups. */
export function compactNumber(text: string): string {
  return text.replace(/[^\p{L}\d]+/gu, '').toUpperCase()
}

/** Czech and Slovak numbers end with the bank, with which their IBAN begins. */
function inOrder(number: string): string {
  return number.replace(/^(?:CZ|SK)\d\d(\d{4})(\d+)$/, '$2$1')
}

/** The most pieces that an IBAN of 34 characters can stand in, the first of which holds at least four. */
const maxIbanPieces = 31

/** The text with each valid IBAN replaced by a blank, whether written compact or in groups. What follows it stays. */
export function stripIbans(text: string): string {
  return text.replace(/\b[A-Z]{2}\d{2}(?: ?[A-Z\d])+/g, (stretch) => {
    const pieces = stretch.split(' ')
    for (let count = Math.min(pieces.length, maxIbanPieces); count > 0; count--) {
      if (isValidIban(pieces.slice(0, count).join(''))) return [' ', ...pieces.slice(count)].join(' ')
    }
    return stretch
  })
}
