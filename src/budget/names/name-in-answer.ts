/**
 * A name of the ledger as an answer writes it. Answers are Markdown, and whoever sends a payment chooses its text: as it
 * stands it could put a link or a bold word into the answer, or move the cells of a table.
 */
export function nameInAnswer(name: string): string {
  return name
    .replaceAll('|', '/')
    .replaceAll('`', "'")
    .replace(/\](?=[([:])/g, '] ')
    .replaceAll('*', ' *')
    .replaceAll('<', '< ')
    .replace(/\s+/g, ' ')
    .trim()
}
