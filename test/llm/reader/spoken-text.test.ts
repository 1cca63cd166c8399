import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { plainMessage } from '../../../src/llm/reader/spoken-text.ts'
import { namesContext } from './names-context.ts'

test('what people say around a question falls away, and nothing that changes it', () => {
  for (const [message, plain] of [
    ["Wow, that's a lot. And in May?", 'And in May?'],
    ['Could you please tell me how much I spent on coffee?', 'how much I spent on coffee?'],
    ['And would you happen to know how that compares?', 'And how that compares?'],
    ['omg we cut down a lot. what about coffee', 'what about coffee'],
    ['how much in may, no wait, in april?', 'how much in april?'],
    ['What did Streamly and Netflix set me back in May?', 'What did Streamly and Netflix cost me in May?'],
    ["What'll rent be?", 'What will rent be?'],
    ['How much did I split between rent and food?', 'how much did I spend on rent and food?'],
    ['hello :) which bills are due? 🙂', 'which bills are due?'],
    ['My wife wants to know how much we spent in May', 'how much we spent in May'],
    ['how many euros did we spend in May', 'how much did we spend in May'],
    ['how many euros is 50 dollars', 'how many euros is 50 dollars'],
    // A minus that leaves out nothing.
    ['are we in the plus or minus this month?', 'are we in the black this month?'],
    ['happy friday! did i get hit with any fees', 'did i pay any fees'],
    ['what about rent, did that go out?', 'did rent go out?'],
    ['can you check if the car loan went through', 'did I pay the car loan'],
    ['what did coffee come to for the year', 'what did coffee come to this year'],
    ['how much have we spent on coffee lately?', 'how much have we spent on coffee in the last 3 months?'],
    ['coffee in may lol feels like a lot', 'coffee in may'],
    // Who types fast ends no sentence.
    ["i'm broke lol how much is in checking", "i'm broke. how much is in checking"],
    ['my kid needs shoes again how much did i spend on clothes', 'how much did i spend on clothes'],
    ['i want to know how much i spent in may', 'how much i spent in may'],
    ['we spent more than what we had in may'],
    ['hey, just got back from work. how much on groceries', 'how much on groceries'],
    ['just made coffee. how much have we spent this month', 'how much have we spent this month'],
    ['is the rent paid?', 'did I pay the rent yet?'],
    ['is that a lot compared to may', 'is that higher than may'],
    ['last time we ate out, where was that', 'when did we last ate out'],
    ['I saw my statement yesterday. How much did I spend on coffee?', 'How much did I spend on coffee?'],
    // These name what is asked about, or reckon with it.
    ['back to coffee. how much in march'],
    ['home insurance, how much last year'],
    ['at Home Depot, how much did I spend'],
    ['I just had lunch at Target. How much was it?'],
    ['I was speaking of coffee. Is it less than last year?'],
    ['We were in Chicago in April. How much did I spend on coffee?'],
    ['my sister paid half. so what did I pay'],
    ["groceries don't count. how much was it in april"],
    ['Best Buy. And Target?'],
    ['how much was coffee, it was at Target'],
    ['how much was coffee, we are only two'],
  ]) {
    equal(plainMessage(message, namesContext), plain ?? message)
  }
})
