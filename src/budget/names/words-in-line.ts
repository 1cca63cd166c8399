import { foldForKey } from './merchant-key.ts'

/**
 * Makes the test whether a statement line has one of these words. `inside` holds parts of longer words, and scripts that
 * put no blank between two; a hyphen stands for whatever parts two words.
 */
export function wordsInLine(words: string, inside: string): (line: string) => boolean {
  const pattern = new RegExp(`(?<![\\p{L}\\p{N}])(?:${anyOf(words)})(?![\\p{L}\\p{N}])|${anyOf(inside)}`, 'u')
  return (line) => pattern.test(foldForKey(line))
}

function anyOf(words: string): string {
  return words
    .trim()
    .split(/\s+/)
    .map((word) => foldForKey(word).replaceAll('-', '[^\\p{L}\\p{N}]+'))
    .join('|')
}
