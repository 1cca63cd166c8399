/** A text that depends on a count; both forms may show it as {n}. */
export type PluralForms = { one: string; many: string }

export type TemplateValues = Readonly<Record<string, string | number | null | undefined>>

/** The text with its {placeholders} filled in. One without a value stays as it is written. */
export function fillTemplate(text: string, values: TemplateValues): string {
  // One pass, by function: a merchant's name may itself hold {n} or $&.
  return text.replace(/\{(\w+)\}/g, (placeholder, name) =>
    Object.hasOwn(values, name) ? String(values[name] ?? placeholder) : placeholder,
  )
}

/** The form for this count, filled in. A value named `n` is shown in place of the count. */
export function pluralize(forms: PluralForms, count: number, values: TemplateValues = {}): string {
  return fillTemplate(count === 1 ? forms.one : forms.many, { n: count, ...values })
}

/** The text before and after a placeholder, so that a control can stand in its place. */
export function splitTemplate(text: string, name: string): [before: string, after: string] {
  const placeholder = `{${name}}`
  const at = text.indexOf(placeholder)
  return at < 0 ? [text, ''] : [text.slice(0, at), text.slice(at + placeholder.length)]
}

/** Sentences behind each other, those left out that are empty. Japanese has no blank between them. */
export function joinSentences(...sentences: readonly (string | false | null | undefined)[]): string {
  return sentences.filter(Boolean).join(' ').replaceAll('。 ', '。')
}
