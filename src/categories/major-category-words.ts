import { dutch } from './words/dutch.ts'
import { english } from './words/english.ts'
import { french } from './words/french.ts'
import { german } from './words/german.ts'
import { italian } from './words/italian.ts'
import { japanese } from './words/japanese.ts'
import { languageLeafWords } from './words/leaf-words.ts'
import { portuguese } from './words/portuguese.ts'
import { spanish } from './words/spanish.ts'

/** What the banks of the larger languages call each built-in leaf. */
export const majorCategoryWords = languageLeafWords([
  [english],
  [german, 'und'],
  [french, 'et'],
  [spanish, 'y'],
  [italian, 'e'],
  [dutch, 'en'],
  [portuguese, 'e'],
  [japanese],
])
