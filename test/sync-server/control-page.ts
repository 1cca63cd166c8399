/*
 * Builds the control page and carries out what its forms ask for. Both work on the running
 * server's own banks, connections and faults, so a press takes effect at the next request of a
 * device. The two tables below supply the choices on the page and are also used to read the
 * submitted form, so their texts and paths must match in both directions.
 */
import { todayIso } from '../../src/budget/money/today.ts'
import type { SyncServer } from '../sync-server.ts'
import type { Fault } from './faults.ts'
import { testPage } from './link-page.ts'
import { passMoment } from './purchases.ts'

/** What can be made to fail, by what the application does then. */
const paths: Record<string, string> = {
  'Asking for the state of the banks': '/api/plaid/local/status',
  'Fetching transactions': '/api/plaid/local/sync',
  'Opening the link page': '/api/plaid/create-unified-link-token',
  'Making a connection': '/api/plaid/exchange-unified-token',
  'Ending a connection': '/api/plaid/local/disconnect',
}

/**
 * The keys are shown as options without a value attribute, so the browser submits the text itself,
 * and it is looked up here again. `null` means that no fault is set.
 */
const faults: Record<string, Fault | null> = {
  works: null,
  'is refused (500)': { how: 500 },
  'is refused (401)': { how: 401 },
  'gets no answer': { how: 'silence' },
  'is cut off': { how: 'cut' },
  'works, and the answer is lost': { how: 'cut', afterwards: true },
  'gets a web page': { how: 'web page' },
}

type Controlled = Pick<SyncServer, 'banks' | 'connections' | 'faults'>

/** The page on which a developer makes things happen at the test server. */
export function controlPage({ connections, faults: current }: Controlled): string {
  const banks = connections
    .filter(({ status }) => status !== 'disconnected')
    .map(
      ({ id, bank, status }) =>
        `<p>${bank.name}: ${status}
${button('sign in', id, 'Ask for a new sign-in')}${button('end', id, 'End the connection')}</p>`,
    )
  const switches = Object.entries(paths).map(([text, path]) => {
    const options = Object.entries(faults).map(([name, fault]) => {
      // Compared by content, because a test may have set an equal fault as another object.
      const isSet = JSON.stringify(fault) === JSON.stringify(current.get(path) ?? null)
      return `<option${isSet ? ' selected' : ''}>${name}</option>`
    })
    return `<label>${text} <select name="${path}">${options.join('')}</select></label>`
  })
  return testPage(
    'The test server of Orvel Local',
    `<h2>Banks</h2>
<form method="post">${banks.join('') || '<p>None is linked yet.</p>'}
${button('moment', 'all', 'Let new transactions arrive')}</form>
<h2>Failures</h2>
<form method="post">${switches.join('\n')}
${button('faults', 'set', 'Apply')}</form>`,
  )
}

function button(name: string, value: string, text: string): string {
  return `<button name="${name}" value="${value}">${text}</button>`
}

/** Does what was asked for on the page. */
export function control({ banks, connections, faults: current }: Controlled, form: URLSearchParams): void {
  // A browser sends only the button that was pressed. For the others no connection is found, and
  // the change goes to an empty object that is thrown away.
  const connection = (name: string) => connections.find(({ id }) => id === form.get(name))
  Object.assign(connection('sign in') ?? {}, { status: 'needs_update' })
  // The connection stays listed, unlike after the protocol's own disconnect, so the device still
  // sees it with this status.
  Object.assign(connection('end') ?? {}, { status: 'disconnected' })
  // A bank with a refusal has no accounts, and a purchase needs one to be booked on.
  if (form.has('moment')) for (const bank of banks) if (!bank.refusal) passMoment(bank, todayIso())
  // Only the form with the failures may touch them. Otherwise pressing a bank's button, which
  // sends no paths, would clear every fault.
  for (const path of form.has('faults') ? Object.values(paths) : []) {
    const fault = faults[form.get(path) ?? '']
    if (fault) current.set(path, fault)
    else current.delete(path)
  }
}
