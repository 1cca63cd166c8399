/*
 * Checks how a short reply is read once the chat has asked something back, or once it has offered
 * questions to pick from. Most conversations go through converse or checkAnswers, where each turn
 * builds on the ones before it. Where a certain question has to be open, the test writes the
 * history by hand and passes it to answerChatTurn. The tests read one household ledger and add
 * nothing to it.
 */
import { equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { answerChatTurn } from '../../../src/llm/turn/answer-turn.ts'
import type { ChatTurn } from '../../../src/llm/turn/turn-records.ts'
import { openHousehold } from '../../budget/query/household.ts'
import { rulesContext } from '../rules-context.ts'
import { checkAnswers, converse } from './conversation.ts'

openHousehold()

test('a reply to our own question takes the place of the word that was asked about', async () => {
  // A reply may bring more than the missing word: "April 2026" also overrules the year 2025, and
  // "groceries in March" replaces subject and month together. An "ok" accepts the name that is
  // close to the misspelt one.
  for (const [question, reply, answer] of [
    ['How much was rent in Smarch 2026?', 'April', 'You spent $1,200 on Rent/Mortgage in April 2026.'],
    [
      'How much was rent in Smarch 2026?',
      'Oh, in april!',
      'You spent $1,200 on Rent/Mortgage in April 2026.',
    ],
    ['How much was rent in Smarch 2025?', 'April 2026', 'You spent $1,200 on Rent/Mortgage in April 2026.'],
    ['How much was rent in Smarch 2026?', 'last month', 'You spent $1,200 on Rent/Mortgage in April 2026.'],
    ['How much went on my Sapphire Card in April?', 'the Visa', 'You spent $159.99 on Visa in April 2026.'],
    ['How much at Green Baskt in April?', 'ok', 'You spent $144 at Green Basket in April 2026.'],
    ['How much did I spend on pottery in April?', 'rent', 'You spent $1,200 on Rent/Mortgage in April 2026.'],
    [
      'How much did I spend on pottery in April?',
      'groceries in March',
      'You spent $143 on Groceries in March 2026.',
    ],
  ]) {
    const [, { text }] = await converse(question, reply)
    equal(text, answer, `${question} ${reply}`)
  }
})

test('what nobody could read is asked about, and the next word completes the question', async () => {
  // In the third conversation no question of ours is open: the groceries were answered, and the
  // correction still puts Cafe Nero in their place and keeps April.
  await checkAnswers([
    // No name is written like "veggies", and one means them.
    [
      ['How much did I spend on veggies in April?', /"veggies"\. Did you mean Groceries\?$/],
      ['yes', /^You spent \$144 on Groceries in April 2026\./],
    ],
    [
      ['How much was rent in smarch?', /^I could not read "smarch" as a month\./],
      ['in April', /^You spent \$1,200 on Rent\/Mortgage in April 2026\.$/],
    ],
    [
      ['How much were groceries in April?', /^You spent \$144/],
      [
        'no, Cafe Nero is a merchant',
        /^Cafe Nero is a merchant, yes\. You spent \$.* at Cafe Nero in April 2026\./,
      ],
    ],
    [['What did Streamly cost?', /Latest payment · Total paid · Estimated yearly cost$/]],
  ])
})

test('a new question is no reply, and a figure in between closes ours', async () => {
  const asked = 'How much was rent in Smarch 2026?'
  // "In April." has to join the groceries, which gives $144. Were the question about Smarch still
  // open, it would give the rent of $1,200.
  const [, groceries, april] = await converse(asked, 'How much were groceries in March?', 'In April.')
  equal(groceries.text, 'You spent $143 on Groceries in March 2026.')
  equal(april.text, 'You spent $144 on Groceries in April 2026.')
})

test('the options of a question come with it, and stay open until one is picked', async () => {
  // The "hm" picks nothing, and the options must outlast it for "total paid" to be understood.
  const [asked, , picked] = await converse('What did Streamly cost?', 'hm', 'total paid')
  deepOptions(asked.followUps)
  match(picked.text, /^You spent \$77\.45 at Streamly /)
})

test('a question that was offered is picked as a figure is, by its place or with a yes', async () => {
  const labels = ['What bills are coming up?', 'How much did I spend on groceries in April?']
  // One case each for a place, a place after a "no", a plain "yes" and the label itself. For the
  // "yes" only one label is offered, so it is clear what it agrees to.
  for (const [offered, reply, meant] of [
    [labels, 'option 1', labels[0]],
    [labels, 'no, the second', labels[1]],
    [labels.slice(1), 'yes', labels[1]],
    [labels, labels[1], labels[1]],
  ] as const) {
    const options = offered.map((label) => ({ label }))
    const pending = { question: 'hm', token: '', kind: 'choice', options } as const
    const history: ChatTurn[] = [
      { role: 'user', text: 'hm' },
      { role: 'assistant', text: 'Is it one of these?', state: { noReferent: true, pending } },
    ]
    // The expected text is what the meant question gets when asked on its own, so no figure has to
    // be written here.
    const [{ text }] = await converse(meant)
    equal((await answerChatTurn(rulesContext(), history, reply)).text, text, reply)
  }
})

test('a yes to what may be meant is told the likeliest, and a no is not offered the same again', async () => {
  const options = ['groceries in March', 'groceries in April'].map((label) => ({ label }))
  // Both histories are the same but for the stale flag, so a difference between the answers comes
  // from that flag alone.
  const reply = async (said: string, stale: boolean) => {
    const pending = { question: 'hm', token: '', kind: 'choice', options, stale } as const
    const state = { noReferent: true, pending }
    const history: ChatTurn[] = [
      { role: 'user', text: 'hm' },
      { role: 'assistant', text: 'Is it one of these?', state },
    ]
    return (await answerChatTurn(rulesContext(), history, said)).text
  }
  // With stale set, a "yes" is answered with the first option, March. Without it, the same "yes"
  // does not choose between the two and is only noted.
  match(await reply('yes', true), /^You spent \$143 on Groceries in March 2026\./)
  match(await reply('yes', false), /^Noted/)
  match(await reply('neither', true), /^Then please ask it in other words/)
})

/**
 * Joining the labels checks their wording, number and order at once.
 */
function deepOptions(labels: string[]): void {
  equal(labels.join(), 'Latest payment,Total paid,Estimated yearly cost')
}
