/*
 * Picks one of five screens by the tab of the given place and hands it the month, callbacks and
 * place details that it needs. It keeps no state: each move goes up through `onGo`, and the screen
 * changes when a new place comes back down as a prop.
 */
import { memo } from 'react'
import { askChat } from './chat/rail.ts'
import type { Place, Way } from './place.ts'
import { AnalysisScreen } from './screens/analysis/AnalysisScreen.tsx'
import { CategoriesScreen } from './screens/categories/CategoriesScreen.tsx'
import { HabitsScreen } from './screens/habits/HabitsScreen.tsx'
import { SpendingScreen } from './screens/spending/SpendingScreen.tsx'
import { TransactionsScreen } from './screens/transactions/TransactionsScreen.tsx'

/** The screen of the place where the person is. It draws again only when one of these changes. */
export const CurrentScreen = memo(function CurrentScreen(props: {
  place: Place
  month: string
  onMonth(month: string): void
  /** Whether the ledger holds no row at all. */
  isLedgerEmpty: boolean
  onGo(way: Way): void
  onImport(): void
}) {
  // `memo` compares the props by identity, so a callback that the parent makes anew on each draw
  // would make this draw again too.
  const { place, month, onMonth, isLedgerEmpty, onGo, onImport } = props
  switch (place.tab) {
    case 'spending':
      // A move is either a word, such as 'transactions', or an object that names one category.
      return (
        <SpendingScreen
          month={month}
          onOpenCategory={(categoryId, name) => onGo({ categoryId, name })}
          onImport={onImport}
          onAsk={askChat}
          onManageCategories={() => onGo('categories')}
          onViewAll={() => onGo('transactions')}
        />
      )
    case 'transactions':
      return (
        <TransactionsScreen
          month={month}
          onMonth={onMonth}
          isLedgerEmpty={isLedgerEmpty}
          focusCategory={place.focusCategory}
          onClearFocus={() => onGo('allRows')}
          reviewRequest={place.reviewRequest}
        />
      )
    case 'categories':
      return <CategoriesScreen month={month} />
    case 'analysis':
      return <AnalysisScreen month={month} onGo={onGo} />
    // The one screen here that takes no month.
    case 'habits':
      return <HabitsScreen />
  }
})
