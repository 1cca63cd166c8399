import { namesBonus } from '../../budget/names/bonus-words.ts'
import { namesTax } from '../../budget/names/tax-words.ts'
import { isTaxonomyParent, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import type { RowsOfKind, Worksheet } from '../../budget/query/worksheet.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { nameWords } from '../reader/name-forms.ts'
import { salaryNouns } from '../reader/reader-words.ts'
import type { Span } from '../reader/text-spans.ts'
import { everywhere, whole, words } from '../reader/wording.ts'
import { namesInQuestion } from './names-in-question.ts'

/** The kinds of rows that people ask for by their own words, and no category tells. `interest` is what was paid. */
export type AskedKind = RowsOfKind | 'interest earned' | 'deposits' | 'taken from savings'

export type KindInText = Span & {
  kind: AskedKind
  /** Whether it is said as what somebody did: "withdrew", "got paid". */
  isVerb: boolean
}

/** The first kind of rows that a text names, and where. A name of the ledger that holds such a word is none. */
export function askedKindIn(text: string, plan: PlanContext): KindInText | null {
  return askedKindsIn(text, plan).at(0) ?? null
}

/** All of them, in the order of the text. */
export function askedKindsIn(text: string, plan: PlanContext): KindInText[] {
  const lower = text.toLowerCase()
  const found: KindInText[] = kindWordings.flatMap(([kind, wording, isVerb = false]) =>
    Array.from(lower.matchAll(wording), ({ 0: said, index: at }) => {
      return { kind, isVerb, at, end: at + said.trimEnd().length }
    }),
  )
  // "How much Weihnachtsgeld did I get?"
  const bonuses = nameWords(lower).filter(({ word }) => namesBonus(word))
  found.push(...bonuses.map(({ at, end }) => ({ kind: 'bonus', isVerb: false, at, end }) as const))
  if (found.length === 0) return []
  const names = namesInQuestion(lower, text, plan).filter((name) => !isKindItself(name))
  // What is put somewhere is saved where it names the account: "put on the Tagesgeldkonto".
  const savings = names.filter(({ name }) => plan.accountKinds[name] === 'savings')
  const isMeant = ({ kind, at, end }: KindInText) =>
    kind !== 'savings' ||
    /savings/.test(lower.slice(at, end)) ||
    savings.some((account) => ontoIt.test(lower.slice(end, account.at)))
  const kinds: KindInText[] = []
  // Of two that begin at one place the longer one says more.
  for (const next of found.sort((one, other) => one.at - other.at || other.end - one.end)) {
    // "Paid towards the Car Loan" is a payment on that account.
    const isPartOfName = names.some(
      ({ kind, at, end }) =>
        at < next.end && next.at < end && !(kind === 'account' && paysAccount.has(next.kind)),
    )
    if (!isMeant(next) || isPartOfName || next.at < (kinds.at(-1)?.end ?? 0)) continue
    // "What have I pulled out of Rainy Day?" is no cash.
    const isFromSavings = next.kind === 'cash' && savings.length > 0 && !/\b(?:cash|atm)\b/.test(lower)
    kinds.push(isFromSavings ? { ...next, kind: 'taken from savings' } : next)
  }
  // "How much cash did I withdraw from savings?" says it twice.
  const isTaken = kinds.some(({ kind }) => kind === 'taken from savings') && !/\band\b/.test(lower)
  return isTaken ? kinds.filter(({ kind }) => kind !== 'cash') : kinds
}

/** The same question about rows of a kind: what narrows it, its time and its shape stay. */
export function worksheetOfKind(kind: AskedKind, worksheet: Worksheet): Worksheet {
  const { rows: _, metric, asCount, ...rest } = worksheet
  const isCounted = asCount === true || metric === 'count'
  return { ...rest, ...rowsOfAsked[kind], ...(isCounted && { asCount: true as const }) }
}

/** Which rows a kind is, and which way their money went. */
const rowsOfAsked: Readonly<Record<AskedKind, Pick<Worksheet, 'metric' | 'rows'>>> = {
  fees: { metric: 'debit', rows: 'fees' },
  interest: { metric: 'debit', rows: 'interest' },
  'interest earned': { metric: 'credit', rows: 'interest' },
  refunds: { metric: 'spend', rows: 'refunds' },
  'tax refunds': { metric: 'credit', rows: 'tax refunds' },
  deposits: { metric: 'income' },
  pay: { metric: 'credit', rows: 'pay' },
  salary: { metric: 'credit', rows: 'salary' },
  bonus: { metric: 'credit', rows: 'bonus' },
  'side income': { metric: 'credit', rows: 'side income' },
  cash: { metric: 'debit', rows: 'cash' },
  'card payments': { metric: 'debit', rows: 'card payments' },
  'loan payments': { metric: 'debit', rows: 'loan payments' },
  savings: { metric: 'credit', rows: 'savings' },
  'taken from savings': { metric: 'debit', rows: 'savings' },
}

/** Whether a kind is pay, or some of it. */
export function isPartOfPay(kind: AskedKind | undefined): boolean {
  return kind === 'pay' || kind === 'salary' || kind === 'bonus'
}

const paysAccount: ReadonlySet<AskedKind> = new Set(['card payments', 'loan payments', 'savings'])

const own = '(my|our|the)'
const some = '(any|some|more|much|my|our|the)'
const machine = '(the|an?)? (atms?|cash machines?|cashpoint|bank)'
const card = '(credit cards?|cards?|(\\S+ ){0,3}(visa|mastercard|amex|card))'

const onto = '(in|into|to|on|onto)'
const ontoIt = whole(`${onto} ${own}?`)
const putAway = `(move|moved|put|putting|take|took|bring|brought|transfer|transferred|send|sent|deposit|deposited|pay|paid|save|saved|add|added|set aside|went|goes|go) ${some}? (money)?`

const takeOut = `(take|took|taken|taking|move|moved|pull|pulled|withdraw|withdrew|withdrawn|transfer|transferred|bring|brought|borrow|borrowed) ${some}? (money|cash|anything|something)?`
const outOfSavings = `(out (of|from)|from) ${own}? savings( accounts?)?( ${onto} ${own}? checking( account)?)?`

/** What is earned beside the pay. */
export const sideIncome =
  '(freelance (\\S+ )?)?(?<!\\b(put|puts|putting|set|lay|laid) (\\S+ ){0,3})on the side|(side (jobs?|gigs?|hustles?|income|money|work|business)|freelance|freelancing)( (income|money|earnings|pay|payments?|work|jobs?|gigs?|clients?|stuff))?'

const kindWordings: readonly (readonly [AskedKind, RegExp, isVerb?: true])[] = [
  [
    'tax refunds',
    everywhere(
      '(income)? tax (refunds?|rebates?)',
      '(irs|hmrc|finanzamt) (refunds?|rebates?)',
      '((get|got|gotten|receive|received) )?(any|some|my|our)? (money|anything|something|much|it)? (tax(es)? back|back from (the|my|our)? (irs|hmrc|finanzamt|tax (office|authority|authorities)|taxes))',
      'refunds? (from|of|at) (the|my|our)? (irs|hmrc|finanzamt|tax (office|authority|authorities)|taxes)',
    ),
  ],
  ['refunds', everywhere('refunds?|money back|chargebacks?|reimbursements?|(?<!tax )returns')],
  [
    'refunds',
    everywhere(
      // What was not refunded is no refund.
      '(was|were|been|get|got|gotten)? (?<!(not|never|n.t|nt) )(refunded|reimbursed)',
      `(get|got|gotten|getting|receive|received|sent|give|gave|given|paid) ${some}? (money|anything|something|it)? back`,
      `${some}? (money|much|anything) (came|come|sent) back(?! out)`,
      '(return|returned|take back|took back) (anything|something|things|stuff|items?|it|that|them|those)',
      '(what|how much) (did|have) (i|we|they) (return|returned|refund|refunded|(take|send|sent|give|given) back)',
    ),
    true,
  ],
  ['fees', everywhere('((bank|banking|account|card) )?fees?|bank charges?')],
  // No sum of all spending went to the bank.
  ['fees', everywhere(`(pay|paid|give|gave) ${own} bank(?! (back|off|account|loan))`), true],
  [
    'interest earned',
    everywhere('(savings )?interest (income|earned|earnings|received)', 'savings interest'),
  ],
  ['interest', everywhere('(credit)? card interest', 'interest (charges?|paid|payments?)?')],
  [
    'bonus',
    everywhere(
      `((christmas|xmas|holiday|winter|summer|year-end|end of year|annual|yearly|performance) (and|or|plus)? )+bonus(es)?`,
      '(13th|thirteenth) (month(ly)?)? (salary|pay|paycheck|wage)',
    ),
  ],
  [
    'salary',
    everywhere(
      `((gross|net|take ?-?home|normal|usual|regular|monthly) )*(${salaryNouns}|payday|pay ?slips?)`,
      '((normal|usual|regular|monthly) )+pay',
      // Food is bought "to take home".
      '(?<!\\bto )(take|takes|took|taking) ?-?home',
    ),
  ],
  ['side income', everywhere(sideIncome)],
  ['pay', everywhere(`((the|my|our|gross|net|take ?-?home) )+pay`)],
  [
    'pay',
    everywhere(
      // "Which bills got paid?" is about no pay.
      `(?<=\\b(i|we|i.ve|we.ve|i.m|we.re)( \\S+)? )(get|got|gotten|getting|been|being) paid(?! back)`,
      '(was|were|am|are) (i|we) paid(?! back)',
    ),
    true,
  ],
  ['pay', everywhere(`${own} (employer|boss|company|work|job) (pay|pays|paid) (me|us)`), true],
  [
    'taken from savings',
    everywhere(`(${takeOut}|(went|gone|goes|came|come|comes)(?= out)) ${outOfSavings}`),
    true,
  ],
  ['taken from savings', everywhere(`(transfers?|withdrawals?) ${outOfSavings}`)],
  [
    'savings',
    everywhere(
      `(${putAway}|(?<=money )(came|comes)) (from ${own}? checking( account)?)? ${onto} ${own}? savings( accounts?)?( from ${own}? checking( account)?)?`,
      `${putAway}(?= ${onto} )`,
    ),
    true,
  ],
  ['savings', everywhere(`transfers? (${onto} ${own}? savings( accounts?)?)?`)],
  ['deposits', everywhere('deposits?')],
  ['deposits', everywhere('(was|were|get|got|been|is) deposited'), true],
  [
    'cash',
    everywhere(
      '(cash|atm|bank) withdrawals?|withdrawals?',
      `(cash|money) (from|out of|at) ${machine}`,
      'atms?(?! (fees?|charges?|surcharges?))|cash(?! (back|flow|balances?|app|register|machine))',
    ),
  ],
  [
    'cash',
    everywhere(
      // "Has the rent been taken out yet?" asks for no cash.
      `(?<!\\b(has|have) (?!.*\\b(cash|money|anything)\\b)(\\S+ ){1,3}been )(take|took|taken|taking|pull|pulled) ${some}? (cash|money|anything|something)? (back)? out( (of|from|at) ${machine})?`,
      `(get|got|gotten) ${some}? cash( (out of|from) ${machine})?`,
      `(?<=cash (did|have|do) (i|we) )get( (out of|off|from|at) ${machine})?`,
      `(withdraw|withdrew|withdrawn|withdrawing) ${some}? (cash|money)?( (out of|from|at) ${machine})?`,
      '(go|went|gone|been|use|used|visit|visited) (to)? (the|an?) atm',
    ),
    true,
  ],
  [
    'card payments',
    everywhere(
      '(credit)? card payments?',
      `payments? ((did|have)? (i|we))? (make|made|send|sent)? (to|towards?|on)(?= ${own}? ${card})`,
    ),
  ],
  [
    'card payments',
    everywhere(
      `(pay|paid|paying|put|send|sent) ( (off|down|towards?|to|into))+(?= ${own}? ${card})`,
      `(pay|paid|paying) (anything|something|money|extra) on(?= ${own}? ${card})`,
      `(went|goes|go|gone) towards?(?= ${own}? ${card})`,
      `(pay|paid|paying)(?= ${own} ${card}(?! (fees?|interest|company)))`,
    ),
    true,
  ],
  [
    'loan payments',
    everywhere(
      '((car|auto|student|personal) )?(loan|debt) (re)?payments?',
      `(re)?payments? (on|for|off|towards?|to) ${own} (\\S+ )?(loans?|debts?)`,
    ),
  ],
  [
    'loan payments',
    everywhere(
      `(pay|paid|paying|put|go|goes|went) (off|down|towards?|to|into|on|for)? ${own} (\\S+ )?(loans?|debts?)`,
    ),
    true,
  ],
]

const kindWord = words(
  'fees?|interest|refunds?|deposits?|withdrawals?|payments?|salary|wages?|paychecks?|charges?|cash|atm',
)

/** "Bank Fees" and a row called "Late Fee" are fees; "Payday Lounge" is a shop. */
function isKindItself({ kind, name }: { kind: string; name: string }): boolean {
  if (namesTax(name)) return true
  if (!kindWord.test(name)) return false
  if (kind === 'category') return taxonomyParentOf(name) !== name || isTaxonomyParent(name)
  return kind === 'merchant' && kindWord.test(nameWords(name).at(-1)?.word ?? '')
}
