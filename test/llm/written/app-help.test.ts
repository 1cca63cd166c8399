/*
 * Checks the written help about the application: which questions it answers, which it must leave
 * to the ledger, and whether the labels it quotes exist in the window. Most lookups here work on
 * the wording alone; the last test adds matching by vectors, with an embedding runtime that
 * returns prepared numbers. The quoted parts of the answers are gathered once at the top and
 * shared by two tests, which divide them by whether they end in a question mark.
 */
import { deepEqual, equal, match, ok } from 'node:assert/strict'
import { after, test } from 'node:test'
import { setEmbeddingRuntime } from '../../../src/llm/host/embedding.ts'
import { phraseBank, vectorLength } from '../../../src/llm/host/phrase-bank.ts'
import { appHelpAnswer, appHelpThreshold, matchAppHelp } from '../../../src/llm/written/app-help.ts'
import { helpEntries } from '../../../src/llm/written/help-entries.ts'
import { isAboutTheApp, isHowTo } from '../../../src/llm/written/help-questions.ts'
import { englishTexts } from '../../../src/window/texts/text-tables.ts'
import { namesContext } from '../reader/names-context.ts'

// The last test installs its runtime through a module-wide setter, so null is put back once the
// tests have ended.
after(() => setEmbeddingRuntime(null))

/**
 * An answer is either one string or an object with several variants. Taking the values of the
 * object lets the checks on quotes cover the variants too.
 */
const texts = helpEntries.flatMap(({ answer }) =>
  typeof answer === 'string' ? answer : Object.values(answer),
)
/**
 * The capture group drops the quotation marks, so "Start fresh" is kept as the bare label and can
 * be compared with the window's texts.
 */
const quoted = texts.flatMap((text) => Array.from(text.matchAll(/"([^"]+)"/g), ([, part]) => part))

// Small differences in wording decide here: deleting "everything" leads to starting fresh,
// deleting "all my transactions" to the delete command for rows. A missing answer becomes the word
// "nothing", which none of the patterns match, so it fails with the question as its message.
test('a question on the application finds its entry, the narrow one before the broad one', () => {
  for (const [question, answer] of [
    ['How do I delete everything?', /^"Start fresh"/],
    ['how do I delete all my transactions', /choose "Delete"/],
    ['How do I delete it?', /choose "Delete"/],
    ['How do I get my hidden rows back?', /choose "Restore"/],
    ['How do I hide a row?', /choose "Hide"/],
    ['Does it count a split charge twice?', /counts once/],
    ['How do I split a charge?', /choose "Split"/],
    ['Where can I change the currency?', /"Country and currency"/],
    ['Can I print the statement I import?', /^Press "Import"/],
    ['can I print a statement I imported?', /^Orvel does not print/],
    ['How do I report a bug?', /^"Send feedback"/],
    ['Which rule wins?', /in the order in which they are tried/],
    ['How do I rename a merchant?', /under "Merchant"/],
    ['This is in the wrong category, how do I change it?', /press the category in the row/],
    ['Is there a dark mode?', /^Orvel Local has one appearance/],
    ['Can it show 日本語?', /^In Settings/],
    ['What does pending mean?', /^The marks beside a name/],
    ['What does the ring in the cash runway mean?', /^On Habits, each dot/],
    ['What are the dots under the habit score?', /^On Habits, each dot/],
    ['What are the hollow dots on the chart?', /^At the top of Spending/],
    ['What is the number 10 next to Transactions?', /^On Transactions, "Needs review"/],
    ['What is the green dot at the bottom left?', /^No bank is connected/],
    ['When did my bank last update?', /^No bank is connected/],
    ['What is the grey circle on the spending chart?', /^At the top of Spending/],
    ['How do I undo that?', /What cannot be undone/],
    ['I deleted a category by mistake, can I get it back?', /What cannot be undone/],
    ['How do I undo a rule?', /"Turn off" and "Delete"/],
    ['What is the difference between hide and delete?', /choose "Delete".+choose "Hide"/],
    ['What does "on pace to finish" mean?', /^Analysis has the charts/],
    ['What does "left" mean in the budget?', /^Spending tells it/],
    ['What happens to my data if I quit?', /^Everything is saved/],
    ['Do I have any rules?', /open "Rules"/],
    ['Can it read PDF statements?', /^Press "Import"/],
    ['What does "review" mean?', /^The marks beside a name/],
    ['What happens with a charge dated after today?', /counts on its day/],
    ['How do I rename an account?', /keeps that name/],
    ['Can I attach a receipt?', /^A transaction can have a note, but no receipt/],
  ] as const)
    match(appHelpAnswer(question, 'local') ?? 'nothing', answer, question)
  // The same question has a different answer in each mode, so the mode has to reach the lookup.
  match(appHelpAnswer('How do I connect my bank?', 'local')!, /"Connect a bank"/)
  match(appHelpAnswer('How do I connect my bank?', 'connected')!, /"Add a bank"/)
})

test('a question to the ledger, or on money itself, gets no help', () => {
  for (const question of [
    'Can you tell me my net worth?',
    'Do I have any subscriptions?',
    'Will I be over budget this month?',
    'Are there any recurring charges?',
    'Can I see my subscriptions?',
    'How did I do last month?',
    'Where do I eat Japanese food most?',
    'How does interest work?',
    'How do I avoid ATM fees?',
    'Can I carry a balance on my card?',
    'Can I get my loan cleared by June?',
    'How do I use the 50/30/20 rule?',
    'How do I delete rows without losing them?',
    'Do you use AI?',
    'Do you use AI to categorise?',
    'subscriptions by month',
  ])
    equal(appHelpAnswer(question, 'local'), null, question)
})

test('what the window and the help itself offer to ask gets no help', () => {
  const offered = [
    ...Object.values(englishTexts.chat.starters),
    ...quoted.filter((part) => part.endsWith('?')),
  ]
  // Without this, empty lists would let the comparison below pass with nothing checked.
  ok(offered.length > 40)
  deepEqual(
    offered.filter((question) => appHelpAnswer(question, 'local') !== null),
    [],
  )
})

// Whatever follows the first brace is cut and replaced by an ellipsis, so "Hide {name} now"
// becomes "Hide …", and an answer must quote it in that form. The s flag lets the cut run across
// line breaks.
test('each label that an answer quotes stands in the window', () => {
  // A label ends where the window puts in a name.
  const fixedPart = (text: string) => text.replace(/\{.*/s, '…')
  const labels = new Set(stringsIn(englishTexts).map(fixedPart))
  deepEqual(
    quoted.filter((part) => !part.endsWith('?') && !labels.has(part)),
    [],
  )
})

/**
 * Walks nested objects and arrays down to their strings; any other leaf adds nothing. The check on
 * value itself is needed because typeof null is also "object".
 */
function stringsIn(value: unknown): string[] {
  if (typeof value === 'string') return [value]
  return typeof value === 'object' && value ? Object.values(value).flatMap(stringsIn) : []
}

test('a how-to question is about the application, and about nothing of the ledger', () => {
  for (const question of [
    'How do I hide a row?',
    'Does it count pending charges?',
    'Where does a refund go?',
    'What is the little tag on some rows?',
  ])
    equal(isHowTo(question, namesContext), true, question)
  for (const question of [
    'How can I spend less?',
    'How can I save money?',
    'Where do I spend the most?',
    'Where do I see Starbucks?',
    'What did it cost?',
    'Is it worth getting a second car?',
  ])
    equal(isHowTo(question, namesContext), false, question)
  // Both name a time, and that is expected to turn them into questions for the ledger even where
  // the rest sounds like the application.
  equal(isAboutTheApp('does it count pending charges in 2026?'), false)
  equal(isAboutTheApp('where does my money go in March?'), false)
})

// Labels and phrases are parallel arrays, and a label is the index of an entry in helpEntries.
// Moving an entry or changing its examples while the stored bank stays as it was breaks this test,
// because matches would then lead to the wrong answer. Entries without examples add no phrase but
// still take up an index.
test('the stored phrases are the examples, each with the place of its entry', () => {
  const bank = phraseBank('help')!
  deepEqual(
    bank.phrases.map((phrase, at) => [bank.labels[at], phrase]),
    helpEntries.flatMap(({ examples = [] }, place) => examples.map((example) => [place, example])),
  )
})

test('other words find an entry by meaning, unless another one is about as near', async () => {
  // This is a stored phrase apart from its capitals and punctuation, so it is found before any
  // runtime has been set. The next question is worded differently and gets null for want of a
  // vector.
  const sidebar = 'how do i make the side part smaller?!'
  match((await matchAppHelp(sidebar, 'local', appHelpThreshold))!, /"Hide sidebar"/)
  equal(
    await matchAppHelp('how can the menu be narrower', 'local', appHelpThreshold),
    null,
    'there is no vector without a model',
  )

  const { phrases, vectors } = phraseBank('help')!
  // The vectors lie end to end in one array, so the phrase at index 3 starts at 3 * vectorLength.
  // The text must be a stored phrase, letter for letter: otherwise indexOf gives -1 and the slice
  // comes out empty.
  const vectorOf = (text: string) => {
    const at = phrases.indexOf(text) * vectorLength
    return vectors.subarray(at, at + vectorLength)
  }
  const [side, web] = ['How do I make the side part smaller?', 'Does it need the web?'].map(vectorOf)
  // Blends the two vectors number by number: a share of 0.8 takes 0.8 of the side phrase and 0.2
  // of the web phrase.
  const between = (share: number) => Array.from(side, (value, at) => value * share + web[at] * (1 - share))
  // The runtime ignores the text and returns the blend, so the share alone sets the meaning. It
  // must be installed before the match is started. The question and share are joined into the
  // text, which makes it different in each of the three calls below.
  const ask = (share: number, question = 'asked in other words', threshold = appHelpThreshold) => {
    setEmbeddingRuntime({ embed: async () => between(share) })
    return matchAppHelp(`${question} ${share}`, 'local', threshold)
  }
  match((await ask(0.8))!, /"Hide sidebar"/)
  // The blend that was just accepted is refused once the threshold is raised to 0.999.
  equal(await ask(0.8, 'again', 0.999), null)
  // Halfway between the two phrases neither is clearly nearer, so no entry may be chosen.
  equal(await ask(0.5), null)
})
