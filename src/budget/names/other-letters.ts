import { displayMerchant } from './display-name.ts'
import { joinWithAnd } from './joined-names.ts'
import { nameInAnswer } from './name-in-answer.ts'

/**
 * Why a name in Latin letters may not be found among merchants, given the newest first: banks in Japan or Greece write them
 * in letters of their own. Empty where most stand in Latin ones.
 */
export function otherLettersNote(name: string, merchants: readonly string[]): string {
  const others = merchants.filter((merchant) => !latin.test(merchant))
  if (!latin.test(name) || others.length * 2 < merchants.length || others.length === 0) return ''
  const examples = others.slice(0, 2).map((merchant) => nameInAnswer(displayMerchant(merchant) || merchant))
  return `Your bank writes most shops in other letters, for example ${joinWithAnd(examples)}. Try the name in those.`
}

const latin = /\p{Script=Latin}/u
