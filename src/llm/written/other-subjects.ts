import { monthNamePattern } from '../reader/month-words.ts'
import { words } from '../reader/wording.ts'
import { onlyEnglish, whatToAsk } from './small-talk.ts'

/** Turns away a short question that has nothing to do with money; null when it may have. */
export function outOfScopeReply(question: string, { hasRows }: { hasRows: boolean }): string | null {
  const text = question.trim()
  // What is about the person can be about their money in words that no list holds.
  const isPlain = /^[\w ,.'’!?;:()-]{1,80}$/.test(text) && text.split(/\s+/).length <= 12
  if (!isPlain || /\d/.test(text) || aboutMoney.test(text) || ownAffairs.test(text)) return null
  return `I only answer questions about money, from your own ledger. ${whatToAsk(hasRows)}`
}

const ownAffairs = words(
  "i|i'm|im|i've|me|my|mine|we|we're|our|ours|us|this|that|it|those|these|anything|something",
  // "What stands out?" is about the month, "what's the capital of France" is not.
  "what(?!('s| is| was) (the|an?)\\b)|whats(?! (the|an?)\\b)",
  'today|yesterday|tomorrow|day|days|week|weekend|month|year|quarter|now|lately|recently|usual|usually|normal',
  monthNamePattern,
)
const aboutMoney = words(
  'money|cash|spend|spent|spending|budgets?|plan|save|saved|saving|savings|invest\\w*|stocks?|etfs?|funds?|bonds?|crypto|bitcoin',
  'tax|taxes|income|salary|wages?|paychecks?|pay|paid|payments?|debts?|loans?|mortgages?|rent|credit|cards?|banks?|banking|accounts?',
  'balances?|interest|rates?|apr|apy|fees?|charges?|transactions?|statements?|merchants?|shops?|stores?|subscriptions?|bills?',
  'net worth|retire\\w*|pensions?|401k?|ira|hsa|fsa|roth|insurance|deductible|premiums?|portfolio|dividends?|inflation|expenses?|costs?|prices?',
  'refunds?|deposits?|withdraw\\w*|transfers?|emergency fund|grocer\\w*|dining|restaurants?|coffee|fuel|utilities|worth|afford|owed?',
  'dollars?|euros?|yen|pounds?|buy|bought|purchases?|sell|sold|shares?|holdings?|receipts?|invoices?|csv|import\\w*|export\\w*',
  '(sub)?categor\\w*|groups?|difference|rules?|how much|how many|total|average|largest|biggest|expensive|cheap\\w*|compared?|versus|vs|financ\\w*|lease|credit score',
  'app|application|modes?|themes?|dark|light|windows?|buttons?|fonts?|keyboard|shortcuts?|password|print\\w*|search|undo|version|updates?|linux|mac|phone|tablet|sync\\w*|delete|reset|languages?',
  'orvel|screens?|settings?|sidebar|ledger|file|files|backups?|sample|runway|goals?|net|gross',
)

// Words that a question in English does not have, of the languages next to it.
const otherWords = words(
  'ich|wie|viel|wieviel|habe|haben|mein|meine|meinen|für|nicht|letzten|letzter|monat|ausgegeben|danke|bitte|geht',
  "combien|dépensé|j'ai|mes|pour|mois|merci|bonjour|est-ce|quel|quelle",
  'cuánto|cuanto|gasté|gaste|gracias|hola|mis|este mes|dinero|quanto|speso|grazie|ciao|gastei|obrigado|obrigada',
  'hoeveel|heb|ik|mijn|uitgegeven|bedankt|hur|mycket|jag|tack',
)

// "Ciao! How much did I leave at Da Enzo?" asks in English.
const asksInEnglish = words('how much|how many|how often|what|when|where|which|why|who|did|does|show')

/** Says so when a question is in another language; null for all else. */
export function otherLanguageReply(question: string): string | null {
  const isOther =
    (otherWords.test(question) && !asksInEnglish.test(question)) ||
    (/\p{L}/u.test(question) && !/\p{Script=Latin}/u.test(question))
  if (!isOther) return null
  return /[ぁ-ヶ]/.test(question) ? `${onlyEnglishInJapanese}\n\n${onlyEnglish}` : onlyEnglish
}

/** The window speaks Japanese, and who asks in it may not read the other reply. */
const onlyEnglishInJapanese =
  '質問は英語で入力してください。お店、口座、カテゴリの名前は、日本語のままで読み取れます。'
