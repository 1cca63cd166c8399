import { statementWords } from '../../budget/query/statement-words.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { isJapanese, isSpokenAs } from '../reader/japanese-names.ts'
import { merchantNames } from '../reader/ledger-names.ts'
import { lettersMistyped } from '../reader/letter-distance.ts'
import { nameLetters, plainKey } from '../reader/name-forms.ts'

/** Up to three names of the ledger that one which it lacks may mean, the nearest first. */
export function nearNames(typed: string, plan: PlanContext): string[] {
  const asked = wordsOf(typed).filter((word) => !smallWords.has(word))
  if (asked.length === 0) return []
  const names = new Map<string, { name: string; missed: number }>()
  const add = (name: string, missed: number) => {
    if (missed < (names.get(plainKey(name))?.missed ?? Infinity)) names.set(plainKey(name), { name, missed })
  }
  for (const name of plan.categories) add(name, lettersMissed(asked, name))
  const letters = nameLetters(plainKey(typed).split(' '))
  for (const { display, keys } of merchantNames(plan).all) {
    for (const key of keys) {
      const isMeant = isSpokenStart(asked, key) || isShortFor(asked, key)
      add(display, isMeant ? 0 : Math.min(lettersMissed(asked, key), slipsInName(letters, key)))
    }
  }
  for (const [word, merchants] of statementWords()) {
    const missed = isSpokenStart(asked, word)
      ? 0
      : Math.min(...asked.map((each) => lettersMissedIn(each, word)))
    for (const merchant of merchants) add(merchant, missed)
  }
  const near = [...names.values()].toSorted((one, other) => one.missed - other.missed)
  return near.slice(0, 3).map(({ name }) => name)
}

const smallWords = new Set('the and for from with our'.split(' '))

function wordsOf(text: string): string[] {
  return plainKey(text)
    .split(' ')
    .filter((word) => word.length > 2 || /[^\p{ASCII}]/u.test(word))
}

/** By how many letters a name misses what was typed; without end for one that is not near. */
function lettersMissed(asked: readonly string[], name: string): number {
  const words = wordsOf(name)
  if (words.length === 0) return Infinity
  const missed = asked.map((word) => Math.min(...words.map((other) => lettersMissedIn(word, other))))
  const all = missed.reduce((sum, each) => sum + each, 0)
  return all < Infinity || !words.every((word) => asked.includes(word)) ? all : 0
}

/** A whole name may be shorter than a word that is near: "Peny", "Trader Jos". The first letter is seldom wrong. */
function slipsInName(letters: string, key: string): number {
  const name = nameLetters(key.split(' '))
  return letters[0] === name[0] && Math.min(letters.length, name.length) > 3
    ? lettersMistyped(letters, name)
    : Infinity
}

/** "Mcds" and "TJs" leave out the vowels, and keep both ends. */
function isShortFor(asked: readonly string[], name: string): boolean {
  const letters = asked.join('')
  return /^[b-df-hj-np-tv-xz]{3,}$/.test(letters) && new RegExp(`^${[...letters].join('.*')}$`).test(name)
}

/** "Odakyu" is 小田急電鉄. */
function isSpokenStart(asked: readonly string[], key: string): boolean {
  const signs = isJapanese(key) ? [...key] : []
  return signs.some((_, last) => last > 0 && isSpokenAs(asked.join(''), signs.slice(0, last + 1).join('')))
}

function lettersMissedIn(asked: string, word: string): number {
  if (asked === word) return 0
  const more = word.length - asked.length
  if (asked.length > 3 && word.startsWith(asked)) return more
  if (asked.length < 5) return Infinity
  if (word.length > 3 && asked.startsWith(word)) return -more
  return word.length < 5 ? Infinity : lettersMistyped(asked, word)
}
