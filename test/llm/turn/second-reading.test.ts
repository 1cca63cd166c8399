/*
 * Follows a model's reading of a question through the steps that handle it: parsing its JSON,
 * mending known slips, checking that the name was really said, and mapping it to a ledger query.
 * Other tests cover what the model is sent: the earlier questions, the prompt and the schema of
 * allowed answers. The tests share the household ledger, and the last one adds a thousand rows to
 * it, so tests that count on the plain household belong before it.
 */
import { deepEqual, equal, match, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { isQuerySubjectGrounded } from '../../../src/llm/host/grounded-subject.ts'
import { readReaderLists } from '../../../src/llm/host/reader-lists.ts'
import { buildQueryMessage, queryWriterPrompt, readerSchemaFor } from '../../../src/llm/host/reader-prompt.ts'
import { mapReaderQuery, parseReaderQuery, type ReaderQuery } from '../../../src/llm/host/reader-query.ts'
import { correctReading } from '../../../src/llm/turn/reading-corrections.ts'
import { planContext } from '../../../src/payloads/plan-context.ts'
import { storeRow } from '../../budget/figures/stored-rows.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { converseChecked, reading } from './second-reader.ts'

openHousehold()
const all = { period: 'all', month: '' } as const
const thisMonth = { period: 'month', month: '2026-05' } as const
const books = { subject_kind: 'merchant', subject: 'Corner Books' } as const

test('a look-up that only the model can read is offered first', async () => {
  // The "yes" has no reading beside it, so converseChecked also checks that the model is not asked
  // a second time: the confirmed look-up comes from the history.
  const { answers } = await converseChecked(
    ['groceries dent april', { subject_kind: 'category', subject: 'Groceries' }],
    ['yes'],
  )
  equal(answers[0].text, 'Before I show a figure: do you mean spending for Groceries in April 2026?')
  equal(answers[1].text, 'You spent $144 on Groceries in April 2026.')
  // All spending would pass over what was said.
  const { answers: others } = await converseChecked(['the whatsit dent april', {}])
  match(others[0].text, /^I did not understand that\./)
})

test('known slips of the model are mended', () => {
  // The earlier query for the follow-up cases: May by category. "And groceries?" has to take its
  // month from here instead of the whole time that the model read.
  const before: Partial<ReaderQuery> = { breakdown: 'by_category', ...thisMonth }
  // Each case holds the question, the fields in which the model's reading differs from the
  // defaults, the fields that must come out, and for a follow-up the query before it.
  const cases: [
    question: string,
    read: Partial<ReaderQuery>,
    mended: Partial<ReaderQuery>,
    earlier?: object,
  ][] = [
    ['How much did I spend?', { subject_kind: 'merchant', subject: 'Streamly' }, { subject: '' }],
    ['How much at Corner Books in April?', {}, books],
    ['And groceries?', all, thisMonth, before],
    ['And groceries in March?', { month: '2026-03' }, { month: '2026-03' }, before],
    ['How much did I spend?', all, thisMonth],
    ['How much did I spend overall?', all, all],
    ['What is my average income?', { measure: 'income', ...all }, { pick: 'average', ...thisMonth }],
    ['How much did I spend at Corner Books?', books, { ...books, ...all }],
    ['Which month did I spend the most?', {}, { breakdown: 'by_month', pick: 'biggest', ...all }],
    ['Which month in 2026 was the most expensive?', {}, { breakdown: 'by_month', month: '2026-04' }],
    ['What did I spend each month?', {}, { breakdown: 'by_month', ...all }],
    ['Break it down by merchant', { act: 'other' }, { act: 'lookup', breakdown: 'by_merchant' }, before],
    ['And the smallest one?', { act: 'other' }, { pick: 'smallest', breakdown: 'by_category' }, before],
    [
      'How many purchases did I make in April?',
      { breakdown: 'list' },
      { measure: 'count', breakdown: 'none' },
    ],
    ['Am I saving anything?', { act: 'decision' }, { act: 'lookup', measure: 'kept' }],
    ['How much cash do I have?', {}, { measure: 'balance', subject_kind: 'cash_accounts' }],
    [
      'What share of my spending was rent?',
      { breakdown: 'by_category' },
      { breakdown: 'none', ...thisMonth },
    ],
    ['What is this charge: Corner Books', { act: 'other' }, { act: 'lookup', ...books, ...all }],
    ['How often does Corner Books charge me?', books, { measure: 'recurring', ...all }],
    ['Which subscriptions do I have?', { act: 'other' }, { act: 'lookup', measure: 'recurring' }],
    ['And the average?', { pick: 'average' }, { breakdown: 'list' }, { measure: 'count', ...thisMonth }],
  ]
  for (const [question, read, mended, before] of cases) {
    const earlier = before ? reading(before) : null
    const pairs = earlier ? [{ question: 'What did I spend?', json: JSON.stringify(earlier) }] : []
    // The earlier query goes in twice, as the JSON pair that belongs to a conversation and as an
    // object. Without one these are an empty list and null.
    const asked = { question, month: '2026-05', plan: planContext(), before: pairs, earlier }
    const corrected = correctReading(reading(read), asked)
    // Laying the expected fields over the result must change nothing, so only those fields are
    // checked. For the question about cash these are measure and subject_kind; the month may come
    // out either way.
    deepEqual({ ...corrected, ...mended }, corrected, question)
  }
})

test('a name that nobody has said is not taken from the model', () => {
  // "Pharmacy" is part of the name and "drugstore" means the same sort of shop, while "last week"
  // says nothing that could lead to CVS.
  for (const [subject, question, expected] of [
    ['CVS Pharmacy', 'how much did I spend at the pharmacy', true],
    ['CVS Pharmacy', 'how much at the drugstore', true],
    ['CVS Pharmacy', 'how much did I spend last week', false],
  ] as const) {
    const read = reading({ subject_kind: 'merchant', subject })
    equal(isQuerySubjectGrounded(read, question, []), expected, question)
  }
})

test('a reading becomes a worksheet', () => {
  const lists = readReaderLists()
  const map = (fields: Partial<ReaderQuery>) => {
    // Takes any name for a merchant, so the mapping is tested without looking names up in the
    // ledger.
    const found = mapReaderQuery(reading(fields), lists, (name) => ({
      kind: 'merchant',
      name,
      members: [name],
    }))
    // A result without a query counts as null, the same as no result.
    return found && 'query' in found ? found.query : null
  }
  // A merchant has no balance, so nothing can be looked up.
  equal(map({ measure: 'balance', ...books }), null)
  // Cards narrow the query to credit accounts for a balance only; for spending, as the next check
  // shows, the account kind stays open.
  equal(map({ measure: 'balance', subject_kind: 'cards' })?.accountKind, 'credit')
  equal(map({ subject_kind: 'cards' })?.accountKind, undefined)
  // The default month is April 2026 as well, and a month is not compared with itself.
  equal(map({ versus_month: '2026-04' })?.compare, 'none')
  // An average for May, the running month, is taken over the whole months before it, January to
  // April, grouped by month.
  const average = map({ pick: 'average', month: '2026-05' })
  deepEqual(
    [average?.groupBy, average?.period],
    ['month', { kind: 'months', from: '2026-01', to: '2026-04' }],
  )
  deepEqual(map({ exclude: ['Groceries'] })?.exclude, [{ label: 'Groceries', category: 'Groceries' }])
})

test('a text that was cut off is no reading', () => {
  const json = JSON.stringify(reading())
  deepEqual(parseReaderQuery(json), reading())
  // Only the first text is broken JSON. The other three parse, but lack the fields or hold a
  // measure that does not exist, so the content has to be checked too.
  for (const broken of [json.slice(0, -9), '{}', 'null', json.replace('"spend"', '"everything"')]) {
    equal(parseReaderQuery(broken), null, broken)
  }
})

test('the model hears of the last two questions', () => {
  // Of three questions the oldest, "one", is dropped; the newest is called "Previous" and the one
  // before it "Earlier".
  const earlier = ['one', 'two', 'three'].map((question) => ({ question, json: '{}' }))
  equal(
    buildQueryMessage('four', earlier),
    'Earlier message: two\nEarlier query: {}\nPrevious message: three\nPrevious query: {}\nFollow-up message: four',
  )
})

test('with a thousand merchants the prompt stays short, and holds those of late', () => {
  for (let index = 0; index < 1000; index++) {
    // One day for each shop from January 1, 2020, ending in September 2022, so these rows are
    // older than the household's purchases of 2026.
    const day = new Date(Date.UTC(2020, 0, 1 + index)).toISOString().slice(0, 10)
    storeRow({ date: day, merchant: `Shop ${'abcdefghij'[index % 10]}${index} Lane`, amount: -1 })
  }
  const lists = readReaderLists()
  const size = Buffer.byteLength(queryWriterPrompt(lists))
  // The size is counted in bytes. The upper bound keeps the prompt short, and the lower one shows
  // that the room is filled with names almost to the limit.
  ok(size <= 10_000 && size > 9_900, `${size}`)
  ok(lists.merchants.includes('Corner Books'))
  const schema = readerSchemaFor(lists) as { properties: { subject: { enum: string[] } } }
  // A merchant that the prompt lists but the schema does not allow could never be returned as a
  // subject.
  ok(lists.merchants.every((name) => schema.properties.subject.enum.includes(name)))
})
