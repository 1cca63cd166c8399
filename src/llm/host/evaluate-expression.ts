/** Works out an expression such as "12400*0.041" or "5000*(1+0.07)^10"; raises when that cannot be done. */
export function evaluateExpression(text: string): number {
  const expression = plainExpression(text)
  if (!/^[\d.+\-*/%^()]+$/.test(expression)) {
    throw new Error('Only numbers and + - * / % ^ ( ) are allowed')
  }
  const result = evaluate(expression)
  // "1/0" gives Infinity and "0/0" gives NaN; neither may pass as an answer.
  if (!Number.isFinite(result)) throw new Error('Result is not finite')
  return result
}

/** Only digits, points and signs are left of "$1,200 × 3". */
function plainExpression(text: string): string {
  return text
    .replace(/[\p{Sc}\s]/gu, '')
    .replaceAll('×', '*')
    .replaceAll('÷', '/')
    .replaceAll('−', '-')
    .replace(/\d[\d.,]*/g, plainNumber)
}

/** The comma of "12,50" is a decimal mark, that of "1,200" parts thousands. */
function plainNumber(number: string): string {
  // "1.200,50" splits into "1.200" and "50" and becomes "1200.50"; "1,200" has three digits after
  // its comma, does not match, and becomes "1200".
  const [, whole, decimals] = /^(.*),(\d{1,2})$/.exec(number) ?? []
  return decimals ? `${whole.replace(/[.,]/g, '')}.${decimals}` : number.replaceAll(',', '')
}

/**
 * Each level calls the one that binds tighter: sum, product, power, signed, number. All of them
 * move the same `at` forward.
 */
function evaluate(text: string): number {
  let at = 0

  function sum(): number {
    let left = product()
    // The loop works from the left: 10-4-3 is 6-3, so 3.
    while (text[at] === '+' || text[at] === '-')
      left = text[at++] === '+' ? left + product() : left - product()
    return left
  }

  function product(): number {
    let left = power()
    while (text[at] === '*' || text[at] === '/') left = text[at++] === '*' ? left * power() : left / power()
    return left
  }

  /** 2^3^2 is 2^9. */
  function power(): number {
    const base = signed()
    // Calling itself for the exponent groups from the right, and lets it have a sign: 2^-1 is 0.5.
    return skip('^') ? base ** power() : base
  }

  /** The sign belongs to the number: -2^2 is 4. */
  function signed(): number {
    if (skip('-')) return -signed()
    if (skip('+')) return signed()
    if (!skip('(')) return number()
    const inner = sum()
    if (!skip(')')) throw new Error('Missing )')
    return inner
  }

  function number(): number {
    const [digits] = /^[\d.]*/.exec(text.slice(at))!
    if (digits === '') throw unexpected()
    at += digits.length
    const value = Number(digits)
    // The pattern above also takes "1.2.3" or a lone point, which are no numbers.
    if (Number.isNaN(value)) throw new Error('Bad number')
    // A percent is a plain hundredth, whatever stands before it: 200+5% is 200.05.
    return skip('%') ? value / 100 : value
  }

  function skip(sign: string): boolean {
    const isThere = text[at] === sign
    if (isThere) at++
    return isThere
  }

  const unexpected = () => new Error(`Unexpected "${text[at] ?? 'end'}" at ${at}`)

  const result = sum()
  // Text left over is an error, not ignored: "2(3)" stops at the bracket.
  if (at < text.length) throw unexpected()
  return result
}
