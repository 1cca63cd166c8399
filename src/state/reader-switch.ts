import { createJsonFile } from './json-file.ts'

/** What the person did with the file of the checking model that came before the reader. */
type OldCheckerAnswer = 'removed' | 'kept'

/** Keys of other versions stay in it. */
const switchFile = createJsonFile('rewriter.json')

/** Whether a model reads messages beside the rules: yes, unless the person switched it off. */
export function isReaderEnabled(): boolean {
  const { enabled, explicit = true } = switchFile.read()
  return !(enabled === false && explicit === true)
}

/** Changes the switch from now on, as the person's own choice. Gives false when that could not be saved. */
export function setReaderEnabled(enabled: boolean): boolean {
  return switchFile.write({ ...switchFile.read(), enabled, explicit: true })
}

/** The answer to the one-time note about the old file, or null while there is none. */
export function oldCheckerAnswer(): OldCheckerAnswer | null {
  const { oldCheckerNote } = switchFile.read()
  return oldCheckerNote === 'removed' || oldCheckerNote === 'kept' ? oldCheckerNote : null
}

/** Stores that answer. */
export function setOldCheckerAnswer(answer: OldCheckerAnswer) {
  switchFile.write({ ...switchFile.read(), oldCheckerNote: answer })
}
