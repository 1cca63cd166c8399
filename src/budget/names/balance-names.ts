import { wordFile, wordFilesIn } from './word-files.ts'

/**
 * What a balance is called above its column: the usual word of each language, and all that is longer than one word. Shops
 * have names such as "Balans" and "Baki".
 */
export const balanceNames: readonly string[] = wordFilesIn('bank-words').flatMap((file) => {
  const [usual, ...others] = wordFile(file).get('h-balance') ?? []
  return [usual, ...others.filter((phrase) => !/^[\p{Script=Latin}\p{M}]+$/u.test(phrase))]
})
