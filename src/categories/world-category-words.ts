import { arabic } from './words/arabic.ts'
import { brazilianPortuguese } from './words/brazilian-portuguese.ts'
import { bulgarian } from './words/bulgarian.ts'
import { chinese } from './words/chinese.ts'
import { czech } from './words/czech.ts'
import { danish } from './words/danish.ts'
import { greek } from './words/greek.ts'
import { hebrew } from './words/hebrew.ts'
import { hungarian } from './words/hungarian.ts'
import { icelandic } from './words/icelandic.ts'
import { indonesian } from './words/indonesian.ts'
import { korean } from './words/korean.ts'
import { latinAmericanSpanish } from './words/latin-american-spanish.ts'
import { languageLeafWords } from './words/leaf-words.ts'
import { lithuanian } from './words/lithuanian.ts'
import { malay } from './words/malay.ts'
import { norwegian } from './words/norwegian.ts'
import { polish } from './words/polish.ts'
import { romanian } from './words/romanian.ts'
import { russian } from './words/russian.ts'
import { slovenian } from './words/slovenian.ts'
import { swedish } from './words/swedish.ts'
import { thai } from './words/thai.ts'
import { turkish } from './words/turkish.ts'
import { ukrainian } from './words/ukrainian.ts'
import { vietnamese } from './words/vietnamese.ts'

/** What the banks of the other languages call each built-in leaf. */
export const worldCategoryWords = languageLeafWords([
  [korean],
  [chinese],
  [polish],
  [vietnamese, 'va'],
  [ukrainian],
  [russian],
  [turkish],
  [swedish, 'och'],
  [norwegian, 'og'],
  [danish, 'og'],
  [icelandic],
  [czech],
  [hungarian],
  [greek, 'και'],
  [romanian, 'si'],
  [bulgarian],
  [lithuanian],
  [slovenian],
  [indonesian, 'dan'],
  [malay, 'dan'],
  [thai],
  [hebrew],
  [arabic],
  [latinAmericanSpanish, 'y'],
  [brazilianPortuguese, 'e'],
])
