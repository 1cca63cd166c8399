/*
 * Runs one table of cases through the read-only warning in two languages. For each case the
 * language and the shared open state are set, the warning is started with a bare event emitter as
 * its window, and the text handed to the message box is matched.
 */
import { match } from 'node:assert/strict'
import { EventEmitter } from 'node:events'
import { test } from 'node:test'
import { ledgerOpenState } from '../../src/budget/ledger/ledger-file.ts'
import { warnIfReadOnly } from '../../src/main/read-only-warning.ts'
import type { MessageBox } from '../../src/platform/desktop.ts'
import { setInterfaceLanguage } from '../../src/state/language.ts'
import { openFreshLedger } from '../budget/fresh-ledger.ts'

openFreshLedger()

test('the warning says why nothing is saved, and how many transactions are lost', async () => {
  const missing = { rows: 12, of: 3400 }
  // The patterns span the joins between sentences. With no count known, "You can" must follow
  // straight after "did not change it.", so a leftover sentence about lost transactions would fail
  // the match.
  for (const [language, state, expected] of [
    [
      'en',
      { reason: 'damaged', missing },
      / did not change it\. 12 of 3400 transactions can no longer be read\. You /,
    ],
    [
      'en',
      { reason: 'damaged', missing: null },
      / did not change it\. You can .* beside it\. To go on, export /,
    ],
    [
      'ja',
      { reason: 'damaged', missing },
      /変更していません。明細3400件のうち12件は読み取れません。読み取れる部分/,
    ],
    ['ja', { reason: 'newer', missing: null }, /^データは新しいバージョンの/],
    ['en', { reason: 'not_writable', missing: null }, /^Orvel Local may not write to the file/],
  ] as const) {
    setInterfaceLanguage(language)
    // The warning takes no state as an argument, so the live object is changed. Each case sets
    // both fields, and nothing carries over from the case before.
    Object.assign(ledgerOpenState()!, state)
    const window = new EventEmitter()
    let shown = ''
    const showMessage = async ({ detail }: MessageBox) => {
      shown = detail
      return 0
    }
    const warned = warnIfReadOnly(window, { showMessage })
    // An emitter does not repeat an event for late listeners, so the warning is started first and
    // awaited only after this.
    window.emit('loaded')
    await warned
    match(shown, expected)
  }
})
