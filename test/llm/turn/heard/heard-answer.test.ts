/*
 * Checks what a chat message is taken to mean, and how it is answered, once a message reader has
 * read it. Some tests play a whole conversation through answerChatTurn and look at the last
 * answer. Others let the rules answer the earlier messages, read the last one with readWithModel,
 * and look at its meaning or at the candidates from findAnswers. The readings come from a table in
 * the test, from the loaded reader, or from one that fails. The expected figures rest on one
 * household ledger, seen from May 20, 2026.
 */
import { deepEqual, equal, match, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { setAccount } from '../../../../src/budget/ledger/accounts.ts'
import { ledgerDb } from '../../../../src/budget/ledger/ledger-file.ts'
import { loadMessageReader, type Reading, type ReadMessage } from '../../../../src/llm/host/message-reader.ts'
import { answerChatTurn } from '../../../../src/llm/turn/answer-turn.ts'
import { findAnswers, readWithModel } from '../../../../src/llm/turn/heard/found-answers.ts'
import { createTurn } from '../../../../src/llm/turn/turn.ts'
import type { ChatAnswer, ChatTurn } from '../../../../src/llm/turn/turn-records.ts'
import { openHousehold } from '../../../budget/query/household.ts'
import { readingOf } from '../../reading.ts'
import { rulesContext } from '../../rules-context.ts'

// Stands at module level, ahead of the tests, because the amounts and dates they expect hold only
// for this household's ledger.
openHousehold()

/** What a sentence is read as: its ask, with `[ ]` round the names and `( )` round the times of the sentence itself. */
type Said = { ask: Reading['ask']['is']; sure?: number; carries?: Reading['carries']; marked?: string }

/** Reads the sentences that a test knows; all others are small talk. */
function readerOf(sentences: Record<string, Said>): ReadMessage {
  // The lookup is by the exact text, so a key must equal what the code under test passes in, down
  // to the full stop or question mark.
  return async (text) => {
    // A sentence without an entry becomes small talk at 0.95, with nothing carried over and no
    // spans. An entry that leaves out a field gets the same defaults.
    const { ask, sure = 0.95, carries = [], marked = '' } = sentences[text] ?? { ask: 'talk' }
    // One of the two groups is set in each match: the first for a name in square brackets, the
    // second for a time in round ones. The lazy `.+?` stops at the nearest closing bracket, so
    // "[Rent] (April) [Corner Books] (March)" gives four spans and not one long one.
    const spans = Array.from(marked.matchAll(/\[(.+?)\]|\((.+?)\)/g), ([, thing, time]) => {
      // The position is that in the sentence, not in the marked string. A mark must repeat the
      // sentence letter for letter, as indexOf gives -1 otherwise, and a word that occurs twice is
      // found at its first place.
      const at = text.indexOf(thing ?? time)
      // The end is exclusive. For "Would a $250 lamp break the bank?" with "[lamp]", the span runs
      // from 13 to 17. Without `as const`, kind would widen to a plain string.
      return {
        kind: thing ? 'thing' : 'time',
        at,
        end: at + (thing ?? time).length,
        text: thing ?? time,
      } as const
    })
    return readingOf(ask, sure, { carries, spans })
  }
}

/**
 * Plays the messages in order, each with the reader at hand and with all turns before it as
 * history. Only the answer to the last one is returned, so a test sees the earlier ones just
 * through their effect on it.
 */
async function converse(readMessage: ReadMessage, ...messages: string[]): Promise<ChatAnswer> {
  let history: ChatTurn[] = []
  let last: ChatAnswer | undefined
  for (const message of messages) {
    last = await answerChatTurn({ ...rulesContext(), readMessage }, history, message)
    // The user's turn goes before the turns of its answer, as the next message may point back to
    // either. A new array is built, so the one already handed over stays as it was.
    history = [...history, { role: 'user', text: message }, ...last.newTurns]
  }
  // The assertion holds as long as at least one message is given; with none, the loop never runs
  // and this is undefined.
  return last!
}

/** A message behind others, as it is read. */
async function heardBehind(readMessage: ReadMessage, ...messages: string[]) {
  // With no reader in the context, the earlier messages are answered by the rules alone. The
  // reader under test comes in only at the end, through readWithModel, so the history does not
  // depend on it.
  const context = { ...rulesContext(), readMessage: null }
  let history: ChatTurn[] = []
  // All but the last message; that one is not answered here but made into a turn that can be read.
  for (const message of messages.slice(0, -1)) {
    const { newTurns } = await answerChatTurn(context, history, message)
    history = [...history, { role: 'user', text: message }, ...newTurns]
  }
  // Lets the turn have a further question answered on a history of its choice, again without the
  // reader.
  const turn = createTurn(context, history, messages.at(-1)!, async (question, before) => {
    return { finished: await answerChatTurn(context, before, question) }
  })
  return { turn, context, heard: await readWithModel(turn, readMessage) }
}

/** The things and the time that it is about. */
async function meantBy(readMessage: ReadMessage, ...messages: string[]): Promise<string> {
  const { heard } = await heardBehind(readMessage, ...messages)
  const { things, time } = heard.message.meant
  // The parts bring their own prepositions, since only spaces are added here: "on Coffee Shops"
  // and "in March 2026" are joined as they are.
  return [...things, time].join(' ')
}

test('a time beside one that was only asked about is reckoned from that', async () => {
  const read = readerOf({
    'They swear by it, whatever it came to at Green Basket last month.': {
      ...{ ask: 'spend', sure: 0.3, marked: '[Green Basket] (last month)' },
    },
    'And whatever the month before that?': {
      ...{ ask: 'spend', carries: ['thing', 'ask'], marked: '(the month before that)' },
    },
  })
  const meant = await meantBy(
    read,
    'They swear by it, whatever it came to at Green Basket last month.',
    'And whatever the month before that?',
  )
  // Seen from May 2026, last month is April, so the month before that is March. Reckoned from
  // today instead, the second message could not reach it.
  equal(meant, 'Green Basket in March 2026')
})

/** Whether a text is told in one of the answers that there are to the last message. */
async function isFound(read: ReadMessage, messages: readonly string[], told: string) {
  const { turn, context, heard } = await heardBehind(read, ...messages)
  // Takes the question before the history, the other way round from answerChatTurn, and is handed
  // to findAnswers so that it can put further questions to the rules.
  const byRules = (question: string, history: readonly ChatTurn[]) =>
    answerChatTurn(context, history, question)
  // What the rules make of the last message by themselves is given to findAnswers along with the
  // reading.
  const own = await byRules(turn.typed, turn.history)
  const texts = (await findAnswers(turn, own, heard, byRules)).map(({ answer }) => answer.text)
  // One candidate with the expected words is enough; their order and the other candidates are not
  // tested. On failure all the texts are printed.
  ok(
    texts.some((text) => text.includes(told)),
    `${told} is not in ${texts.join(' | ')}`,
  )
}

test('what is reckoned with figures that were told, or with several at once, is among the answers', async () => {
  // Each sentence is named once and used both as a key of the reader and as a message, so that the
  // two cannot drift apart.
  const [each, parts] = ['When was I last at each?', 'Rent in April, and Corner Books in March?']
  const [both, saved, left, without] = [
    'Whatever would half of both be?',
    'Whatever would 50 a month come to by December?',
    'Whatever stays when Streamly is paid?',
    'Whatever was it in both without the rent?',
  ]
  const read = readerOf({
    [each]: { ask: 'when', carries: ['thing'] },
    [parts]: { ask: 'spend', marked: '[Rent] (April) [Corner Books] (March)' },
    [both]: { ask: 'spend', carries: ['thing'] },
    [saved]: { ask: 'reach', marked: '(December)' },
    [left]: { ask: 'kept', marked: '[Streamly]' },
    [without]: { ask: 'spend', carries: ['time', 'ask'], marked: '[rent]' },
  })
  const [groceries, books] = ['How much did I spend on groceries in April?', 'And at Corner Books?']
  // Groceries were $144 in April and Corner Books $80, together $224, and half of that is $112.
  // From May to December there are 7 months to come, so 50 a month makes $350. Checking holds
  // $900, which less $15.49 for Streamly leaves $884.51.
  for (const [messages, told] of [
    [[groceries, books, both], '$224.00 ÷ 2 = $112.00.'],
    [
      [groceries, books, each],
      'will be. The latest charge in Groceries was Green Basket, $60 on May 12, 2026.',
    ],
    [
      [parts],
      'You spent $1,200 on Rent/Mortgage in April 2026. You spent $35 at Corner Books in March 2026.',
    ],
    [[saved], '$50.00 × 7 = $350.00.'],
    [['How much is in my Checking?', left], '$900.00 − $15.49 = $884.51.'],
    [['How much did I spend in April?', 'And in March?', without], '$666.99'],
  ] as const) {
    await isFound(read, messages, told)
  }
})

test('several things and conditions in one message are all kept in one of the answers', async () => {
  const [over, under, last, there] = [
    'However many buys over $70 at Green Basket?',
    'Whatever went to Green Basket, not counting those under $70?',
    'Last time at Corner Books, and last time at Green Basket?',
    'Whatever went there and at Corner Books in April?',
  ]
  const [cost, parts] = ['Whatever did the house cost?', 'Rent plus Corner Books, in April.']
  const [stay, spent] = ['They were here April 1 through 5.', 'Whatever went to groceries?']
  const read = readerOf({
    [over]: { ask: 'count', marked: '[Green Basket]' },
    [under]: { ask: 'spend', marked: '[Green Basket]' },
    [last]: { ask: 'when', marked: '[Corner Books] [Green Basket]' },
    [there]: { ask: 'spend', marked: '[Corner Books] (April)' },
    [cost]: { ask: 'spend' },
    [parts]: { ask: 'talk', marked: '(in April)' },
    [stay]: { ask: 'talk', marked: '(April 1 through 5)' },
    [spent]: { ask: 'spend', marked: '[groceries]' },
  })
  // The bound must keep its sense: "over $70" leaves out $70 itself, while "not counting those
  // under $70" includes it. Both give 5, as no purchase was exactly $70. Rent of $1,200 and Corner
  // Books at $80 make the $1,280.
  for (const [messages, told] of [
    [[over], '5 transactions at Green Basket over $70'],
    [[under], '5 transactions at Green Basket of $70 or more'],
    // Whatever month was told before.
    [['How much did I spend in March?', last], 'Corner Books was $100 on May 15, 2026. The latest charge at'],
    [[`I love Green Basket. ${there}`], '$224 at Green Basket and Corner Books in April 2026'],
    [[`${cost} ${parts}`], '$1,280'],
    [[`${stay} ${spent}`], '$84 on Groceries from April 1 to 5, 2026'],
  ] as const)
    await isFound(read, messages, told)
})

test('what else is asked of the fee or the shop that was told is among the answers', async () => {
  // What is carried decides the range. The fee question takes over the thing but not the time, so
  // the count covers the whole history although March was asked about before.
  const read = readerOf({
    'How often did they do that to me?': { ask: 'count', carries: ['thing'] },
    'Is it always that much?': { ask: 'spend', carries: ['thing', 'time'] },
    'And the visit before that one?': { ask: 'list', carries: ['thing'], marked: '(before that one)' },
    'What was it when I started there?': { ask: 'spend', carries: ['thing'] },
    'How regularly do they take it?': { ask: 'count', carries: ['thing'] },
  })
  const books = 'How much did I spend at Corner Books in May?'
  // The charge in May was $100, so the visit before it is the $80 on April 15, and the first one
  // the $20 on January 15. Those $20 and $100 are also the two ends of "it varies".
  for (const [messages, told] of [
    [['Did I pay a fee in March?', 'How often did they do that to me?'], '2 fees across your whole history'],
    [[books, 'Is it always that much?'], 'It varies: the smallest was $20, the biggest $100.'],
    [[books, 'And the visit before that one?'], '$80 on April 15, 2026'],
    [[books, 'What was it when I started there?'], '$20 on January 15, 2026'],
    [['How much did I spend at Streamly?', 'How regularly do they take it?'], '$15.49 a month'],
  ] as const) {
    await isFound(read, messages, told)
  }
})

test('what a message sets against the figure before it is told beside that, in the same measure', async () => {
  const [books, rent] = ['How much did I spend at Corner Books in April?', 'What was my rent in April?']
  const [often] = ['How many times was I at Green Basket?']
  // The second row follows a question of how many times, so its comparison must be a count as
  // well. The third names nothing to compare with and falls back on the month before, and the last
  // has no message before it at all.
  for (const [messages, marked, told] of [
    [
      [books, 'whatever, cheaper than Green Basket'],
      '[Green Basket]',
      'less than Green Basket, which was $144.',
    ],
    [[often, 'whatever, Corner Books is less'], '[Corner Books]', 'than Corner Books, which had'],
    [[rent, 'whatever, worse or better?'], '', 'March 2026'],
    [['whatever, do I spend more at Green Basket now?'], '[Green Basket]', 'more than'],
  ] as const) {
    // The ask is "spend" in each row, even behind the count, so the measure has to come from the
    // answer before and not from the reading.
    const read = readerOf({ [messages.at(-1)!]: { ask: 'spend', marked } })
    await isFound(read, messages, told)
  }
})

test('percentages of all kinds are among the answers, whatever they are asked in', async () => {
  const [inside, several, times, months] = [
    'Groceries make up whatever percent of food?',
    'Whatever chunk of my income did rent and Corner Books eat in April?',
    'Whatever was it, how many times as much as that was rent?',
    'Whatever percent more was it in April than in March?',
  ]
  const read = readerOf({
    [inside]: { ask: 'share', marked: '[Groceries] [food]' },
    [several]: { ask: 'share', marked: '[rent] [Corner Books] (April)' },
    [times]: { ask: 'spend', marked: '[rent]' },
    [months]: { ask: 'spend', carries: ['thing'], marked: '(April) (March)' },
  })
  const groceries = 'How much did I spend on groceries in April?'
  // Rent and Corner Books are $1,200 + $80 = $1,280, which is 42.6% of $3,007. Rent against
  // groceries is 1,200 ÷ 144, about 8.3 times. That last question is read as "spend", so a ratio
  // must be offered without a "share" ask.
  for (const [messages, told] of [
    [[inside], '$144 of the $148.50'],
    [[several], 'is 42.6% of $3,007'],
    [[groceries, times], '8.3 times as much'],
    [[groceries, months], '0.7% more'],
  ] as const)
    await isFound(read, messages, told)
})

test('what is there, what comes next and what is advised are among the answers', async () => {
  const [sofa, boss, next, planned, day, ask] = [
    'A sofa for 400, whatever is in the bank for that?',
    'Whenever is it that the boss pays, already soon?',
    'Whenever is the next loan payment?',
    'Whatever was the plan, and my salary?',
    'Whatever is okay for one day?',
    'I am a beginner, whatever may I ask here?',
  ]
  const read = readerOf({
    [sofa]: { ask: 'decision', marked: '[sofa]' },
    [boss]: { ask: 'when' },
    [next]: { ask: 'due' },
    [planned]: { ask: 'plan' },
    [day]: { ask: 'left' },
    [ask]: { ask: 'help' },
  })
  // On May 20 there are 31 − 20 = 11 days left in the month. The sofa is answered with the $900
  // that is there, not with a yes or no.
  for (const [messages, told] of [
    [[sofa], '$900'],
    [[boss], 'Your next salary is likely around'],
    [[next], 'Oxbow Auto is due around June 7, 2026'],
    [[planned], 'No income is planned for May 2026'],
    [[day], 'a day for the 11 days left'],
    [[ask], 'Ask in plain words'],
  ] as const)
    await isFound(read, messages, told)
})

test('what stands beside a question lends it a time only when that is meant', async () => {
  const read = readerOf({
    'I was at the dentist on Tuesday.': { ask: 'talk', marked: '(on Tuesday)' },
    'We were in Rome in March.': { ask: 'talk', marked: '(in March)' },
    'My doctor says it is too much.': { ask: 'talk' },
    'And whatever at Green Basket?': { ask: 'spend', carries: ['time', 'ask'], marked: '[Green Basket]' },
    'Whatever did it come to in March?': { ask: 'spend', carries: ['thing'], marked: '(March)' },
  })
  const before = 'How much did I spend on coffee in April?'
  // The Tuesday at the dentist must not replace April, which is carried from the message before,
  // while Rome in March does set the month. In the third row the question has its own time and
  // takes just the coffee from before.
  for (const [message, meant] of [
    ['I was at the dentist on Tuesday. And whatever at Green Basket?', 'Green Basket in April 2026'],
    ['We were in Rome in March. And whatever at Green Basket?', 'Green Basket in March 2026'],
    ['My doctor says it is too much. Whatever did it come to in March?', 'on Coffee Shops in March 2026'],
  ]) {
    equal(await meantBy(read, before, message), meant, message)
  }
})

test('whether something can be bought is told with what the ledger has on that price', async () => {
  // Only the lamp is marked; the price has to be taken from the sentence itself.
  const read = readerOf({ 'Would a $250 lamp break the bank?': { ask: 'decision', marked: '[lamp]' } })
  const { text } = await converse(read, 'Would a $250 lamp break the bank?')
  // The dot does not match a line break, so the refusal and the deduction must stand in the same
  // line.
  match(text, /^Orvel does not make that call\. .*\$250 is taken off for what you would buy\./)
})

test('what was named and cannot be looked up is said, and no sum of everything offered for it', async () => {
  const question = 'Whatever became of the zorblax money at the basket?'
  // "basket" is left unmarked on purpose of the case: the one name the reader gives is the one
  // that cannot be found.
  const read = readerOf({ [question]: { ask: 'spend', sure: 0.5, marked: '[zorblax]' } })
  const { path, results, text } = await converse(read, question)
  equal(path, 'clarify')
  // A question back must come without figures, or a total of all spending could pass for the
  // answer.
  equal(results, undefined)
  match(text, /called "zorblax"\.$/)
})

test('who asks for a share is told one, or offered nothing else', async () => {
  const read = await loadMessageReader()
  const question = 'what percentage of my income did I save in April'
  const { path, text, followUps } = await converse(read, question)
  // Follow-ups count as offers only when the turn asks back; behind a real answer they are mere
  // suggestions and need hold no percentage.
  const offers = path === 'clarify' ? followUps : []
  // Each offer is pressed in a conversation of its own, right behind the question, so none of them
  // sees the answer to another.
  const pressed = await Promise.all(offers.map((offer) => converse(read, question, offer)))
  // With offers, each one must lead to a percentage. Without them the text itself must have one,
  // so a question back that offers nothing does not pass by default.
  for (const told of offers.length > 0 ? pressed.map((answer) => answer.text) : [text]) match(told, /\d%/)
})

test('what the last answer does not have is said, and nothing offered in its place', async () => {
  const { text } = await converse(
    await loadMessageReader(),
    'How much did I spend on groceries in April?',
    'next',
  )
  match(text, /^My last answer was not a ranking/)
})

test('where the model fails, or is not sure, the rules answer as they would alone', async () => {
  // Rejects as a reader would that cannot run, so the turn has to catch it and go on with the
  // rules.
  const failing: ReadMessage = () => Promise.reject(new Error('switched off'))
  for (const [read, question] of [
    [failing, 'Whatever became of the zorblax money?'],
    [await loadMessageReader(), 'What is a zorblax?'],
  ] as const) {
    const alone = await answerChatTurn(rulesContext(), [], question)
    const { text, path } = await converse(read, question)
    // Text and path are compared, not the whole answer, so other fields may differ.
    deepEqual({ text, path }, { text: alone.text, path: alone.path })
  }
})

test('that no balance is entered is told, and nothing else offered for it', async () => {
  // Takes the accounts out of the open ledger itself, so that the question meets a ledger without
  // balances.
  ledgerDb().prepare('DELETE FROM accounts').run()
  const question = "what's my checking balance"
  match((await converse(await loadMessageReader(), question)).text, /^No account balances are entered/)
})

test('a question that was offered is answered when it is pressed, and not weighed again', async () => {
  const asked: string[] = []
  const question = 'How much did I spend on groceries in April?'
  const read = readerOf({ [question]: { ask: 'spend' } })
  // Notes each text before passing it on, which shows whether the reader was consulted at all.
  const listening: ReadMessage = (text, ...rest) => {
    asked.push(text)
    return read(text, ...rest)
  }
  const context = { ...rulesContext(), readMessage: listening }
  const first = await answerChatTurn(context, [], question)
  const [offer] = first.followUps
  // Forgets what the first turn asked the reader, so that the check at the end covers the pressed
  // offer alone. Emptying the array in place keeps the one that the listener pushes to.
  asked.length = 0
  const history: ChatTurn[] = [{ role: 'user', text: question }, ...first.newTurns]
  // The offer must lead straight to figures; if it were weighed again, it could end in another
  // question back.
  equal((await answerChatTurn(context, history, offer)).path, 'query')
  deepEqual(asked, [])
})

test('what no ledger holds is said, and no figure near it is told or offered', async () => {
  // Gives the ledger a loan that is near a mortgage but is none, so that a wrong match would have
  // a figure to show.
  setAccount('Car Loan', 'loan', 5000)
  for (const [question, ask, marked, answer] of [
    ['What is my cost basis?', 'balance', '[cost basis]', /^Orvel cannot work out your cost basis/],
    ['What is my mortgage balance?', 'balance', '[mortgage]', /^There is no account called "mortgage"/],
    ['When will my cards be paid off?', 'reach', '', /^Orvel cannot tell you how long a payoff will take/],
  ] as const)
    match((await converse(readerOf({ [question]: { ask, marked } }), question)).text, answer)
})

test('a word or two behind an answer are done as the rules read them', async () => {
  const read = await loadMessageReader()
  const groceries = 'How much did I spend on groceries in April?'
  // The rules expect a short follow-up here: the two purchases behind the $144, the working for a
  // mere "hmmm", and a plain refusal for another currency.
  match((await converse(read, groceries, 'show them')).text, /^2 transactions in Groceries in April 2026/)
  match((await converse(read, groceries, 'hmmm')).text, /^Here is how it was worked out/)
  match((await converse(read, groceries, 'in euros')).text, /does not convert between currencies/)
})

test('why there is no such figure is said', async () => {
  const { text } = await converse(await loadMessageReader(), 'What is my net worth?', 'by category')
  match(text, /^Balances are per account: /)
})

test('when a bill is due is told, though the model takes it for a list of what the shop took', async () => {
  const asked = 'when is Oxbow Auto due next'
  // The wrong ask comes with a certainty of 0.99, so the due date can win only if the reader's
  // certainty does not settle it.
  const read = readerOf({ [asked]: { ask: 'list', sure: 0.99, marked: '[Oxbow Auto]' } })
  match((await converse(read, asked)).text, /^Oxbow Auto is due around June 7, 2026/)
})
