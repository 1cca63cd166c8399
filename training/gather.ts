// Has the conversations in people/ answered, and writes down the signs of each answer that there was, and whether it is
// right: node_modules/.bin/node training/gather.ts FOLDER
import { fork } from 'node:child_process'
import { once } from 'node:events'
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { historyWindow } from '../src/llm/host/history-window.ts'
import { loadMessageReader } from '../src/llm/host/message-reader.ts'
import { turnContext } from '../src/llm/host/turn-context.ts'
import { answerChatTurn } from '../src/llm/turn/answer-turn.ts'
import { type AnswerByRules, findAnswers, readWithModel } from '../src/llm/turn/heard/found-answers.ts'
import { type Found, type Message, signsOf } from '../src/llm/turn/heard/signs.ts'
import { speaksFor } from '../src/llm/turn/heard/trust.ts'
import { createTurn } from '../src/llm/turn/turn.ts'
import type { ChatAnswer, ChatTurn } from '../src/llm/turn/turn-records.ts'
import { households, openHousehold } from './household.ts'
import { type Asked, isRight } from './is-right.ts'

/** `others` are other people who say the same, message by message. */
type Conversation = { writer: string; turns: Asked[]; others?: string[][] }

/** What stands far down in a long table has not been told: nobody finds it there. */
const rowsRead = 12
const [folder, household, part, parts] = process.argv.slice(2)
if (household) {
  await gather(household, Number(part), Number(parts))
  process.exit()
}
fs.mkdirSync(folder, { recursive: true })
const messages = households.map((name) => conversationsOf(name).flatMap(({ turns }) => turns).length)
const all = messages.reduce((sum, count) => sum + count)
const processes = households.flatMap((name, place) => {
  // Twice as many as there are processors: none is idle while the last one ends.
  const parts = Math.max(1, Math.round((2 * os.availableParallelism() * messages[place]) / all))
  return Array.from({ length: parts }, (_, part) => {
    return fork(import.meta.filename, [folder, name, String(part), String(parts)])
  })
})
const codes = await Promise.all(processes.map(async (each) => (await once(each, 'exit'))[0]))
// With a part of the conversations missing, the weights would be others.
if (codes.some((code) => code !== 0)) process.exit(1)

async function gather(household: string, part: number, parts: number): Promise<void> {
  await openHousehold(household)
  const read = await loadMessageReader()
  const context = { ...turnContext(), readMessage: null }
  const answerByRules: AnswerByRules = (question, history) => answerChatTurn(context, history, question)
  const file = fs.openSync(path.join(folder, `${household}-${part}.jsonl`), 'w')
  for (const { writer, turns } of conversationsOf(household).filter((_, place) => place % parts === part)) {
    let history: ChatTurn[] = []
    let before: string[] = []
    for (const asked of turns) {
      const own = await answerByRules(asked.ask, history)
      const turn = createTurn(context, history, asked.ask, async (question, before) => {
        return { finished: await answerByRules(question, before) }
      })
      const heard = await readWithModel(turn, read)
      const { message } = heard
      const found = await findAnswers(turn, own, heard, answerByRules)
      const alone: Found = { answer: own, ways: [{ how: 'typed', question: asked.ask }] }
      const line = {
        writer,
        ask: asked.ask,
        before,
        scores: message.meant.reading.scores.map((score) => +score.toFixed(2)),
        own: isFitting(asked, own),
        found: found.map((each) => learned(message, asked, each, found.length, own)),
        ...(own.path !== 'clarify' && { alone: learned(message, asked, alone, 1, own) }),
      }
      fs.writeSync(file, `${JSON.stringify(line)}\n`)
      // The talk goes on from a right answer, where there is one.
      const best = line.own ? alone : (found.find(({ answer }) => isFitting(asked, answer)) ?? alone)
      const said = { role: 'user', text: best.ways[0].question } as const
      before = [asked.ask, best.answer.text]
      history = historyWindow([...history, said, ...best.answer.newTurns])
    }
  }
}

function conversationsOf(household: string): Conversation[] {
  const lines = fs.readFileSync(path.join(import.meta.dirname, 'people', `${household}.jsonl`), 'utf8')
  return lines
    .trimEnd()
    .split('\n')
    .flatMap((line) => everyWording(JSON.parse(line)))
}

function everyWording({ writer, turns, others = [] }: Conversation): Conversation[] {
  const again = others.map((asks) => turns.map((asked, place) => ({ ...asked, ask: asks[place] })))
  return [turns, ...again].map((each) => ({ writer, turns: each }))
}

function isFitting(asked: Asked, { text, tables, path, state }: ChatAnswer): boolean {
  // Who wants one figure has not been told it by a list of many.
  const isSearched = asked.figures?.length === 1 && state?.query?.groupBy === 'transaction'
  const read = isSearched ? '' : tables.split('\n').slice(0, rowsRead).join('\n')
  return isRight(asked, { text: text + read, path })
}

function learned(message: Message, asked: Asked, found: Found, count: number, own: ChatAnswer) {
  const signs = Array.from(signsOf(message, found, count), ([name, holds]) => [name, +holds.toFixed(3)])
  return {
    isRight: isFitting(asked, found.answer),
    isOwn: found.answer === own,
    speaks: +speaksFor(message, found, count).toFixed(2),
    text: found.answer.text.slice(0, 160),
    signs: Object.fromEntries(signs),
  }
}
