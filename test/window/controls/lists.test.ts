/*
 * Checks, without a browser, what the pickers offer and how typing narrows it. Options are first
 * built from categories or countries. Then filterOptions keeps and orders those that fit, and
 * optionRuns cuts them into runs under their headings. The language of the window is shared by
 * these tests, so one that turns it to Japanese has to turn it back.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { test } from 'node:test'
import { moneyStyle } from '../../../src/budget/money/money-style.ts'
import { listedCategories } from '../../../src/payloads/listed-categories.ts'
import { categoryOptions } from '../../../src/window/controls/category-options.ts'
import { filterOptions, optionRuns } from '../../../src/window/controls/dropdown-options.ts'
import { flagForCurrency } from '../../../src/window/controls/flags.ts'
import { readingOf } from '../../../src/window/controls/japanese-sounds.ts'
import { regionOptions } from '../../../src/window/controls/region-options.ts'
import { setUiLanguage, uiTexts } from '../../../src/window/texts/ui-language.ts'
import { openFreshLedger } from '../../budget/fresh-ledger.ts'

openFreshLedger()

/**
 * The colour is made from the id, so an option shows in its colour which category it came from.
 */
const category = (id: number, name: string, parentId: number | null = null, isArchived = false) => ({
  id,
  name,
  parentId,
  color: `#${id}`,
  isArchived,
})
/**
 * Three of these are not to be offered: the archived group 4, its live child 5 and the archived
 * child 6. The name toString is also that of a method which plain objects inherit, so a careless
 * lookup by name would find the method.
 */
const categories = [
  category(1, 'Food & Dining'),
  category(2, 'Gifts'),
  category(3, 'Groceries', 1),
  category(4, 'Old group', null, true),
  category(5, 'Child of the old group', 4),
  category(6, 'Old child', 1, true),
  category(7, 'toString', 1),
]

test('a picker offers live categories under their groups', () => {
  const values = (choice = {}) => categoryOptions(categories, choice).map(({ value }) => value)
  deepEqual(values(), ['1', '3', '7', '2'])
  // A group without subcategories can be picked itself.
  deepEqual(values({ leavesOnly: true, none: 'None' }), ['', '3', '7', '2'])
})

test('a stored English name finds a category in a Japanese window', () => {
  setUiLanguage('ja')
  const options = categoryOptions(categories, { leavesOnly: true })
  // The labels were written when the options were built and stay Japanese after this.
  setUiLanguage('en')
  const [groceries] = options
  deepEqual(
    { ...groceries, label: '', group: '' },
    {
      value: '3',
      label: '',
      group: '',
      color: '#3',
      storedName: 'Groceries',
      storedGroup: 'Food & Dining',
      keywords: [],
    },
  )
  // The label was blanked above, so that the comparison does not depend on the translation. Here
  // it only has to be free of Latin letters.
  equal(/[a-z]/i.test(groceries.label), false)
  deepEqual(filterOptions(options, ' grocer '), [groceries])
})

test('a filter finds labels, headings and keywords, and the headings stay over what is left', () => {
  const options = categoryOptions(categories)
  const left = (typed: string) =>
    optionRuns(filterOptions(options, typed)).map((run) => [
      run.heading,
      run.start,
      run.options.map(({ label }) => label),
    ])
  // The second value is the place of a run's first option in the whole filtered list. Three
  // options come before Gifts, so its run starts at 3.
  const food = ['Food & Dining', 0, ['Food & Dining', 'Groceries', 'toString']]
  deepEqual(left(''), [food, ['Gifts', 3, ['Gifts']]])
  // The heading fits, so the options under it stay, even those whose own names do not fit.
  deepEqual(left('DINING'), [food])
  deepEqual(left('nothing'), [])
})

test('what is typed finds the category of that name first, then names, then other words for it', () => {
  const options = () => categoryOptions(listedCategories(), { leavesOnly: true })
  // Only the first match is compared. The name Streaming does not hold "subscr", so it is found
  // through other words.
  const first = (typed: string) => filterOptions(options(), typed)[0]?.storedName
  for (const [typed, name] of [
    ['gifts', 'Gifts'],
    ['Other', 'Other'],
    ['car', 'Car Payment'],
    ['repair', 'Home Maintenance'],
    ['cash', 'Withdrawal'],
    ['subscr', 'Streaming'],
    // No petrol, and no care.
    ['pet', 'Other Shopping'],
    ['pets', 'Other Shopping'],
    ['health', 'Other Healthcare'],
    ['bus', 'Public Transit'],
    ['subway', 'Public Transit'],
    ['pub', 'Alcohol & Bars'],
    ['gift', 'Gifts'],
    ['milk', 'Groceries'],
    ['netflix', 'Streaming'],
    // No services.
    ['ice', 'Other Food & Dining'],
  ]) {
    equal(first(typed), name, typed)
  }
})

test('a Japanese name is found by its signs, by how it is read, and by both while it is typed', () => {
  setUiLanguage('ja')
  // The language is turned back even when a check fails, or the tests after this one would run in
  // Japanese.
  try {
    const options = categoryOptions(listedCategories(), { leavesOnly: true })
    // A row holds the stored name and then ways to type it: in signs, in kana, in half-width kana
    // or in Latin letters by two spellings, such as sho and syo. In しょくりょうh the last sound is only
    // half typed.
    for (const [name, ...typed] of [
      ['Gifts', '贈り物', 'Gifts', 'おくりもの', 'okurimono'],
      ['Streaming', 'サブスク', 'さぶすく', 'ｻﾌﾞｽｸ'],
      ['Groceries', '食料品', 'しょくりょうひん', 'shokuryouhin', 'syokuryouhin', 'しょくりょうh'],
      ['Parking', '駐車場', 'ちゅうしゃじょう', 'chuushajou', 'tyuusyazyou'],
      ['Coffee Shops', 'コーヒー', 'コ-ヒ-', 'ko-hi-'],
      ['Public Transit', '電車', 'densha'],
      ['Other Shopping', 'ペット', 'pet', 'petto'],
      ['Hair & Beauty', '美容院', 'びよういん', 'biyouin'],
      ['Doctor', '病院', 'びょういん', 'byouin'],
    ]) {
      for (const text of typed) equal(filterOptions(options, text)[0]?.storedName, name, text)
    }
    // A reading that still held a Chinese character could not be found by its sound, so the list
    // of such names has to be empty.
    deepEqual(
      Object.values(uiTexts.categoryNames).filter((name) => /\p{Script=Han}/u.test(readingOf(name))),
      [],
    )
  } finally {
    setUiLanguage('en')
  }
})

test('whole words come before their beginnings, and names before other words that fit as well', () => {
  const options = [
    ...['Carpets', 'Petrol', 'Rabbits', 'My pet', 'Shopping', 'Pet shop', 'Pet'].map((label) => ({ label })),
    { label: 'Fuel', keywords: ['petrol'] },
    { label: 'Animals', keywords: ['pet'] },
    { label: 'Food', keywords: ['for a pet'] },
  ].map((option) => ({ value: option.label, ...option }))
  // Pet is the whole name, Animals has it as a whole keyword, and Petrol only begins with it.
  // Carpets holds it inside a word and drops out.
  deepEqual(
    filterOptions(options, ' PET').map(({ label }) => label),
    ['Pet', 'Pet shop', 'Animals', 'My pet', 'Petrol', 'Food', 'Fuel'],
  )
})

test('countries are sorted by name, and found by their money', () => {
  const regions = [moneyStyle('US'), moneyStyle('AE'), moneyStyle('DE')]
  deepEqual(
    regionOptions(regions).map(({ value, label, storedName, keywords }) => [
      value,
      label,
      storedName,
      keywords,
    ]),
    [
      ['DE', 'Germany · EUR', 'Germany', ['Euro', 'EUR']],
      ['AE', 'United Arab Emirates · AED', 'United Arab Emirates', ['United Arab Emirates Dirham', 'AED']],
      ['US', 'United States · USD', 'United States', ['US Dollar', 'USD']],
    ],
  )
  // Sorting leaves the list that was passed in as it was, with US in front.
  equal(regions[0].region, 'US')

  setUiLanguage('ja')
  deepEqual(
    filterOptions(regionOptions([moneyStyle('JP'), moneyStyle('US')]), '日本').map(({ value }) => value),
    ['JP'],
  )
  setUiLanguage('en')
})

test('a euro account has the European flag in every country', () => {
  equal(flagForCurrency('eur', 'DE'), 'eu')
  equal(flagForCurrency('SEK', 'SE'), 'SE')
  equal(flagForCurrency('SEK'), '')
})
