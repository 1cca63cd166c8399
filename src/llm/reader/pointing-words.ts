import { whole, words } from './wording.ts'

/** What stands for something that was told. */
const pointers = 'it|that|this|them|they|those|these'

/** "How much is that a year?" */
export const pointing: RegExp = words(pointers)

/** The same, or a place: "what did I buy there?" */
export const pointingOrThere: RegExp = words(pointers, 'there')

/** Nothing but that: what is asked for in "a quarter of it". */
export const pointerAlone: RegExp = whole(pointers)
