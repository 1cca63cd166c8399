/*
 * Checks the JSON notes under data/notes for length, wording and repeated phrases. Both sets are
 * read while the module loads, so a missing or malformed file stops the run before any test
 * starts. The first two tests turn each note into a row that begins with its topic and goes on
 * with its faults, then compare the rows that have faults with an empty list, so one failure shows
 * all the faulty notes together. The last test looks for phrases shared by two notes of the same
 * set.
 */
import { deepEqual } from 'node:assert/strict'
import { readdirSync, readFileSync } from 'node:fs'
import { test } from 'node:test'

type Note = { topic: string; questions: string[]; answer: string; short?: string }

const folder = new URL('../../../data/notes/', import.meta.url)
const read = (file: string): Note[] => JSON.parse(readFileSync(new URL(file, folder), 'utf8'))
const concepts = readdirSync(new URL('concepts/', folder)).flatMap((file) => read(`concepts/${file}`))
const tradeoffs = read('tradeoffs.json')

const advice = /\b(?:should|better|best|smart|wise|worth it|recommend\w*|we suggest)\b/i
const currency = /[$€£¥]|\b(?:dollars?|euros?|pounds|yen)\b/i
/**
 * `\b` behind a closing bracket needs a letter or digit next, so "401(k) plan" is caught by the
 * alternative at the end, which has no `\b`.
 */
const ofOneCountry =
  /\b(?:IRS|401\(k\)|IRAs?|HSAs?|FSAs?|Medicare|Medicaid|Social Security|FDIC|FICO|W-[24]|1099|529|Roth|COBRA|FICA|the government|federal)\b|401\(k\)/
// A year stands with what is true of that year alone.
const yearlyFigure = /\b(?:currently|this year|as of now|these days)\b/i

function faultsOf(text: string): string[] {
  // `exec` stops at its first match, so a pattern adds at most one fault however often it hits.
  const faults = [advice, currency, yearlyFigure].map((pattern) => pattern.exec(text)?.[0])
  if (!text.includes('United States')) faults.push(ofOneCountry.exec(text)?.[0])
  return faults.filter((fault) => fault !== undefined)
}

const isWithin = (text: string, least: number, most: number) =>
  text.length >= least && text.length <= most ? [] : [`${text.length} characters`]

test('a note on a term explains it in a few sentences that hold everywhere and advise nothing', () => {
  const faults = concepts.map(({ topic, answer, short = '' }) => [
    topic,
    ...isWithin(answer, 411, 830),
    ...(short ? isWithin(short, 127, 230) : []),
    ...(short.split(/\s+/).length > 39 ? ['more than 39 words in short'] : []),
    ...faultsOf(answer),
    ...(short ? faultsOf(short) : []),
  ])
  deepEqual(
    faults.filter(([, ...found]) => found.length > 0),
    [],
  )
})

test('a note on a decision leaves it to the person', () => {
  const faults = tradeoffs.map(({ topic, answer }) => [
    topic,
    ...isWithin(answer, 592, 769),
    ...(/^Orvel (?:does not|cannot|leaves)\b[^.]*\./.test(answer) ? [] : ['does not decline first']),
    ...(/\b(?:you|your|yours)\b[^.]*\.$/.test(answer) ? [] : ['does not end with the person']),
    ...faultsOf(answer),
  ])
  deepEqual(
    faults.filter(([, ...found]) => found.length > 0),
    [],
  )
})

test('no phrase stands in two notes', () => {
  for (const notes of [concepts, tradeoffs]) {
    const seen = new Map<string, string>()
    const twice: string[] = []
    for (const { topic, questions } of notes) {
      // The `Set` keeps a topic that is repeated among its own questions from counting as a clash.
      for (const phrase of new Set([topic, ...questions].map(plain))) {
        const other = seen.get(phrase)
        if (other) twice.push(`"${phrase}": ${other}, ${topic}`)
        seen.set(phrase, topic)
      }
    }
    deepEqual(twice, [])
  }
})

function plain(phrase: string): string {
  return phrase.toLowerCase().replace(/[?!.]+$/, '')
}
