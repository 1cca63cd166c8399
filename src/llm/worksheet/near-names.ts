import { statementWords } from '../../budget/query/statement-words.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isJapanese, isSpokenAs } from '../reader/japanese-names.ts'
import { merchantNames } from '../reader/ledger-names.ts'
import { transpositionDistance } from '../reader/letter-distance.ts'
import { plainKey } from '../reader/name-forms.ts'

/** Up to three names of the ledger that one which it lacks may mean. */
export function nearNames(typed: string, plan: PlanContext): string[] {
  const asked = wordsOf(typed).filter((word) => !smallWords.has(word))
  if (asked.length === 0) return []
  const names = new Map<string, string>()
  const add = (name: string) => names.has(plainKey(name)) || names.set(plainKey(name), name)
  for (const name of plan.categories) if (isNear(asked, name)) add(name)
  for (const { display, keys } of merchantNames(plan).all) {
    if (keys.some((key) => isNear(asked, key) || isSpokenStart(asked, key))) add(display)
  }
  for (const [word, merchants] of statementWords()) {
    if (asked.some((each) => isNearWord(each, word) || isSpokenStart([each], word))) merchants.forEach(add)
  }
  return [...names.values()].slice(0, 3)
}

const smallWords = new Set('the and for from with our'.split(' '))

function wordsOf(text: string): string[] {
  return plainKey(text)
    .split(' ')
    .filter((word) => word.length > 2 || /[^\p{ASCII}]/u.test(word))
}

function isNear(asked: readonly string[], name: string): boolean {
  const words = wordsOf(name)
  if (words.length === 0) return false
  return (
    asked.every((word) => words.some((other) => isNearWord(word, other))) ||
    words.every((word) => asked.includes(word))
  )
}

/** "Odakyu" is 小田急電鉄. */
function isSpokenStart(asked: readonly string[], key: string): boolean {
  const signs = isJapanese(key) ? [...key] : []
  return signs.some((_, last) => last > 0 && isSpokenAs(asked.join(''), signs.slice(0, last + 1).join('')))
}

function isNearWord(asked: string, word: string): boolean {
  if (asked === word) return true
  if (asked.length > 3 && word.startsWith(asked)) return true
  if (asked.length < 5) return false
  if (word.length > 3 && asked.startsWith(word)) return true
  const slips = asked.length > 7 ? 2 : 1
  if (word.length < 5 || Math.abs(word.length - asked.length) > slips) return false
  return transpositionDistance(asked, word) <= slips
}
