/*
 * Stores a handful of expenses, several under German or Japanese shop names, and checks that
 * English wording finds the right merchant or none at all.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { shopsThatSay, shopsTranslated } from '../../../src/llm/worksheet/shops-by-meaning.ts'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { openFreshLedger } from '../../budget/fresh-ledger.ts'

openFreshLedger()

test('a shop is known by what its name, or its line, says in another language', () => {
  // A lone entry leaves name undefined, so it falls back to the merchant.
  for (const [merchant, name = merchant] of [
    ['Spielwaren König'],
    ['Weihnachtsmarkt Freiburg'],
    ['Schmittenhöhebahn'],
    ['Ärzte ohne Grenzen'],
    ['Edeka', 'EDEKA FREIBURG'],
    ['Penny', 'PENNY FREIBURG'],
    ['旅館あじさい', '箱根湯本 旅館あじさい'],
    ['小田急電鉄', '小田急電鉄 ロマンスカー'],
    ['鳥貴族'],
    ['Hertz', 'HERTZ RENT A CAR'],
  ])
    storeRow({ merchant, name, amount: -10, type: 'expense' })
  // The rest element is empty for the last two rows, which therefore expect an empty list.
  for (const [said, ...shops] of [
    ['the toy shop', 'Spielwaren König'],
    ['cable car', 'Schmittenhöhebahn'],
    ['doctors without borders', 'Ärzte ohne Grenzen'],
    ['Hakone ryokan', '旅館あじさい'],
    ['the Romance Car train', '小田急電鉄'],
    ['the yakitori place', '鳥貴族'],
    // The town stands beside many, and "the shop" is any.
    ['Freiburg'],
    ['the shop'],
  ])
    deepEqual(shopsThatSay(said), shops, said)
  deepEqual(shopsTranslated('and on the Christmas market, by card', 2), ['Weihnachtsmarkt Freiburg'])
  // HERTZ RENT A CAR and a toy shop are both stored, yet merely mentioning rent and toys must not
  // pick either.
  deepEqual(shopsTranslated('how much was the rent, and the toys?', 2), [])
})
