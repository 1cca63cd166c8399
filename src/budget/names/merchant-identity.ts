import { answersByLine, answerToLast } from './answers-by-text.ts'
import { cleanLine, foldForKey, keyOfLine, keyTokens, merchantKey } from './merchant-key.ts'
import { genericWords, leadingArticles, storeWords } from './merchant-key-words.ts'

export type MerchantIdentity = {
  key: string | null
  source: 'entity' | 'counterparty' | 'merchant' | 'line' | 'none'
}

type Text = string | null | undefined

/** Which merchant a row belongs to, from the surest of its texts that tells one. */
export function merchantIdentity(name: Text, merchant?: Text, entity?: Text): MerchantIdentity {
  const provider = entity?.trim() ?? ''
  if (isEntityKey(provider) && provider !== entityKeyPrefix) return { key: provider, source: 'entity' }

  const counterparty = provider.startsWith('cp:') ? keyOfText(provider.slice(3)) : null
  if (counterparty) return { key: counterparty, source: 'counterparty' }

  const ofMerchant = keyOfText(merchant)
  if (ofMerchant) return { key: ofMerchant, source: 'merchant' }

  const ofLine = keyOfText(name)
  return ofLine ? { key: ofLine, source: 'line' } : { key: null, source: 'none' }
}

const keyOfKnownLine = answersByLine((text) => merchantKey(text).key, 5_000)

function keyOfText(text: Text): string | null {
  return text ? keyOfKnownLine(text) : null
}

/** What opens the key of a merchant that the bank feed knows by an id of its own. */
const entityKeyPrefix = 'ent:'

/** Whether the key is a bank feed's own id and not made of words. */
export function isEntityKey(key: Text): boolean {
  return key?.startsWith(entityKeyPrefix) ?? false
}

/** The key of the merchant text, else of the statement line. */
export function firstMerchantKey(merchant: Text, name: Text): string | null {
  return keyOfText(merchant) ?? keyOfText(name)
}

/** Every key under which a rule may know the row: with and without store words, city and payment processor. */
export function candidateMerchantKeys(merchant: Text, name: Text): string[] {
  const texts = [merchant, name].filter((text) => !!text?.trim())
  return [...new Set(texts.flatMap((text) => keysOfText(text!)))]
}

// A preview of a rule asks for these of every row of the ledger, again at each pause in typing.
const keysOfText = answersByLine((text): readonly string[] => {
  const line = cleanLine(text)
  const { key, processor } = keyOfLine(line)
  return [
    key,
    keyOfLine(line, storeWords).key,
    keyOfLine(line, undefined, false).key,
    keyOfLine(line, storeWords, false).key,
    processor && (key ? `${processor} ${key}` : processor),
    key && olderKey(text, key),
  ].filter((each) => each !== null)
}, 20_000)

/** The key under which people's rules know a text from before these words were known to say nothing of the shop. */
function olderKey(text: string, key: string): string | null {
  if (/^kortk[oö]p\b/i.test(text)) return `kortkop ${key}`
  if (/^internet-(?:ü|u\u0308)berweisung\b/i.test(text)) return `internet uberweisung ${key}`
  const card = /(?<=\s)k\d(?=\s{1,9}\d\d\.\d\d\.\s{1,9}\d\d:\d\d\s*$)/i.exec(text)
  return card && `${key} ${card[0].toLowerCase()}`
}

/** The first word or two of a key that still tell the merchant, for a rule on all that starts with them. */
export function generalMerchantKey(key: Text): string | null {
  if (!key || isEntityKey(key)) return null
  const words = key.split(' ')
  const [first = '', second] = words
  if (second === undefined) return null
  const firstTwo = `${first} ${second}`
  if (leadingArticles.has(first)) return words.length >= 4 && !genericWords.has(second) ? firstTwo : null
  if (first.length >= 4 && !genericWords.has(first)) return first
  const tellsMerchant = !genericWords.has(first) || !genericWords.has(second)
  return words.length >= 3 && tellsMerchant ? firstTwo : null
}

/** The key of a merchant name that a person typed. Store words and cities stay in it: they were written on purpose. */
export function typedNameKey(name: string): string | null {
  return merchantKey(name, storeWords, false).key
}

/** The words of a statement line, all of them. */
export function descriptionWords(text: Text): readonly string[] {
  return wordsOfLine(text ?? '')
}

const wordsOfLine = answerToLast((line): readonly string[] => keyTokens(foldForKey(line), 'plain'))

/** Whether the key begins with the prefix, word for word. */
export function keyStartsWithWords(key: string, prefix: string): boolean {
  if (!key.startsWith(prefix)) return false
  return key.length === prefix.length || key[prefix.length] === ' ' || isUnspaced(prefix)
}

/** Whether the run stands among the words, one after the other. An empty run stands nowhere. */
export function containsWordRun(words: readonly string[], run: readonly string[]): boolean {
  return (
    run.length > 0 && words.some((_, start) => run.every((word, at) => holdsWord(words[start + at], word)))
  )
}

function holdsWord(text: string | undefined, word: string): boolean {
  return text === word || (text !== undefined && isUnspaced(word) && text.includes(word))
}

/** Whether a text ends in a script that puts no blank behind a word: there the town follows a shop's name at once. */
export function isUnspaced(text: string): boolean {
  return unspacedEnd.test(text)
}

const unspacedEnd =
  /[\p{Script_Extensions=Han}\p{Script_Extensions=Hiragana}\p{Script_Extensions=Katakana}]$/u
