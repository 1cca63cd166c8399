import * as runtime from 'onnxruntime-web'
import { loadReaderModel } from './reader-model.ts'
import { textEnd, textStart, type WordPiece } from './word-pieces.ts'

/** What is asked; `training/README.md` tells what each stands for. */
const asks = [
  ...(['spend', 'count', 'list', 'when', 'latest', 'income', 'pay', 'out', 'kept', 'rate', 'share'] as const),
  ...(['balance', 'debt', 'worth', 'plan', 'left', 'over', 'repeats', 'price', 'refunds', 'fees'] as const),
  ...(['interest', 'cash', 'moved', 'new', 'due', 'month', 'odd', 'why', 'reach', 'charge'] as const),
  ...(['term', 'decision', 'help', 'sum', 'cannot', 'talk'] as const),
] as const
/** The words that a message can be read as, one of each list. */
export const heads = {
  ask: asks,
  by: ['-', 'category', 'merchant', 'month', 'account', 'day'],
  pick: ['-', 'biggest', 'smallest', 'first', 'average', 'next'],
  against: ['-', 'time', 'thing', 'usual', 'plan', 'amount'],
  change: [
    '-',
    'new',
    'swap',
    'add',
    'out',
    'back',
    'only',
    'sum',
    'gap',
    'rest',
    'nth',
    'form',
    'more',
    'fix',
  ],
} as const
const carried = ['thing', 'time', 'ask'] as const
const marks = ['O', 'B-thing', 'I-thing', 'B-time', 'I-time'] as const

export type Ask = (typeof asks)[number]
type Head = keyof typeof heads

/** What a message wants, as the reader model takes it; `sure` is from 0 to 1. */
export type Reading = { [Name in Head]: { is: (typeof heads)[Name][number]; sure: number } } & {
  /** What else may be asked, the likeliest first. */
  otherAsks: { is: Ask; sure: number }[]
  /** What it takes over from the question before, since it does not say it. */
  carries: (typeof carried)[number][]
  /** Where names and times stand in it. */
  spans: Span[]
  /** How much speaks for each word of the lists above, as the model has it: more than one may hold. */
  scores: number[]
}
export type Span = { kind: 'thing' | 'time'; at: number; end: number; text: string }

/** Reads a message; `before` is the question that was answered just before it, in plain words. */
export type ReadMessage = (message: string, before?: string) => Promise<Reading>

const mostPieces = 60
const mostPiecesBefore = 40

/** Loads the reader model that ships with the application. */
export async function loadMessageReader(): Promise<ReadMessage> {
  const { session, split } = await loadReaderModel('reader.onnx')
  const remembered = new Map<string, Promise<Reading>>()

  async function read(message: string, before?: string): Promise<Reading> {
    const pieces = split(message, mostPieces)
    const ids = [textStart, ...pieces.map(({ id }) => id), textEnd]
    if (before) ids.push(...split(before, mostPiecesBefore).map(({ id }) => id), textEnd)
    const input = new runtime.Tensor('int64', BigInt64Array.from(ids, BigInt), [1, ids.length])
    return readingOf(await session.run({ ids: input }), message, pieces)
  }

  return (message, before) => {
    const key = JSON.stringify([message, before])
    const known = remembered.get(key) ?? read(message, before)
    remembered.set(key, known)
    if (remembered.size > 200) remembered.delete(remembered.keys().next().value!)
    return known
  }
}

function readingOf(
  output: Awaited<ReturnType<runtime.InferenceSession['run']>>,
  message: string,
  pieces: readonly WordPiece[],
): Reading {
  const numbersOf = (name: string) => [...(output[name].data as Float32Array)]
  const best = (name: Head) => {
    const shares = inShares(numbersOf(name))
    const sure = Math.max(...shares)
    return { is: heads[name][shares.indexOf(sure)], sure }
  }
  const read = Object.fromEntries(Object.keys(heads).map((name) => [name, best(name as Head)]))
  const [, ...otherAsks] = inShares(numbersOf('ask'))
    .map((sure, place) => ({ is: asks[place], sure }))
    .filter(({ sure }) => sure > leastShare)
    .toSorted((one, other) => other.sure - one.sure)
    .slice(0, 4)
  const markScores = numbersOf('marks')
  const spans = spansOf(message, pieces, (place) => {
    const own = markScores.slice((place + 1) * marks.length, (place + 2) * marks.length)
    return marks[own.indexOf(Math.max(...own))]
  })
  const carries = carried.filter((_, place) => numbersOf('carries')[place] > 0)
  const scores = [...Object.keys(heads), 'carries'].flatMap(numbersOf)
  return { ...read, otherAsks, carries, spans, scores } as Reading
}

/** Below it an ask is no more likely than any other. */
const leastShare = 0.01

function inShares(numbers: readonly number[]): number[] {
  const most = Math.max(...numbers)
  const powers = numbers.map((number) => Math.exp(number - most))
  const sum = powers.reduce((one, other) => one + other)
  return powers.map((power) => power / sum)
}

function spansOf(message: string, pieces: readonly WordPiece[], markOf: (place: number) => string): Span[] {
  const spans: Span[] = []
  for (const [place, { at, end }] of pieces.entries()) {
    const [begins, kind] = markOf(place).split('-') as ['O' | 'B' | 'I', Span['kind'] | undefined]
    if (!kind) continue
    const last = spans.at(-1)
    if (last?.kind === kind && (begins === 'I' || last.end === end)) last.end = end
    else spans.push({ kind, at, end, text: '' })
  }
  return spans.map((span) => ({ ...span, text: message.slice(span.at, span.end) }))
}
