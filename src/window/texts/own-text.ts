/** The text of that name, and nothing that every object has: a person may call a category "constructor". */
export function ownText(texts: Readonly<Record<string, string>>, name: string): string | undefined {
  return Object.hasOwn(texts, name) ? texts[name] : undefined
}
