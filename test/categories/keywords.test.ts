/*
 * Checks the keyword search that guesses a category from a merchant's text. classifyByKeywords
 * gives the category of the winning keyword, which may be a whole group, and keywordLeaf fits that
 * answer to the categories the ledger still has.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { taxonomy } from '../../src/budget/names/taxonomy.ts'
import { classifyByKeywords, keywordLeaf } from '../../src/categories/keywords.ts'

test('a merchant is told by whole words, the longest keyword first', () => {
  // Case, accents and repeated spaces make no difference, but word ends do: "Café Luna" matches
  // and "Cafétéria" does not. Signs can count too, as "BP #1234" is a fuel station and "BP 1234"
  // is nothing. Ticketmaster and Lenscrafters have twelve letters each, so their length cannot
  // settle which wins.
  for (const [text, category] of [
    ['UBER EATS 1234', 'Restaurants & Bars'],
    ['Uber   Trip', 'Ride Share'],
    ['Amazon Prime Video', 'Streaming'],
    ['Amazon Marketplace', 'Shopping'],
    ['Café Luna', 'Coffee Shops'],
    ['LUNA CAFÉ', 'Coffee Shops'],
    ['Cafétéria', 'Other'],
    ['Cafeteria Norte', 'Other'],
    ['Subway fare card', 'Public Transit'],
    ["Joe's Bar & Grill", 'Alcohol & Bars'],
    ['Sports Bar Downtown', 'Other'],
    ['BP #1234', 'Gas & Fuel'],
    ['BP 1234', 'Other'],
    ['PG&E WEB ONLINE', 'Gas & Electric'],
    ['my_taxi', 'Transportation'],
    ['INTERNET BPAY CITY RATES', 'Other'],
    ['INTERNET BILL PAY 0011 CITY RATES', 'Other'],
    ['HILLSIDE HEALTH CLUBS', 'Gym & Fitness'],
    ['HOME LOAN REPAYMENT 441209', 'Rent/Mortgage'],
    ['my_lyft ride', 'Ride Share'],
    ['Target', 'Shopping'],
    // Of keywords of one length, the order of their categories decides.
    ['Ticketmaster by Lenscrafters', 'Vision'],
    [' \t ', 'Other'],
  ] as const) {
    equal(classifyByKeywords(text), category, text)
  }
})

test('only categories that the ledger still has are given', () => {
  const all = new Set(taxonomy.map(({ name }) => name))
  const without = (...gone: string[]) => new Set([...all].filter((name) => !gone.includes(name)))
  // "Target" gives the group Shopping above, and here its leaf "Other Shopping". Without that leaf
  // the group itself is given, and without both "Other".
  for (const [text, known, category] of [
    ['Luna Cafe', all, 'Coffee Shops'],
    ['Luna Cafe', without('Coffee Shops'), 'Other Food & Dining'],
    ['Target', all, 'Other Shopping'],
    ['Target', without('Other Shopping'), 'Shopping'],
    ['Target', without('Other Shopping', 'Shopping'), 'Other'],
    ['Red Cross donation', all, 'Gifts'],
    ['City water', all, 'Other Bills'],
    ['Annual fee', all, 'Other Fees'],
    ['Qwerty', all, 'Other'],
  ] as const) {
    equal(keywordLeaf(text, known), category, text)
  }
})
