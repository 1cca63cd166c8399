import * as runtime from 'onnxruntime-web'
import { loadReaderModel } from './reader-model.ts'
import { textEnd, textStart } from './word-pieces.ts'

/**
 * Says how well each answer fits a message: above zero where it is likelier than not. `talk` is the message, then the question
 * and the answer that were there before it, if any.
 */
export type ReadAnswers = (talk: readonly string[], answers: readonly string[]) => Promise<number[]>

/** How much it reads of the message, the question before it, and the answer to that; as in `training/fits.py`. */
const mostPieces = [48, 24, 28]
const mostPiecesOfAnswer = 29

/** Loads the model that reads answers, which ships with the application. */
export async function loadAnswerReader(): Promise<ReadAnswers> {
  const { session, split } = await loadReaderModel('fits.onnx')
  const idsOf = (text: string, most: number) => split(text, most).map(({ id }) => id)

  return async ([message, question = '', answer = ''], answers) => {
    const named = new Set(message.match(number)?.map(sizeOf))
    const told = [...new Set(answer.match(money)?.map(sizeOf))].slice(0, tellers.length)
    const parts = [withAmounts(message), withAmounts(question), withAmounts(answer, new Set(), told)]
      .slice(0, question ? 3 : 1)
      .map((text, place) => [...idsOf(text, mostPieces[place]), textEnd])
    const kinds = parts.flatMap((ids, place) => ids.map(() => place))
    const read = answers.map((text) => {
      return [textStart, ...idsOf(withAmounts(text, named, told), mostPiecesOfAnswer), textEnd]
    })
    const { fits } = await session.run({
      ids: tableOf([[textStart, ...parts.flat()]]),
      kinds: tableOf([[0, ...kinds]]),
      answers: tableOf(read),
    })
    return [...(fits.data as Float32Array)]
  }
}

// The model has learned to read amounts in just this way, from the same functions in `training/fits.py`.
const money = /[$€¥￥円]\s?[\d.,]*\d|\d[\d.,]*\s?[€円]/g
const number = /\d[\d.,]*/g
/** What the amounts of the answer before are read as, in their order. */
const tellers = 'αβγδ'

/** How much it was says nothing, but who named it does: the person, or the answer before. */
function withAmounts(
  text: string,
  named: ReadonlySet<string> = new Set(),
  told: readonly string[] = [],
): string {
  return text.replace(money, (amount) => {
    const size = sizeOf(amount)
    return named.has(size) ? ' x ' : told.includes(size) ? ` ${tellers[told.indexOf(size)]} ` : '$'
  })
}

/** An amount without its mark, however its digits are set apart. */
function sizeOf(amount: string): string {
  const digits = amount.replace(/[^\d.,]/g, '').replace(/^[.,]+|[.,]+$/g, '')
  const [, whole = digits, cents = ''] = /^(.*)[.,](\d\d?)$/.exec(digits) ?? []
  return whole.replace(/\D/g, '') + (Number(cents) > 0 ? `.${cents.padEnd(2, '0')}` : '')
}

/** Rows of one length: what a shorter one lacks is zero. */
function tableOf(rows: readonly number[][]): runtime.Tensor {
  const length = Math.max(...rows.map((row) => row.length))
  const numbers = rows.flatMap((row) => Array.from({ length }, (_, place) => BigInt(row[place] ?? 0)))
  return new runtime.Tensor('int64', BigInt64Array.from(numbers), [rows.length, length])
}
