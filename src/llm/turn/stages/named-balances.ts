import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { readBalanceSubject } from '../../reader/balance-subject.ts'
import { readQuestionQuery } from '../../reader/read-question.ts'
import { hasExclusion } from '../../worksheet/left-out.ts'
import { namesTime } from '../../worksheet/named-time.ts'
import { askFor, offerChoice, optionLine } from '../asking-back.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'
import { leftOnCard } from './left-on-card.ts'
import { lessDebt } from './less-debt.ts'

/** What is left on a card, and a balance of what is no account, or of another day: all balances together would pass for it. */
export const namedBalances: Stage = {
  name: 'namedBalances',
  steps: [leftOnCard, lessDebt, earlierBalance, balanceOfOther],
}

const noHistory =
  'A balance is the figure you entered for today; Orvel keeps no history of balances, so there is no balance for a month. Ask about spending or money in and out for that month instead.'

function earlierBalance({ question, plan, last }: Turn): Answer | null {
  const subject = readBalanceSubject(question, plan)
  const isPast =
    subject?.is === 'month' ||
    (subject?.is === 'account' &&
      namesTime(question, plan) &&
      readQuestionQuery(question, plan)?.metric !== 'balance')
  return isPast ? { path: 'clarify', text: noHistory, state: last } : null
}

function balanceOfOther(turn: Turn): Answer | null {
  const { question, plan, last } = turn
  const subject = readBalanceSubject(question, plan)
  if (!subject || subject.is === 'account' || subject.is === 'month') return null
  if (howTo.test(question) || hasExclusion(question)) return null
  const { name, is } = subject
  // "Chase" is a shop to the ledger when its fees are there, and the bank of two accounts.
  const options = accountsCarrying(name, turn)
  if (options.length > 1) {
    const text = `${options.length} accounts carry "${nameInAnswer(name)}". Which one do you mean? ${optionLine(options)}`
    return { path: 'clarify', text, state: offerChoice(turn, options) }
  }
  if (options.length === 1) return null
  const accounts =
    plan.accounts.length > 0
      ? `Your accounts are ${plan.accounts.map(nameInAnswer).join(', ')}.`
      : 'No accounts are imported yet.'
  if (is === 'unknown') {
    if (!isShortName(name)) return null
    const text = `There is no account called "${nameInAnswer(name)}" in your ledger. ${accounts} Which one did you mean?`
    return { path: 'clarify', text, state: askFor(turn, { token: name, kind: 'account' }) }
  }
  const where = is === 'merchant' ? 'at' : 'in'
  const text = `"${nameInAnswer(name)}" is a ${is} in your ledger, not an account, so it has no balance. ${accounts} To see what went to it, ask how much you spent ${where} ${nameInAnswer(name)}.`
  return { path: 'clarify', text, state: last }
}

const howTo = /\b(?:how|where|when) (?:do|does|can|could|should|to|is|will)\b/i

/** A sum typed into the question leaves more words than a name has, or bare numbers. A 401(k) has a letter. */
function isShortName(name: string): boolean {
  const words = name.split(' ')
  return words.length <= 3 && words.every((word) => !/\d/.test(word) || /\p{L}/u.test(word))
}

function accountsCarrying(name: string, { plan }: Turn) {
  const wanted = wordsOf(name)
  if (wanted.length === 0) return []
  return plan.accounts
    .filter((account) => wanted.every((word) => wordsOf(account).includes(word)))
    .flatMap((label) => {
      const query = readQuestionQuery(`What is my ${label} balance?`, plan)
      return query?.metric === 'balance' ? [{ label, query }] : []
    })
}

function wordsOf(name: string): string[] {
  return name.toLowerCase().match(/[\p{L}\p{N}]{3,}/gu) ?? []
}
