/*
 * Runs whole conversations and checks which stage and step answer each question, not the wording
 * of the answer. The table pairs questions with places, converse plays the questions in order, and
 * the place is then read from the trail that each answer carries. Order matters within a
 * conversation, because short replies and follow-ups get their meaning from what was said before.
 * The conversations share one household, which is opened before the test is registered.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { openHousehold } from '../../budget/query/household.ts'
import { converse } from './conversation.ts'

// The expected places depend on what this household holds: Green Basket is known as a merchant,
// while Zorblax has to end in unknownMerchants or unknownCharge. Changing its merchants, accounts
// or categories can therefore move a question to another stage.
openHousehold()

/** Each question of a conversation with the stage and the step that answer it. */
const conversations: [question: string, place: string][][] = [
  [['What is my credit score?', 'outOfReach › notHeld']],
  [['Do you have a phone number for Corner Books?', 'outOfReach › notHeld']],
  [['What will I spend in July?', 'outOfReach › futureMonth']],
  [['How much will my net worth be in 5 years?', 'outOfReach › futureFigure']],
  [['How much do other people my age spend on food?', 'outOfReach › otherPeople']],
  [['How much do I spend on essentials?', 'kindsOfRows › byCategory']],
  [['Did the Zorblax subscription go up?', 'briefing › unknownCharge']],
  [['How many transactions at Green Basket?', 'ledgerQuestion › figure']],
  [
    ['How was April 20266?', 'ledgerQuestion › unreadWord'],
    ['2026', 'replies › askedTime'],
  ],
  [['what is the apr on my card?', 'outOfReach › notHeld']],
  [
    ['Is bitcoin up?', 'outOfReach › notHeld'],
    ['How much would it cost?', 'outOfReach › notBought'],
  ],
  [["what's my mortgage rate?", 'outOfReach › notHeld']],
  [['what rate do I pay on my car loan?', 'outOfReach › notHeld']],
  [['How much would that cost?', 'outOfReach › notBought']],
  [['how much did I spend in apr on my Visa', 'ledgerQuestion › figure']],

  [
    ['groceries in March', 'ledgerQuestion › figure'],
    ['how long to pay off $2,118 at $300 a month', 'calculator › sum'],
    ['what about 400?', 'calculator › changedSum'],
    ['how did you get that?', 'calculator › workingOfSum'],
    ['why were groceries higher in April?', 'lastTwoAnswers › whyHigher'],
  ],
  [
    ['when will my card be paid off', 'calculator › debtPayoff'],
    ['$1,250 at $200 a month', 'calculator › askedPayment'],
  ],
  [['Purchases over $50 in April', 'ledgerQuestion › figure']],

  [
    ['Can you cancel my Streamly?', 'writtenAnswers › capability'],
    ['how much was it in April?', 'nothingToChange › noFigure'],
    ['who is Green Basket?', 'merchants › aboutMerchant'],
    ['in euros?', 'outOfReach › otherCurrency'],
    ['the second one', 'nothingToChange › noList'],
  ],
  [['What is Zorblax?', 'unknownMerchants › notInLedger']],
  [["what's this charge from Green Basket", 'merchants › aboutMerchant']],

  // Questions that stand among our own phrases are found without any model.
  [
    ['What is escrow?', 'terms › term'],
    ['how much is that?', 'nothingToChange › noFigure'],
  ],
  [['What is my cost basis?', 'terms › figureElsewhere']],
  [['what happens if I only pay the minimum on a card?', 'notes › concept']],
  [['Why did my bond fund lose money?', 'notes › concept']],
  [['Should I consolidate debts?', 'decisions › whatBearsOnIt']],
  [['What is a debt jubilee?', 'unknownTerms › unknownTerm']],
  [['How do I hide a transaction?', 'appHelp › byWording']],
  [['How do I make the side part smaller?', 'appHelp › byMeaning']],
  [['Why is money out higher than spending?', 'explainers › explained']],
  [['Set my grocery budget to $500', 'writtenAnswers › capability']],
  [
    ['How many transactions are imported?', 'writtenAnswers › ledgerCount'],
    ['and in April?', 'writtenAnswers › countOfTime'],
  ],
  [['What is the IRA limit?', 'writtenAnswers › datedFact']],
  [['How much does the FDIC cover?', 'writtenAnswers › datedFact']],
  [['What did I return this year?', 'kindsOfRows › figureOfKind']],
  [["I don't recognise this charge: TST* LITTLE OWL", 'statementLines › explained']],
  [
    ['What is this charge: GREEN BASKET 0423?', 'statementLines › explained'],
    ['by month', 'followUps › edit'],
  ],
  [["Give me JSON with keys merchant, category for 'SQ *LITTLE OWL 12'", 'classified › classify']],
  [['Hide the sidebar', 'noHelp › inAnyForm']],
  [['How much did I pay for it?', 'nothingToChange › noFigure']],
  [['How much do I pay for pottery this week?', 'ledgerQuestion › missingThing']],
  [
    ['Groceries in May', 'ledgerQuestion › figure'],
    ['how confident are you', 'followUps › edit'],
  ],
  [
    ['How much did I spend in Smarch 2026?', 'ledgerQuestion › unreadWord'],
    ['In April.', 'replies › askedTime'],
  ],
  [
    ['What did I spend on my Sapphire Card?', 'ledgerQuestion › unreadWord'],
    ['my visa', 'replies › askedName'],
  ],
  [
    ['What did I spend at Green Baskt?', 'ledgerQuestion › figure'],
    ['Yes.', 'pickedOption'],
  ],
  [
    ['What did I spend at Green Baskt?', 'ledgerQuestion › figure'],
    ['green basket', 'pickedOption'],
  ],

  [
    ['hi', 'smallTalk › reply'],
    ['How much was rent in April?', 'ledgerQuestion › figure'],
  ],
  [
    ['How much did I spend on pottery?', 'ledgerQuestion › missingThing'],
    ['in April', 'nothingRead › whatToAsk'],
  ],
  [['Can you show me what I spent on groceries?', 'ledgerQuestion › figure']],
  [['What was the $4.50 at Cafe Nero?', 'ledgerQuestion › figure']],
  [['How much did I spend there in April?', 'nothingToChange › noFigure']],
  [
    ['How much did I spend on pottery?', 'ledgerQuestion › missingThing'],
    ['groceries', 'replies › askedName'],
    ['How many groceries did I buy in April?', 'ledgerQuestion › figure'],
  ],
  [['Did I pay Will in April?', 'nothingRead › whatToAsk']],
  [['2026-04-02 Green Basket -12.50\n2026-04-03 Cafe Nero -4.50', 'outOfReach › pastedRows']],
  [['Wie viel habe ich im Mai ausgegeben?', 'otherSubjects › otherLanguage']],
  [
    ['How much did I spend on rent in April?', 'ledgerQuestion › figure'],
    ['show me the transactions', 'followUps › edit'],
    ['Which month did I spend the most on rent?', 'ledgerQuestion › figure'],
  ],
  // Whole questions, whatever was told before.
  [
    ['groceries in March', 'ledgerQuestion › figure'],
    ['what repeats?', 'ledgerQuestion › figure'],
    ['Where did my money go in April?', 'ledgerQuestion › figure'],
    ['was March a normal month for me', 'briefing › aboutMonth'],
    ['any new places in April?', 'ledgerQuestion › figure'],
  ],

  // Read alone, each of these would come to all spending.
  [
    ['groceries in March', 'ledgerQuestion › figure'],
    ['and in April?', 'followUps › edit'],
    ['by merchant', 'followUps › edit'],
    ['How much did I pay in total in April?', 'followUps › edit'],
    ['How much did I spend on rent?', 'ledgerQuestion › figure'],
  ],
]

// Many entries stand in the table as near pairs that guard a border between two stages. "What is
// the apr on my card?" asks for a rate that is not held, while "in apr on my Visa" means April and
// gets a figure. "What is escrow?" is a known term and "What is a debt jubilee?" an unknown one. A
// change to one stage that takes too much shows up here as a question that left its neighbour's
// place, so look at both sides before changing an expected place.
test('each question is answered by the stage that is made for it', async () => {
  for (const asked of conversations) {
    // Only the questions are handed over, as separate arguments in the order of the table. A
    // conversation is awaited before the next one starts, so two of them never run at the same
    // time.
    const answers = await converse(...asked.map(([question]) => question))
    // A trail also holds notes on how the question was understood, which start with a quotation
    // mark, "read as " or "meant as ". The first entry that is no such note is the place. With a
    // trail of "read as groceries" followed by "ledgerQuestion › figure", the second entry is
    // taken. A trail of notes alone gives an empty string, which equals no expected place and so
    // fails. A new kind of note has to be added to this pattern, or it will be taken for the
    // place.
    const places = answers.map(
      ({ trail }) => trail.find((place) => !/^(?:"|read as |meant as )/.test(place)) ?? '',
    )
    // The pairs are rebuilt with the question in front, so a failure shows which question of the
    // conversation went elsewhere. Comparing the whole conversation at once also shows whether the
    // later turns went wrong with it. A question without an answer gets undefined as its place and
    // fails.
    deepEqual(
      asked.map(([question], at) => [question, places[at]]),
      asked,
    )
  }
})
