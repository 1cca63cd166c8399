import { currentRegion } from '../../budget/money/regions.ts'
import { answersByText } from '../../budget/names/answers-by-text.ts'

// A wording is written as people type it: `(and|so)? how many times did (i|we) go (there|in)?`. A blank in it stands for
// any white space, and needs none beside a part that is left out; all else is what it is in a pattern, so a mark like
// "." or "$" takes a backslash. Patterns are made once, at load.

/** Matches a text that is one of the wordings from its first to its last word. */
export function whole(...wordings: string[]): RegExp {
  return pattern(`^\\s*(?:${alternatives(wordings)})\\s*$`, 'iu')
}

/** Matches a text that holds one of the wordings, in whole words. */
export function words(...wordings: string[]): RegExp {
  return pattern(wordsSource(...wordings), 'iu')
}

/** The same as a question about a text. */
export function says(...wordings: string[]): (text: string) => boolean {
  const pattern = words(...wordings)
  return (text) => pattern.test(text)
}

/** Matches the same as `words`, for every place of a text where one stands; a match knows the places of its groups. */
export function everywhere(...wordings: string[]): RegExp {
  return pattern(wordsSource(...wordings), 'dgiu')
}

const uncompiled: RegExp[] = []

function pattern(source: string, flags: string): RegExp {
  const made = new RegExp(source, flags)
  uncompiled.push(made)
  return made
}

/** Has the patterns compiled, which else the first questions wait for. Other work may go between two of them. */
export function* compilePatterns(): Iterable<void> {
  while (uncompiled.length > 0) {
    const each = uncompiled.pop()!
    // A text with a "€" is held in another way, and has compiled patterns of its own.
    for (const text of ['', '€']) {
      // At its first use a pattern becomes bytecode, and machine code at the second.
      for (let use = 0; use < 2; use++) text.search(each)
      yield
    }
  }
}

/** The pattern of `words` as a part of a larger one, which needs the flag `u`. */
export function wordsSource(...wordings: string[]): string {
  return `(?<!${wordLetter})(?:${alternatives(wordings)})(?!${wordLetter})`
}

// A letter or digit of any script, said by what it is not: \p{L} takes ten times as long, and most of a first question.
const wordLetter =
  '[^\\0-/:-@\\[-`{-\\xa9\\xab-\\xb4\\xb6-\\xb9\\xbb-\\xbf\\xd7\\xf7\\u2000-\\u20ff\\u2190-\\u2bff\\u3000-\\u3004\\u3008-\\u3020\\u30fb\\uff00-\\uff0f\\u{1f000}-\\u{1faff}]'

// Where a part is left out, the blanks around it meet: the second one then only has to stand at the edge of a word.
// A run of white space is taken whole, or many parts could share a long one in countless ways.
const blank = `(?:(?<!\\s)\\s+(?!\\s)|(?<!${wordLetter})|(?!${wordLetter}))`

// Between two parts that always stand there is plain white space, as most blanks are: the pattern is a third as long.
// So it is before "but not", which would look at the blank itself otherwise.
const standing = String.raw`[a-z\d]|\((?!\?)[^()?*'\\]*\)`
const plainBlank = new RegExp(`(?<=${standing}) +(?=(?:${standing})(?![?*{]))`, 'gi')
const blankBeforeNot = new RegExp(`(?<=${standing}) +(?=\\(\\?!)`, 'gi')

// `\S+` before a blank is a whole word with its marks: a blank fits beside each mark, and a long run of them would be
// shared among several such words in countless ways.
const anyWord = /\\S\+(?=\)?[?*]? )/g

function alternatives(wordings: readonly string[]): string {
  return wordings
    .map((wording) =>
      wording
        .replace(plainBlank, '\\s+')
        .replace(blankBeforeNot, '\\s+(?!\\s)')
        .replace(anyWord, '$&(?!\\S)')
        .replace(/ +/g, blank)
        .replace(/(?<!\\)\((?!\?)/g, '(?:'),
    )
    .join('|')
}

/** Patterns with the marks and words of money, made once for each country. */
export function byRegion<Made>(make: () => Made): () => Made {
  const madeFor = answersByText(make)
  return () => madeFor(currentRegion().code)
}
