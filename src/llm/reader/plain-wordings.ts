import { answersByText } from '../../budget/names/answers-by-text.ts'
import { buyingRewordings } from './plain-buying-words.ts'
import { moneyRewordings } from './plain-money-words.ts'
import { trendRewordings } from './plain-trend-words.ts'
import { reworded } from './rewordings.ts'

const all = [...trendRewordings, ...moneyRewordings, ...buyingRewordings]

/**
 * A question in the words and the order that the readers know. Others come from people who think in another language:
 * "how high is my rent", "how much money I have", "what have I left".
 */
export const inPlainWords = answersByText((question) => reworded(question, all))
