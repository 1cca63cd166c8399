/*
 * Gathers the texts of the window into one object for each language, grouped by the part of the
 * window that shows them. The English object also gives the type that the Japanese one has to fit,
 * so a view can read the same group and name whichever of the two is in force. `ui-language.ts`
 * picks between them by language code.
 */
import { japaneseCategoryNames } from '../../bridge/category-names-ja.ts'
import { withWholePhrases } from '../../bridge/whole-phrases.ts'
import { analysis } from './en/analysis.ts'
import { categories } from './en/categories.ts'
import { categoryNames } from './en/category-names-en.ts'
import { chat } from './en/chat.ts'
import { common } from './en/common.ts'
import { habits } from './en/habits.ts'
import { help } from './en/help.ts'
import { imports } from './en/imports.ts'
import { settings } from './en/settings.ts'
import { shell } from './en/shell.ts'
import { spending } from './en/spending.ts'
import { transactions } from './en/transactions.ts'
import { analysis as analysisJa } from './ja/analysis.ts'
import { categories as categoriesJa } from './ja/categories.ts'
import { chat as chatJa } from './ja/chat.ts'
import { common as commonJa } from './ja/common.ts'
import { habits as habitsJa } from './ja/habits.ts'
import { help as helpJa } from './ja/help.ts'
import { imports as importsJa } from './ja/imports.ts'
import { settings as settingsJa } from './ja/settings.ts'
import { shell as shellJa } from './ja/shell.ts'
import { spending as spendingJa } from './ja/spending.ts'
import { transactions as transactionsJa } from './ja/transactions.ts'

/** Every English word of the window. The chat is asked in English, so its questions come from here too. */
export const englishTexts = {
  shell,
  spending,
  transactions,
  categories,
  analysis,
  habits,
  chat,
  imports,
  common,
  settings,
  help,
  categoryNames,
}

/** One whole table for each language: the compiler refuses a Japanese table that lacks a text. */
export type UiTextTable = typeof englishTexts

/**
 * Keep the groups the same as in `englishTexts`; a new group needs an entry in both objects. The
 * Japanese tables go through `withWholePhrases` once, as the module loads, so views that read them
 * later need not call it.
 */
export const japaneseTexts: UiTextTable = withWholePhrases({
  shell: shellJa,
  spending: spendingJa,
  transactions: transactionsJa,
  categories: categoriesJa,
  analysis: analysisJa,
  habits: habitsJa,
  chat: chatJa,
  imports: importsJa,
  common: commonJa,
  settings: settingsJa,
  help: helpJa,
  categoryNames: japaneseCategoryNames,
})
