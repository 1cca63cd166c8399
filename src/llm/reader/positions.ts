/** Which rows of a list are meant. */
export type Position = {
  kind: 'first' | 'last' | 'next' | 'previous' | 'smallest' | 'largest' | 'nth'
  /** Only `nth` begins further on: 1 for "the second". */
  start: number
  count: number
}
