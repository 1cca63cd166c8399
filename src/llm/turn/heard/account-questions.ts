import { formatAmount } from '../../../budget/money/money-format.ts'
import { moneyMentions } from '../../../budget/money/money-text.ts'
import { lastText } from '../../host/continuing.ts'
import { accountsThatAre, kindsInText } from '../../reader/account-kinds.ts'
import type { Turn } from '../turn.ts'
import { inPlainWords, withoutPlace } from './plain-words.ts'
import { amountsIn } from './sums-meant.ts'
import type { Meant } from './what-is-meant.ts'

/**
 * What the rules can tell of the accounts that are meant. It follows from what they are: of a card one asks how much is free,
 * and of a loan how long it takes, in whatever words.
 */
export function accountQuestions(turn: Turn, { things, near, said, time }: Meant): string[] {
  const { last, plan, history, context } = turn
  const texts = [[said, ...things, ...near].join(' '), last?.query ? inPlainWords(last.query) : '']
  const accounts = kindsInText.map(([wording, kind]) => {
    const all = accountsThatAre(kind, plan)
    const found = texts.map((text) => {
      const named = all.filter((name) => text.includes(name))
      return named.length > 0 || !wording.test(text) ? named : all
    })
    return [kind, found.find((names) => names.length > 0) ?? []] as const
  })
  const { credit: cards, loan: loans, savings, checking } = Object.fromEntries(accounts)
  const [card] = cards.length > 1 ? ['credit cards'] : cards
  const [bill] = things.map(withoutPlace).filter((name) => !plan.accounts.includes(name))
  const amounts = amountsIn(said)
  const [told] = moneyMentions(lastText(history, 'assistant') ?? '')
  // "When do I have 15,000 if I go on like this?"
  const [goal, rate] = [...amounts, told?.value ?? 0].toSorted((one, other) => other - one)
  const held = context.budgetFactsFor()?.accounts.find(({ name }) => name === savings[0])?.balance ?? 0
  const questions = [
    card && `How much is left on my ${card}`,
    card && `What was the last card payment${cards.length === 1 ? ` on my ${card}` : ''} ${time}`,
    cards.length > 1 && 'How much of my credit limits have I used',
    card && checking.length === 1 && `Can I pay off my ${card} from my ${checking[0]}`,
    bill && after.test(said) && `Can I pay ${bill}`,
    ...loans.map((name) => `When is my ${name} paid off`),
    ...[...cards, ...loans].flatMap((name) =>
      amounts.map((amount) => `How long to pay off my ${name} at ${formatAmount(amount)} a month`),
    ),
    ...savings.map((name) => `What interest did my ${name} earn ${time}`),
    savings.length > 0 && 'How much did I take out of savings',
    ...(held > 0 && goal > held && rate > 0
      ? [
          `I have ${formatAmount(held)}. If I save ${formatAmount(rate)} a month, how many months until I have ${formatAmount(goal)}`,
        ]
      : []),
  ]
  return questions.flatMap((question) => (question ? [`${question.trim()}?`] : []))
}

const after = /\b(?:after|once|when|if)\b/i
