/*
 * Puts typed messages to three reply functions and checks how each reply opens, or that there is
 * none. A `null` matters as much as a text: it means the function does not claim the message,
 * which leaves it free for another one to answer. The messages share one base context, `local`,
 * and single tests spread it with changes such as an empty ledger, a loaded model or the connected
 * mode.
 */
import { equal, match, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { otherLanguageReply, outOfScopeReply } from '../../../src/llm/written/other-subjects.ts'
import { answerSmallTalk } from '../../../src/llm/written/small-talk.ts'

/**
 * The day is passed in and not read from the clock, which is what lets the reply about today's
 * date be compared with a fixed weekday and date.
 */
const local = { hasRows: true, todayIso: '2026-12-27', mode: 'local' } as const

test('greetings, thanks and questions about the application get their own reply', () => {
  for (const [said, reply] of [
    ['hi there', /^Hello\. Ask about/],
    ['hey, how are you?', /^All is well/],
    ['thanks so much for your help!', /^You are welcome/],
    ['ok thanks, bye', /^Goodbye/],
    ['never mind', /^No problem/],
    ['cool, got it', /^Noted/],
    ['What can you do?', /^I am Orvel Local/],
    ['help', /^I am Orvel Local/],
    ['How do I start?', /^Download your transactions on your bank's website/],
    [
      "I'm new here, what do I do first?",
      /then shows where your money went, and I answer questions about it\.$/,
    ],
    ['how does this work?', /^A question is read/],
    ['are you chatgpt?', /^No chat model/],
    ['do you use AI?', /^No chat model/],
    ['is my bank password stored?', /^Orvel never sees/],
    ['my name is sam', /^Nice to meet you, Sam/],
    ['am I talking to a real person', /^I am a program/],
    ['can you help me?', /^I am Orvel Local/],
    ["I'm Sam", /^Nice to meet you, Sam/],
    ["what's my name?", /^I do not know your name/],
    ["that's not right", /^Every figure is counted/],
    ["you're useless!", /^I am sorry/],
    ["what's the date today", /^Today is Sunday, December 27, 2026/],
  ] as const)
    match(answerSmallTalk(said, local) ?? '', reply, said)
  const empty = { ...local, hasRows: false }
  match(answerSmallTalk('hello', empty)!, /Import a file/)
  match(answerSmallTalk('how do i get started', empty)!, /try the sample data/)
  // The name is told without its ending, here in capitals, and 639,446,688 bytes are told as 0.6
  // GB.
  const model = { name: 'Little-Writer.GGUF', bytes: 639_446_688 }
  const about = answerSmallTalk('how big is the model?', { ...local, model })!
  match(about, /^The chat model is Little-Writer, 0\.6 GB,/)
  ok(!about.includes('small model'))
  // With `hasReader` set, the small model is named whether or not a chat model is loaded as well.
  // The check above has no `hasReader`, so there the small model must stay out of the reply.
  for (const loaded of [{}, { model }]) {
    match(
      answerSmallTalk('which model is this?', { ...local, ...loaded, hasReader: true })!,
      /a small model that ships with Orvel/,
    )
  }
})

test('where the data is gets a plain yes or no', () => {
  for (const [said, opening] of [
    ['Is my data really staying on this machine?', 'Yes. Everything stays'],
    ['are my transactions private?', 'Yes. Everything stays'],
    ['Do you send my transactions anywhere?', 'No. Everything stays'],
    ['can anyone read my questions', 'No. Everything stays'],
    ['Where is my data stored?', 'Everything stays'],
  ] as const)
    ok(answerSmallTalk(said, local)?.startsWith(opening), said)
  const connected = answerSmallTalk('is my data safe?', { ...local, mode: 'connected' })!
  match(connected, /Only your bank feed travels/)
})

test('what may be about money is left to others', () => {
  for (const question of [
    'thanks, what about rent?',
    'how much did I spend on cloud storage',
    'what did we keep in may',
    'what day did I spend the most',
    'what day',
    'do I keep more of my income now?',
    'what can i spend',
    'tell me about groceries',
    'is my balance safe to spend',
    "I'm over",
    'is that bad for my budget?',
  ])
    equal(answerSmallTalk(question, local), null, question)
  // These are not about the capital of France either, yet `outOfScopeReply` must not turn them
  // away.
  for (const question of ['what stands out', 'is there a dark mode', 'how did april go', 'what is escrow'])
    equal(outOfScopeReply(question, local), null, question)
  match(outOfScopeReply("what's the capital of france?", local)!, /^I only answer questions about money/)
})

test('who asks in another language is told that only English is read, in Japanese too', () => {
  // The `s` flag lets `.+` cross line breaks, so the English part may stand on a line of its own
  // below the Japanese one.
  match(otherLanguageReply('今月の食費はいくら？')!, /^質問は英語で入力してください。.+in English/s)
  match(otherLanguageReply('Wie viel habe ich ausgegeben?')!, /^I read and answer questions in English/)
  // One Japanese shop name does not make an English question foreign.
  equal(otherLanguageReply('How much did I spend at セブン?'), null)
})
