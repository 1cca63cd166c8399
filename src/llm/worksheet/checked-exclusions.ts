/*
 * Looks up the things that a question leaves out among the exclusions of its worksheet and gathers
 * those without a match into one mismatch. A match is tried on the rows that both describe, then
 * on the words alone, so an exclusion that was built differently can still count as kept.
 */
import type { Exclusion } from '../../budget/query/worksheet.ts'
import { categoryAliases } from '../reader/category-words.ts'
import { contentWords } from '../reader/content-words.ts'
import { plainKey } from '../reader/name-forms.ts'
import type { CheckedReading } from './checked-reading.ts'
import { exclusionOf, splitLeftOut } from './left-out.ts'
import type { ReadingMismatch } from './reading-check.ts'

/** Things that the question leaves out and the worksheet counts. */
export function exclusionNotKept({ question, worksheet, plan }: CheckedReading): ReadingMismatch[] {
  const exclude = worksheet.exclude ?? []
  const counted = splitLeftOut(question, plan).things.filter(({ thing }) => {
    // "The biggest one" points at a row that the last answer told.
    if (exclude.length > 0 && contentWords(thing).length === 0) return false
    const asked = exclusionOf(thing, plan)
    return !exclude.some((exclusion) => (asked && isSameThing(asked, exclusion)) || isTold(thing, exclusion))
  })
  if (counted.length === 0) return []
  const ran = exclude.map(({ label }) => label).join(', ') || 'nothing left out'
  return [{ field: 'exclusion', said: counted.map(({ thing }) => thing).join(' and '), ran }]
}

function isSameThing(asked: Exclusion, exclusion: Exclusion): boolean {
  // Label and period are dropped and the entries sorted, so wording, time and key order keep no
  // two exclusions apart. With nothing else left, both sides are "[]", and only then do the labels
  // decide.
  const rows = ({ label, period, ...rest }: Exclusion) => JSON.stringify(Object.entries(rest).toSorted())
  return rows(asked) === rows(exclusion) && (rows(asked) !== '[]' || asked.label === exclusion.label)
}

/** Whether the exclusion is told in the words of the question. */
function isTold(thing: string, { label, scope, category, account }: Exclusion): boolean {
  const names = [label, scope && scope.kind !== 'all' ? scope.name : undefined, category, account]
  const own = names.flatMap((name) => (name === undefined ? [] : [name, ...categoryAliases(name)]))
  const told = new Set(own.flatMap((name) => plainKey(name).split(' ').map(stem)))
  const asked = contentWords(thing).map((word) => stem(plainKey(word)))
  // `every` holds for an empty list, so without the length test a thing with no content words
  // would pass as told.
  return asked.length > 0 && asked.every((word) => told.has(word))
}

/**
 * Both sides pass through here, so stems need only agree: "taxes" and "tax" both give "tax".
 */
function stem(word: string): string {
  return word.replace(/ies$/, 'y').replace(/(?<=..)(?:es|s)$/, '')
}
