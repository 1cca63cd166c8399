export type Fields = Record<string, unknown>

/** Whether a value that came from outside has fields to look at: it is no list and no bare text or number. */
export function isFields(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
