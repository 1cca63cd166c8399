import { formatAmount } from '../../../budget/money/money-format.ts'
import { moneyMentions } from '../../../budget/money/money-text.ts'
import { lastText } from '../../host/continuing.ts'
import { accountsThatAre, kindsInText } from '../../reader/account-kinds.ts'
import { words } from '../../reader/wording.ts'
import type { Turn } from '../turn.ts'
import { inPlainWords, withoutPlace } from './plain-words.ts'
import { amountsIn } from './sums-meant.ts'
import type { Meant } from './what-is-meant.ts'

/** What the rules can tell of the accounts that are meant: of a card how much is free, of a loan how long it takes. */
export function accountQuestions(turn: Turn, { things, near, said, time }: Meant): string[] {
  const { last, plan, history, context } = turn
  // "Rent/Mortgage" is no loan.
  const named = [...things, ...near].filter((name) => !plan.categories.includes(withoutPlace(name)))
  const isOfCategory = last?.query?.scope.kind === 'category'
  const texts = [[said, ...named].join(' '), last?.query && !isOfCategory ? inPlainWords(last.query) : '']
  const accounts = kindsInText.map(([wording, kind]) => {
    const all = accountsThatAre(kind, plan)
    const meant = texts.map((text) => {
      const found = all.filter((name) => text.includes(name))
      return found.length > 0 || !wording.test(text) ? found : all
    })
    return [kind, meant.find((names) => names.length > 0) ?? []] as const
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
    card && asksRoom.test(said) && `How much is left on my ${card}`,
    card &&
      asksPayment.test(said) &&
      `What was the last card payment${cards.length === 1 ? ` on my ${card}` : ''} ${time}`,
    cards.length > 1 && asksRoom.test(said) && 'How much of my credit limits have I used',
    card &&
      checking.length === 1 &&
      asksPayment.test(said) &&
      `Can I pay off my ${card} from my ${checking[0]}`,
    bill && after.test(said) && `Can I pay ${bill}`,
    ...(asksEnd.test(said) ? loans : []).map((name) => `When is my ${name} paid off`),
    ...(asksEnd.test(said) ? [...cards, ...loans] : []).flatMap((name) =>
      amounts.map((amount) => `How long to pay off my ${name} at ${formatAmount(amount)} a month`),
    ),
    ...(asksInterest.test(said) ? savings : []).map((name) => `What interest did my ${name} earn ${time}`),
    savings.length > 0 && asksTaken.test(said) && 'How much did I take out of savings',
    ...(held > 0 && goal > held && rate > 0
      ? [
          `I have ${formatAmount(held)}. If I save ${formatAmount(rate)} a month, how many months until I have ${formatAmount(goal)}`,
        ]
      : []),
  ]
  return questions.flatMap((question) => (question ? [`${question.trim()}?`] : []))
}

const after = words('after|once|when|if')
const asksRoom = words(
  'left|room|limits?|free|available|us(e|ed|ing)|utili[sz]\\w+|percent\\w*|still|max\\w*',
)
const asksPayment = words(
  'pa(y|ys|id|ying)|payments?|t(ake|akes|aken|ook)|debit\\w*|withdraw\\w*|bills?|collect\\w*',
)
const asksEnd = words('how (long|many|soon)|when|until|till?|months?|years?|done|gone')
const asksInterest = words('interest|earn\\w*|yields?')
const asksTaken = words('out|t(ake|aken|ook)|withdr\\w+|from')
