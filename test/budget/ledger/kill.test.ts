import { test } from 'node:test'
import { killRounds } from './kill-test.ts'

test('a killed process leaves the ledger and its copies whole', async () => {
  await killRounds(10)
})
