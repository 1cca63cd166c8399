/** The shop that a bank names in a field of its own within the description; empty when there is none. */
export function merchantNameFromDescription(description: string): string {
  return /(?:^|;)\s*merchant name:([^;]*)/i.exec(description)?.[1].trim() ?? ''
}
