/*
 * Checks what the window says of a link and when it can be cancelled, by calling the functions
 * directly with made-up outcomes and phases. Each code goes through both describing functions,
 * because a first link and a renewed sign-in may word it differently.
 */
import { deepEqual, equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { describeConnectError, describeSignInError } from '../../../src/window/bank/link-outcome.ts'
import { linkFlowGuard, linkPhase } from '../../../src/window/bank/link-progress.ts'

test('each way in which a link can end has its words', () => {
  // `toString` is a name that every plain object inherits, so it shows that an unknown code is not
  // mistaken for a known one.
  for (const [code, connecting, signingIn] of [
    [
      'INSTITUTION_REGISTRATION_REQUIRED',
      /^Harbor is still waiting for approval/,
      /Plaid said INSTITUTION_REG/,
    ],
    ['DUPLICATE_INSTITUTION', /^Harbor is already connected/, /Plaid said DUPLICATE/],
    ['INSTITUTION_NOT_RESPONDING', /^Harbor is not answering/, /^Harbor could not be signed in again/],
    ['toString', /^Harbor could not be connected \(Plaid said toString\)/, /Plaid said toString/],
    [null, /^Closed before/, /^Harbor was not signed in again/],
    ['cancelled', /^null$/, /^null$/],
    ['timeout', /^null$/, /left open too long/],
  ] as const) {
    // `String` turns a missing text into "null", which the table can then match like any other.
    // The blanks around the name must not reach the sentence.
    match(String(describeConnectError(code, ' Harbor ')), connecting)
    const left = { ok: false, exit: true, error: code, institution: null } as const
    match(String(describeSignInError(left, 'Harbor')), signingIn)
  }
  match(describeConnectError('INSTITUTION_DOWN', ' ')!, /^This bank is not answering/)
  const result = { ok: false, notRepaired: true, reason: 'unknown', institution: 'Harbor' } as const
  match(describeSignInError(result, 'Harbor')!, /^Plaid still cannot use the sign-in for Harbor/)
})

test('a link can be cancelled until the person is back from the browser', () => {
  const cancellable = (['opening', 'open', 'signIn', 'returned', 'pulling', 'done'] as const).map(
    (phase) => linkPhase({ phase, institution: null, flow: 1 })?.cancellable,
  )
  deepEqual(cancellable, [true, true, true, false, false, undefined])
  equal(linkPhase({ phase: 'pulling', institution: null, flow: 1 })?.short, 'Pulling your bank…')
})

test('the last word of a link that another one replaced is not taken for the newer one’s', () => {
  const isCurrent = linkFlowGuard()
  // Flow 1 is refused once 2 has been seen. A state without a flow passes and does not forget the
  // 2, which still passes after it.
  const flows = [1, 2, 1, undefined, 2, 3]
  deepEqual(
    flows.map((flow) => isCurrent({ flow })),
    [true, true, false, true, true, true],
  )
})
