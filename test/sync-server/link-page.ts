import type { MadeUpBank } from './banks.ts'
import type { LinkVisit } from './protocol.ts'

/** The page on which a person links a bank, or signs in again at one. Without a visit its link is not valid. */
export function linkPage(visit: LinkVisit | null, banks: readonly MadeUpBank[]): string {
  const choices = visit?.connection
    ? [['sign in', `Sign in again at ${visit.connection.bank.name}`]]
    : banks.map(({ id, name }) => [id, name])
  return testPage(
    visit ? 'Choose a bank' : 'This link is not valid any more',
    `<p>This is the test server of Orvel Local. Its banks are made up, and no real account is behind them.</p>
<form method="post">${[...(visit ? choices : []), ['leave', 'Leave without a bank']]
      .map(([value, text]) => `<button name="choice" value="${value}">${text}</button>`)
      .join('')}</form>`,
  )
}

/** A page of the test server. */
export function testPage(title: string, content: string): string {
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${title}</title>
<style>
  body { font: 16px/1.5 system-ui; max-width: 32rem; margin: 12vh auto; padding: 0 1rem }
  button { display: block; width: 100%; margin: .5rem 0; padding: .75rem 1rem; font: inherit; text-align: start }
  label { display: flex; justify-content: space-between; margin: .25rem 0 }
</style>
<h1>${title}</h1>
${content}
</html>
`
}

/**
 * Does on a link page what a person does there who presses the button with this text, and gives the address with which
 * their browser comes back to the application.
 */
export async function pressOnLinkPage(address: string, text: string): Promise<string> {
  const page = await (await fetch(address)).text()
  const choice = page.split(`">${text}</button>`)[0].split('value="').at(-1)!
  const body = new URLSearchParams({ choice })
  const response = await fetch(address, { method: 'POST', body, redirect: 'manual' })
  return response.headers.get('location')!
}
