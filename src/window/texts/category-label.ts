import { ownText } from './own-text.ts'
import { uiTexts } from './ui-language.ts'

/**
 * How a category is called on screen. The ledger stores the built-in ones under their English names; one that the
 * person named keeps its name. What goes back to the main process is always the stored name.
 */
export function categoryLabel(name: string | null | undefined): string {
  if (!name) return ''
  return ownText(uiTexts.categoryNames, name) ?? name
}
