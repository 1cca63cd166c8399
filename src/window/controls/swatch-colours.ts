/** The colours that a person picks from, row by row. */
export const swatchColours = [
  ...['#ef4444', '#f97316', '#f59e0b', '#eab308', '#84cc16', '#22c55e'],
  ...['#10b981', '#14b8a6', '#06b6d4', '#0ea5e9', '#3b82f6', '#6366f1'],
  ...['#8b5cf6', '#a855f7', '#d946ef', '#ec4899', '#f43f5e', '#be123c'],
  ...['#7c3aed', '#0d9488', '#b8860b', '#8e6bbf', '#65a30d', '#854d0e'],
]

export const swatchesPerRow = 6
