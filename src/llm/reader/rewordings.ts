/** What people type, and the same in the words that the readers know. */
export type Rewording = readonly [said: RegExp, plain: string]

/** A text with each of them put in plain words, one after the other. */
export function reworded(text: string, rewordings: readonly Rewording[]): string {
  return rewordings.reduce((rest, [said, plain]) => rest.replace(said, plain), text)
}
