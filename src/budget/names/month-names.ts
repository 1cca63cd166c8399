import { foldSpecialLetters, withoutAccents } from '../../bridge/plain-letters.ts'
import { regionTable } from '../money/regions.ts'
import { answersByText } from './answers-by-text.ts'

/** The number of a month, 1 for January, by its name in any language of banks. `language` is asked before the others. */
export function monthNamed(word: string, language?: 'hr'): number | null {
  const name = plainName(word)
  return (language && namesIn(language).months.get(name)) ?? allNames().months.get(name) ?? null
}

/** Whether a word names a day of the week, whole or short, in any language of banks. */
export function isWeekday(word: string): boolean {
  return allNames().weekdays.has(plainName(word))
}

/**
 * Whether a word names a month, or a whole day of the week, in one of these languages. In others, and cut short, many are
 * names of people too, as "Sam" and "Don".
 */
export function isMonthOrWeekday(word: string, languages: readonly string[]): boolean {
  const name = plainName(word)
  return (
    name in otherMonths ||
    languages.some((language) => {
      const { months, weekdays } = namesIn(language)
      return months.has(name) || (name.length > 3 && weekdays.has(name))
    })
  )
}

type Names = {
  months: ReadonlyMap<string, number>
  weekdays: ReadonlySet<string>
}

// Countries that share a language can have months of their own. Banks also write Catalan, Kazakh, Hindi and
// Afrikaans.
const otherLocales = ['de-AT', 'sr-Latn', 'ar-DZ', 'ar-MA', 'ar-JO', 'ca', 'kk', 'hi', 'af']

/** What people write beside the names that the system knows, and the month that it is. */
const otherMonths = { maerz: 3, setiembre: 9, agt: 8, ags: 8, фев: 2, июн: 6, июл: 7, сен: 9, ноя: 11 }
const otherWeekdays = ['tues', 'weds', 'thur', 'thurs']

let all: Names | undefined

/** Made when the first such date is met: most files have none. */
function allNames(): Names {
  if (all) return all
  // Croatian names mean another month than the Polish and Czech ones that are written alike.
  const languages = new Set(regionTable.flatMap((region) => region.languages)).difference(new Set(['hr']))
  const lists = [...languages, ...otherLocales, 'hr'].map(namesIn).reverse()
  all = {
    months: new Map([...lists.flatMap(({ months }) => [...months]), ...Object.entries(otherMonths)]),
    weekdays: new Set([...lists.flatMap(({ weekdays }) => [...weekdays]), ...otherWeekdays]),
  }
  return all
}

const namesIn = answersByText((locale): Names => {
  const months = new Map<string, number>()
  const weekdays = new Set<string>()
  for (const style of ['long', 'short'] as const) {
    // Beside a day, many languages write the month in another case.
    const shown = [
      { weekday: style, month: style, day: 'numeric' },
      { month: style },
      { weekday: 'narrow' },
    ] as const
    for (const options of shown) {
      const format = new Intl.DateTimeFormat(`${locale}-u-ca-gregory-nu-latn`, {
        ...options,
        timeZone: 'UTC',
      })
      // One day of each month is on every day of the week, too.
      for (let month = 1; month <= 12; month++) {
        for (const { type, value } of format.formatToParts(Date.UTC(2026, month - 1, 15))) {
          const name = plainName(value)
          if (type === 'weekday' && name.length > 1) weekdays.add(name)
          if (type === 'month' && /^\p{L}/u.test(name)) months.set(name, month)
        }
      }
    }
  }
  return { months, weekdays }
}, 100)

/** Small letters without accents, points and the marks that shorten Hebrew and Hindi words. */
function plainName(word: string): string {
  return foldSpecialLetters(withoutAccents(word.trim()).toLowerCase()).replace(/[.׳'’॰]/g, '')
}
