/**
 * A pattern that finds any of these words, in any letter case. They are parted by commas and hold for whole words; a
 * star before or after one lets letters stand there. `start` holds them to the start of the text.
 */
export function wordPattern(words: string, place: 'anywhere' | 'start' = 'anywhere', flags = 'iu'): RegExp {
  const parts = words
    .split(',')
    .map((word) => word.trim())
    .filter(Boolean)
    .map((word) => {
      const body = word.replace(/^\*|\*$/g, '').replaceAll(' ', '\\s+')
      return `${word.startsWith('*') ? '' : '(?<![\\p{L}\\p{N}])'}(?:${body})${word.endsWith('*') ? '' : '(?![\\p{L}\\p{N}])'}`
    })
  return new RegExp(`${place === 'start' ? '^\\s*' : ''}(?:${parts.join('|')})`, flags)
}
