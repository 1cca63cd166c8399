import { uiTexts } from './texts/ui-language.ts'

/** The five screens, in the order of the sidebar. */
export const pageTabs = ['spending', 'transactions', 'categories', 'analysis', 'habits'] as const

export type PageTab = (typeof pageTabs)[number]

/** The screens that show one month, which the header lets the person pick. */
export const monthTabs: readonly PageTab[] = ['spending', 'transactions', 'analysis']

export function tabLabel(tab: PageTab): string {
  return uiTexts.shell.tabs[tab]
}
