/*
 * Checks which stage the window reports when several facts about the models hold at once. A loaded
 * model comes before a paused download, and an error before one that runs. A download that is done
 * counts as loading, since the model itself has yet to be loaded.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { firstState } from '../../../src/bridge/first-state.ts'
import type { PageState } from '../../../src/window/app-state.ts'
import { modelStage } from '../../../src/window/chat/model-stage.ts'

const broken = { loaded: false, error: { en: 'No room.', ja: '空きがありません。' } }
const running = { downloadedMB: 37, totalMB: 676, done: false }

test('what the window tells of the models goes by the first thing that holds', () => {
  for (const [stage, state] of [
    ['loading', {}],
    ['downloading', { modelDownload: running }],
    ['loading', { modelDownload: { ...running, done: true } }],
    ['halted', { modelDownload: { ...running, paused: true } }],
    ['halted', { modelDownload: running, model: broken }],
    ['ready', { model: { loaded: true }, modelDownload: { ...running, paused: true } }],
  ] satisfies [string, Partial<PageState>][]) {
    equal(modelStage({ ...firstState, ...state }), stage, JSON.stringify(state))
  }
})
