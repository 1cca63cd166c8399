/*
 * Checks that plainMessage takes greetings, exclamations and asides away from a message but leaves
 * whatever the answer depends on.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { plainMessage } from '../../../src/llm/reader/spoken-text.ts'
import { namesContext } from './names-context.ts'

test('what people say around a question falls away, and nothing that changes it', () => {
  // A row with one entry expects the message back unchanged. What is dropped may stand before the
  // question or behind it, and may even hold a date word: "happy friday!" goes, while "We were in
  // Chicago in April." stays because the question after it leans on that month.
  for (const [message, plain] of [
    ["Wow, that's a lot. And in May?", 'And in May?'],
    ['hello :) which bills are due? 🙂', 'which bills are due?'],
    ['happy friday! did i get hit with any fees', 'did i get hit with any fees'],
    ['coffee in may lol feels like a lot', 'coffee in may'],
    // Who types fast ends no sentence.
    ["i'm broke lol how much is in checking", "i'm broke. how much is in checking"],
    ['i want to know how much i spent in may'],
    ['we spent more than what we had in may'],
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
    // The missing second entry is undefined, so the message itself becomes the expected text.
    equal(plainMessage(message, namesContext), plain ?? message)
  }
})
