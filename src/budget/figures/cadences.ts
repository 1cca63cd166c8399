/** How each cadence, in small letters, is told behind a price, and how many charges of it a year has. */
export const cadences: ReadonlyMap<string, { words: string; aYear: number }> = new Map([
  ['weekly', { words: 'a week', aYear: 52 }],
  ['biweekly', { words: 'every two weeks', aYear: 26 }],
  ['semimonthly', { words: 'twice a month', aYear: 24 }],
  ['monthly', { words: 'a month', aYear: 12 }],
  ['quarterly', { words: 'a quarter', aYear: 4 }],
  ['yearly', { words: 'a year', aYear: 1 }],
])
