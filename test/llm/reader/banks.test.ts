import { deepEqual, equal, ok } from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { test } from 'node:test'
import { phraseBank, toVectors } from '../../../src/llm/host/phrase-bank.ts'
import { matchIntent, matchQueryShape, nearestLabel, queryShapes } from '../../../src/llm/reader/banks.ts'
import { readQuestionQuery } from '../../../src/llm/reader/read-question.ts'
import { namesContext } from './names-context.ts'

type Asked = { question: string; intent: string | null; shape: string | null; vector: string }

test('questions that stand in no bank are seldom taken for another kind', () => {
  const asked: Asked[] = JSON.parse(readFileSync(new URL('asked-questions.json', import.meta.url), 'utf8'))
  let right = 0
  const wrong: string[] = []
  for (const { question, intent, shape, vector } of asked) {
    for (const [name, wanted] of [
      ['intent', intent],
      ['query', shape],
    ] as const) {
      const { label, confidence } = nearestLabel(phraseBank(name)!, toVectors(vector))
      if (confidence !== 'act') continue
      if (label === wanted) right++
      else wrong.push(`${question}: ${label}, not ${wanted}`)
    }
  }
  ok(wrong.length <= 3, wrong.join('\n'))
  // Fewer, and the banks would be of little use.
  ok(right > 40, `${right} right`)
})

test('a question of our own is known without a model', async () => {
  const shape = await matchQueryShape('Which categories are over plan in May?', namesContext)
  deepEqual(shape?.template, { lookup: true, metric: 'remaining', groupBy: 'category', onlyOver: true })
  const intent = await matchIntent('Is my data really staying on this machine?', namesContext)
  deepEqual([intent?.intent, intent?.confidence], ['app_how', 'act'])
  equal(await matchIntent('Where do the ducks go in winter?', namesContext), null)
})

test('the words of a phrase never say something else than the kind under which it stands', () => {
  for (const { template, phrases } of Object.values(queryShapes())) {
    for (const phrase of phrases) {
      const metric = readQuestionQuery(phrase, namesContext)?.metric
      // A list of transactions can hold money that came in.
      const isListing = metric === 'any' && template.groupBy === 'transaction'
      ok(metric === undefined || metric === template.metric || isListing, `${phrase}: ${metric}`)
    }
  }
})
