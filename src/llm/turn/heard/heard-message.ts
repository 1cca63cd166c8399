import type { Reading, ReadMessage } from '../../host/message-reader.ts'

export type Sentence = { text: string; reading: Reading }

/** A message as the reader model takes it: one sentence asks, the others stand beside it; `sentences` are all in their order. */
export type HeardMessage = { asking: Sentence; beside: Sentence[]; sentences: Sentence[] }

/** Reads a message sentence by sentence; `before` is what was answered last, in plain words. */
export async function hearMessage(
  read: ReadMessage,
  message: string,
  before?: string,
): Promise<HeardMessage> {
  const parts = sentencesOf(message)
  const sentences = await Promise.all(
    parts.map(async (text) => ({ text, reading: await readSentence(read, text, before) })),
  )
  const asking = sentences.filter(({ reading }) => reading.ask.is !== 'talk')
  const [questions = asking] = [/\?$/, askingWord]
    .map((sign) => asking.filter(({ text }) => sign.test(text)))
    .filter((found) => found.length > 0)
  const best = questions.findLast(({ reading }) => reading.spans.length > 0) ?? questions.at(-1)
  if (best) return { asking: best, beside: sentences.filter((each) => each !== best), sentences }
  const whole = { text: message, reading: await readSentence(read, message, before) }
  return { asking: whole, beside: [], sentences: [whole] }
}

/** "Ay Dios. And when was I there last" names nothing in the sentence that asks. */
const askingWord = /^(?:\S+ ){0,3}(?:how|what|when|which|where|who)s?\b/i

function sentencesOf(message: string): string[] {
  const parts = message.match(/[^.!?\n]+(?:[.!?](?!\s|$)[^.!?\n]*)*[.!?]*/g) ?? []
  return parts.map((part) => part.trim()).filter((part) => /\p{L}{2}|\d/u.test(part))
}

/** What takes nothing over is read by itself: the question before would only colour it. */
async function readSentence(read: ReadMessage, text: string, before?: string): Promise<Reading> {
  const behind = await read(text, before)
  if (before === undefined || behind.carries.length > 0) return behind
  return behind.change.is === 'new' ? { ...(await read(text)), change: behind.change } : behind
}
