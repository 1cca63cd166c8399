/** The kinds of rows that people ask for by their own words, and no category tells. */
export type AskedKind =
  | 'fees'
  | 'interest'
  | 'interest earned'
  | 'refunds'
  | 'tax refunds'
  | 'deposits'
  | 'pay'
  | 'cash'
  | 'card payments'
  | 'loan payments'
