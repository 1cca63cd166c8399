/** What went wrong, in words: anything can be thrown, not only an error. */
export function errorMessage(error: unknown): string {
  return error instanceof Error ? error.message : String(error)
}
