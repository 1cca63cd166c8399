import { balanceNames } from '../../budget/names/balance-names.ts'
import { bankPhrases } from '../../budget/names/bank-words.ts'
import { headerSays } from '../../budget/names/header-meanings.ts'
import { pdfPhrases, pdfWordPattern, phrasePattern } from './pdf-word-pattern.ts'

// What the lines of a statement say besides its transactions, in the words of the banks.

/** Of two phrases that begin alike, the longer one is what stands there. */
const startWith = (phrases: readonly string[]) =>
  pdfWordPattern(phrases.toSorted((a, b) => b.length - a.length).join(), 'start')
const totals = pdfPhrases(bankPhrases('balance-line')).filter((phrase) => !headerSays(phrase, 'balance'))

/** The start of a line that tells a total: no balance of the account. */
export const totalLabel = startWith([...totals, 'übertrag', 'uebertrag', 'vortrag'])

/** Stands in the label of a total, wherever it is written. */
export const totalWord = pdfWordPattern([...totals, 'balance'].join())

/** The start of a line that tells a balance or a total. A "balance transfer" is a payment. */
export const balanceLabel = startWith([
  ...pdfPhrases([
    ...balanceNames.filter((name) => name !== 'balance'),
    ...['balance-open', 'balance-close', 'balance-line'].flatMap(bankPhrases),
  ]),
  ...['balance(?! transfer)', '(?:übertrag|uebertrag)(?! (?:auf|an|von|aus|zu))'],
])

/** The start of the title of a list of payments that are not booked yet. */
export const pendingTitle = phrasePattern(['pending', 'status-pending'], 'start')

/** The same for payments that never came about. */
export const failedTitle = phrasePattern(['status-failed'], 'start')

/** The labels that are names as well: a word alone, and a shoe shop. */
export const labelOrName = /^\s*(?:\S+|new balance)\s*$/i

/** What may follow such a label. Anything else makes it a name: a petrol station, a shoe shop. */
export const labelEnding = phrasePattern(['t-after-total'], 'start')

/** Numbered pages. */
export const pageNumberLine =
  /(?<![\p{L}\p{N}])(?:p\.\s?\d+\s?\/\s?\d+\s*$|\d+\s?\/\s?\d+\s?(?:ページ|頁|页|페이지)|(?:seite|page|pagina|blatt|sida|side|página|strona|страница|стр\.?)\s*:?\s*\d+\s*(?:\/|von|of|de|van|di|av|sur|z|из)\s*\d+|(?:seite|page|pagina|blatt)\s+\d+\s*$)/iu

/** What stands at the foot of a page. */
export const footerWords = pdfWordPattern(
  String.raw`continued on, fortsetzung auf, fortsetzung siehe, suite au verso, (?:telefon|telephone|phone|tel\.|fax)\s*:?\s*[\d+(]*,
  e-?mail, www\.*, https?:\/\/*, webseite, website, postfach, postboks, handelsregister, registered office, ust-?id,
  vat no, vat reg, sitz der gesellschaft`,
)

/** What only a card statement says. */
export const cardStatementWords = phrasePattern(['t-card-statement', 't-card-due'])

/** What a card statement says, be it below its transactions. */
export const cardDue = phrasePattern(['t-card-due'])

/** What a card statement says, and an advertisement on the statement of an account as well. */
export const cardWords = pdfWordPattern(
  // Any card ends in some digits.
  pdfPhrases(bankPhrases('credit-card'))
    .filter((phrase) => !phrase.includes('ending'))
    .join(),
)

/** These print on cards of any kind, and one is an everyday word in Swedish. */
export const cardBrands = pdfWordPattern('*mastercard*, visa, *american express*, amex')

/** What the statement of an account says. */
export const accountStatementWords = phrasePattern(['t-account-statement'])

/** The heading of a section that holds payments to a card. "Credit card" and "Payment due" head none. */
export const paymentSectionWords =
  /^(?:(?:ihre )?(?:zahlungen|einzahlungen|gutschriften|rückzahlungen)|(?:your )?(?:payments?|credits?)|(?:vos )?(?:paiements|remboursements)|(?:uw )?betalingen|(?:i tuoi )?pagamenti)(?=\W*$|\W+(?:and|und|et|en|e|received|made|to|an|à|aan)(?!\p{L})|\s*[&/,:(-])/iu

/** The heading of a section that holds what was bought. */
export const purchaseSectionWords = pdfWordPattern(
  `*transaktionen*, *transactions*, ^purchase$, *purchases*, *ums(?:ä|a|ae)tze*, *achats*, *aankopen*, *einkäufe*, *new charges*,
  *neue *, *charges, *bezüge*, *acquisti*, *compras*`,
)

/** The heading of a part of an account's statement that holds money in alone. */
export const moneyInSection =
  /^(?:deposits|deposits (?:and|&) (?:other )?(?:credits|additions)|(?:other )?credits|gutschriften|eingänge|crédits|abonos|accrediti|bijschrijvingen)(?:\W*continued\W*)?:?$/iu

/** The heading of a part that holds money out alone. */
export const moneyOutSection =
  /^(?:(?:(?:atm|electronic|other|cash|online|card|debit card|atm (?:and|&) debit card) )?withdrawals(?: (?:and|&) (?:other )?(?:debits|subtractions))?|(?:other )?debits|checks(?: paid)?|(?:service )?fees|electronic payments|belastungen|ausgänge|débits|cargos|addebiti|afschrijvingen)(?:\W*continued\W*)?:?$/iu

/** What a card prints below its transactions, without a day. */
export const cardFacts = phrasePattern(['t-card-facts'], 'start')

/** The start of a line with what a card charges itself, which often has no day. */
export const cardCharge = pdfWordPattern(
  String.raw`interest charged?, interest on, interest at, (?:soll)?zinsen, intérêts, rente over, interessi, intereses,
  (?:foreign transaction|late payment|late|annual|cash advance|balance transfer) fee, \p{L}*gebühr(?:en)?, \p{L}*entgelt, frais,
  commissione, imposta di bollo`,
  'start',
)

/** The heading of a table of points. */
export const rewardsHeading = phrasePattern(['t-points'])

/** What a statement of securities says. */
export const investmentWords = phrasePattern(['t-securities'], undefined, 'giu')
