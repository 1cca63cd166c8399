/** Stands in place of an answer when the chat model gave none that can be used. */
export const whichDataRefusalText =
  'I could not work out which of your data to look up. Ask with the month and what you want, for example "largest purchases in September 2026".'

/** Stands in place of a large figure for which the chat model asked no tool. */
export const guessingRefusalText =
  'I would be guessing at that number, so I will not give you one. Ask about a month, a category or a merchant and I will read it from your ledger.'

/** Stands in place of any figure for which the chat model could have looked into the ledger, and did not. */
export const notLookedUpText =
  'I did not look that up in your ledger, so I will not guess a figure. Ask with what and when, for example "largest purchases in August" or "spending on groceries last month".'
