import { type AccountKind, allAccountKinds } from '../../bridge/all-account-kinds.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { cutNameFromText, cutTellingWords, readAccountNamed } from './account-names.ts'
import { blank } from './text-spans.ts'

/** The accounts of a kind that a text spends from, and the text without their words: "with the credit card". */
export function accountsSpentFrom(
  text: string,
  { accounts, accountKinds }: PlanContext,
): { accounts: string[]; rest: string } | null {
  const found = kindWording.exec(text)
  if (!found) return null
  const kindsIn = (said: string) => allAccountKinds.filter((kind) => wordsOfKinds[kind]?.test(said))
  const kinds: string[] = kindsIn(found[1])
  let end = found.index + found[0].length
  // "From my savings and checking accounts"
  for (let more = anotherKind.exec(text.slice(end)); more; more = anotherKind.exec(text.slice(end))) {
    kinds.push(...kindsIn(more[1]))
    end += more[0].length
  }
  const matching = accounts.filter((account) => kinds.includes(accountKinds[account]))
  return matching.length > 0 ? { accounts: matching, rest: blank(text, { at: found.index, end }) } : null
}

/** Two or more accounts that a text lists, as in "on my visa and mastercard", and the text without their words. */
export function accountsListed(
  text: string,
  context: PlanContext,
): { accounts: string[]; rest: string } | null {
  const parts = text.split(/(\s+(?:and|or|vs\.?|versus|plus|&)\s+|\s*,\s*)/)
  if (parts.length < 3 || parts.length > 20) return null
  const named = parts.map((part, at) => (at % 2 > 0 ? null : accountsOfPart(part, context)))
  const rest = parts.map((part, at) => named[at]?.rest ?? part).join('')
  const found = named.flatMap((each) => (each ? [each.accounts] : []))
  const accounts = [...new Set(found.flat())]
  return found.length > 1 && accounts.length > 1 ? { accounts, rest } : null
}

/** "From checking", "my visa", "both cards" */
function accountsOfPart(part: string, context: PlanContext): { accounts: string[]; rest: string } | null {
  const account = readAccountNamed(`on my ${part.replace(/^(?:on|my|our|the)\s+/, '')}`, context)
  if (account !== null)
    return {
      accounts: [account],
      rest: cutTellingWords(cutNameFromText(part, account), account, context),
    }
  const place = 'on my '
  const ofKind = accountsSpentFrom(place + part, context)
  return ofKind && { ...ofKind, rest: ofKind.rest.slice(place.length) }
}

const anotherKind =
  /^\s*(?:,|&|and|or|plus)\s+(?:(?:my|our|the)\s+)*(credit\s+cards?|checking(?:\s+accounts?)?|savings(?:\s+accounts?)?)(?![\p{L}\p{N}]|\s+(?:interest|fees?|payments?|rate))/u
// "On my two cards", "compare both cards", "each of my cards"
const own = '(?:my|our|the|all|both|each|either|two|three|four)'
const kindWording = new RegExp(
  `(?<![\\p{L}\\p{N}])(?:(?=credit\\s+cards?\\s+(?:spending|expenses|purchases|transactions))|(?:on|from|with|by|using|via|through|off)\\s+(?:${own}\\s+(?:of\\s+)?)*|(?:^\\s*|\\b(?:compar(?:e|ing)|did|do)\\s+)(?:${own}\\s+(?:of\\s+)?)+(?=(?:credit\\s+)?cards\\b))(credit\\s+cards?|(?<=${own}\\s+)cards?|debit\\s+cards?|checking(?:\\s+accounts?)?|current\\s+accounts?|savings(?:\\s+accounts?)?|bank\\s+accounts?)(?![\\p{L}\\p{N}]|\\s+(?:interest|fees?|payments?))`,
  'u',
)

/** By which of these words an account of each kind is meant; nobody spends from the others. */
const wordsOfKinds: Readonly<Record<AccountKind, RegExp | null>> = {
  checking: /^(?!credit|card|savings)/,
  savings: /^(?:savings|bank)/,
  credit: /^(?:credit|card)/,
  investment: null,
  loan: null,
  unknown: null,
}
