import { monthOf } from '../../bridge/days.ts'
import { today } from '../app-state.ts'
import { englishMonthLabel, uiMonthLabel } from '../texts/dates.ts'
import { fillTemplate } from '../texts/templates.ts'
import { englishTexts } from '../texts/text-tables.ts'
import { uiTexts } from '../texts/ui-language.ts'
import type { ScreenContext } from './screen-context.ts'

/** A question to begin with: in English as the chat is asked, and as the window shows it. */
type Starter = { ask: string; label: string }

type StarterKey = keyof typeof englishTexts.chat.starters

/** At most four questions that suit the screen. */
export function startersForContext(context: ScreenContext & { hasPlan: boolean }): Starter[] {
  const { starters } = englishTexts.chat
  // Of a month without rows there is nothing to tell.
  const keys = starterKeys(context).filter(
    (key) => context.hasMonthRows || !starters[key].includes('{month}'),
  )
  return keys.map((key) => ({
    ask: fillTemplate(starters[key], { month: englishMonthLabel(context.month) }),
    label: fillTemplate(uiTexts.chat.starters[key], { month: uiMonthLabel(context.month) }),
  }))
}

function starterKeys(context: ScreenContext & { hasPlan: boolean }): StarterKey[] {
  if (!context.hasRows) return ['whatCanYouDo', 'dataStaying', 'apy', 'emergencyFund']
  switch (context.tab) {
    case 'spending':
      if (!context.hasPlan) return ['mostOn', 'howMuchSpent', 'sensiblePlan', 'moneyOutVsSpending']
      // A month that is over has no days left.
      if (context.month < monthOf(today())) return ['overPlan', 'mostOn', 'moneyOutVsSpending']
      return ['overPlan', 'dayLeft', 'mostOn', 'moneyOutVsSpending']
    case 'transactions': {
      const aboutFiling = context.needsReview > 0 ? 'uncategorisedMatters' : 'rulesWork'
      return ['thisCharge', 'findAmazon', aboutFiling, 'largestPurchase']
    }
    case 'categories':
      return ['cardPaymentNotSpending', 'groupVsSubcategory', 'rulesWork', 'splitSharedBill']
    case 'analysis':
      return ['cashFlow', 'subscriptions', 'forecastWorkedOut', 'recurringBill']
    case 'habits':
      return ['cashRunway', 'scoreVsCredit', 'goodSavingsRate', 'cardUtilisation']
  }
}
