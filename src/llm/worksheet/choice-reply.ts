import { plainKey } from '../reader/name-forms.ts'
import { whole } from '../reader/wording.ts'

/**
 * The one of the options on offer that a reply means: its label, its place, a word of it, or "yes" to the first one
 * where that is the likeliest.
 */
export function chosenOption<Option extends { label: string }>(
  reply: string,
  options: readonly Option[],
  isLikeliestFirst = options.length === 1,
): Option | null {
  const key = plainKey(reply)
  // "$300 / 12" is not "$300 * 12".
  const same =
    options.find(({ label }) => label === reply) ?? options.find(({ label }) => plainKey(label) === key)
  if (same) return same
  if (saysYes(reply)) return (isLikeliestFirst && options[0]) || null
  const said = tellingWords(key)
  if (said.length === 0) return null
  const [word, ...more] = said.filter((each) => !besidePlaces.has(each))
  // Of two, "the other" is not the one that would have been taken.
  const isOther = word === 'other' && options.length === 2
  const place = more.length > 0 ? -1 : isOther ? 1 : places.findIndex((forms) => forms.includes(word))
  if (place >= 0) return options[place] ?? null
  const labelled = options.map((option) => ({ option, words: tellingWords(plainKey(option.label)) }))
  const fitting = labelled.filter(({ words }) => said.every((word) => words.includes(word)))
  // "Savings please" is not "Joint Savings".
  const exact = fitting.filter(({ words }) => words.length === said.length)
  const [found, ...others] = exact.length > 0 ? exact : fitting
  return found && others.length === 0 ? found.option : null
}

const yes = whole(
  "(oh)? (yes|yeah|yep|yup|ok|okay|sure|right|correct|exactly|that's it|that one|please)( (please|that one|that's it|it is|i did|i do))?[.!]*",
)

function saysYes(reply: string): boolean {
  return yes.test(reply.replaceAll(',', ''))
}

const places = ['first former 1 1st', 'second latter 2 2nd', 'third 3 3rd'].map((forms) => forms.split(' '))

/** "No, the second", "option 1". */
const besidePlaces = new Set(['no', 'nope', 'option', 'number', 'answer'])

const smallWords = new Set(
  'the my our one a an please ok okay that what i we mean meant on in at from for to of it s yes oh thanks by per each every'.split(
    ' ',
  ),
)

/** What people say for a word of our options. */
const sameWords = new Map([
  ...['last', 'newest', 'recent'].map((word) => [word, 'latest'] as const),
  ...['all', 'altogether', 'everything', 'sum'].map((word) => [word, 'total'] as const),
  ...['year', 'annual', 'annually'].map((word) => [word, 'yearly'] as const),
  ['monthly', 'month'],
])

function tellingWords(key: string): string[] {
  const said = key.split(' ').filter((word) => word !== '' && !smallWords.has(word))
  return said.map((word) => sameWords.get(word) ?? word)
}
