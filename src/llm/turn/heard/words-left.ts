import fs from 'node:fs'
import path from 'node:path'
import type { PlanContext } from '../../../payloads/plan-context.ts'
import { embeddingStatus } from '../../host/embedding.ts'
import type { Reading } from '../../host/message-reader.ts'
import { readerFolder } from '../../host/reader-files.ts'
import { categoryAliases } from '../../reader/category-aliases.ts'
import { wordStarts } from '../../reader/name-forms.ts'
import { wordSet } from '../../reader/reader-words.ts'
import { withoutTimes } from '../../reader/time-names.ts'
import { nearCategories } from '../../worksheet/near-categories.ts'
import { resolveThing } from '../../worksheet/things.ts'

/** Numbers, and words that may have named something, beside the names and times that were marked. */
export async function wordsLeft(
  said: string,
  { spans }: Reading,
  known: readonly { name: string; label: string }[],
  plan: PlanContext,
  isAmountUsed: boolean,
): Promise<string[]> {
  const rest = spans.reduce((text, { kind, text: marked }) => {
    return text.replace(marked, kind === 'time' ? withoutTimes(marked.toLowerCase(), plan) : ' ')
  }, said)
  const words = rest.toLowerCase().match(/\d[\d.,]*|\p{L}+(?:['’]\p{L}+)?/gu) ?? []
  const numbers = words.filter((word) => /\d/.test(word))
  const others = words.filter((word) => word.length > 2 && !/\d/.test(word) && !isAskingWord(word))
  const isName = await Promise.all(others.map((word) => mayBeName(word, plan)))
  return [
    ...(isAmountUsed ? [] : numbers),
    ...others.filter((_, place) => isName[place]),
    ...known.filter(isOtherName).map(({ name }) => name),
  ]
}

/** Below it a word alone is near to anything. */
const sureName = 0.78

/** Whether a word stands near a thing that one pays for. Without the notes model nobody can tell. */
async function mayBeName(word: string, plan: PlanContext): Promise<boolean> {
  if (embeddingStatus() !== 'loaded' || resolveThing(word, plan)) return true
  return (await nearCategories(word, plan, sureName)).length > 0
}

/** "The bakery" is filed under groceries, which are far more than that. */
function isOtherName({ name, label }: { name: string; label: string }): boolean {
  if (categoryAliases(label).includes(name.toLowerCase().replace(/^(?:the|my|our) /, ''))) return false
  const [own, others] = [name, label].map(wordStarts)
  return own.length > 0 && others.length > 0 && !others.some((start) => own.includes(start))
}

let askingWords: ReadonlySet<string> | undefined

/** Whether messages ask with a word, and seldom name something by it. */
function isAskingWord(word: string): boolean {
  askingWords ??= wordSet(fs.readFileSync(path.join(readerFolder, 'asking-words.txt'), 'utf8'))
  return askingWords.has(word.replace('’', "'"))
}
