/*
 * Checks how the columns of a table are told apart from their cells alone. Each case is a small
 * table in text, which tableOf cuts into rows of trimmed cells, and the column numbers expected
 * for it. A balance column, where there is one, serves as evidence for the others and is not
 * itself part of the result.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { valueColumns } from '../../../src/import/table/value-columns.ts'
import { tableOf } from './table-of.ts'

// In the first case the third column goes 100, 150, 147, 142. Its steps of 50, -3 and -5 are the
// values beside it, so it is the balance and column 3 the amount. With two sides, 1000 falls to
// 996 beside a 4 in column 2 and rises to 1076 beside an 80 in column 1, so column 2 is money out.
// On a card it is the other way round: 90 grows to 170 by a purchase of 80.
test('the values alone tell the date and the money', () => {
  // Columns count from 0, and -1 stands for a column that was not found. Each case overrides only
  // what it expects, so a stray debit beside an amount fails too.
  const none = { date: 0, amount: -1, debit: -1, credit: -1 }
  // An empty cell at the end of a row still counts as a column, which the cases with an empty side
  // depend on.
  const cases: [what: string, table: string, columns: ReturnType<typeof valueColumns>][] = [
    [
      'a running balance is no amount',
      '05.01.2024|Rent|100|-40 \n 06.01.2024|Pay|150|50 \n 07.01.2024|Tea|147|-3 \n 08.01.2024|Tea|142|-5',
      { ...none, amount: 3 },
    ],
    [
      'the newest first, all on one day',
      '05.01.2024|Tea|-5|142 \n 05.01.2024|Tea|-3|147 \n 05.01.2024|Pay|50|150 \n 05.01.2024|Rent|-40|100',
      { ...none, amount: 2 },
    ],
    [
      'an empty column beside positive amounts is the other side',
      '5 Jan 2024|Rent|40| \n 6 Jan 2024|Tea|3|',
      { ...none, debit: 2, credit: 3 },
    ],
    [
      'an empty column on the left is none',
      '5 Jan 2024|Rent||40 \n 6 Jan 2024|Tea||3',
      { ...none, amount: 3 },
    ],
    [
      'a column with the signs of a currency is the amount, also one throughout',
      '5 Jan 2024|Film|2|$9.99|7 \n 6 Jan 2024|Film|5|$9.99|3 \n 7 Jan 2024|Film|1|$9.99|4',
      { ...none, amount: 3 },
    ],
    [
      'the balance tells which side is money out',
      '05.01.2024|90||1000 \n 06.01.2024||4|996 \n 07.01.2024|80||1076 \n 08.01.2024||6|1070',
      { ...none, debit: 2, credit: 1 },
    ],
    [
      'the same with the newest first',
      '08.01.2024||6|1070 \n 07.01.2024|80||1076 \n 06.01.2024||4|996 \n 05.01.2024|90||1000',
      { ...none, debit: 2, credit: 1 },
    ],
    [
      'the balance of a card is what is owed',
      '05.01.2024|Tea|90||1000 \n 06.01.2024|PAYMENT - THANK YOU||910|90 \n 07.01.2024|Tea|80||170 \n 08.01.2024|Tea|6||176',
      { ...none, debit: 2, credit: 3 },
    ],
    [
      'the same where the money out has a minus',
      '05.01.2024|-10||90 \n 06.01.2024||40|130 \n 07.01.2024|-8||122 \n 08.01.2024|-2||120',
      { ...none, debit: 1, credit: 2 },
    ],
    [
      'a payment and a return are more than a single purchase',
      '05.01.2024|Tea|90| \n 06.01.2024|PAYMENT THANK YOU||910 \n 07.01.2024|TEA RETURN||18',
      { ...none, debit: 2, credit: 3 },
    ],
    [
      'interest that is paid is no income',
      `${'05.01.2024|Tea|9| \n '.repeat(2)}06.01.2024|Interest charge|4| \n 07.01.2024|Card payment||49`,
      { ...none, debit: 2, credit: 3 },
    ],
    [
      'two rows of a card in shops that nobody knows',
      '15.06.2024|PREAUTHORIZED PAYMENT||620.00|318.35 \n 12.06.2024|ZORBA BREWING|41.00||938.35',
      { ...none, debit: 2, credit: 3 },
    ],
    [
      'without a balance, money goes out more often',
      '05.01.2024|900| \n 06.01.2024||40 \n 07.01.2024||8',
      { ...none, debit: 2, credit: 1 },
    ],
    [
      'the number of a check stands beside its amount, never in place of one',
      [
        ...Array.from({ length: 9 }, (_, day) => `0${day + 1}.01.2024|Tea|-${day + 3}|`),
        '10.01.2024|Check|-50|1042',
      ].join(' \n '),
      { ...none, amount: 2 },
    ],
    [
      'references and constant numbers are no money',
      '05.01.2024|20240001|7|-3 \n 06.01.2024|20240002|7|-4 \n 07.01.2024|99990003|7|-5',
      { ...none, amount: 3 },
    ],
    [
      'amounts that are all alike are still the money where there is no other',
      '05.01.2024|Rent|-500.00|7 \n 05.02.2024|Rent|-500.00|7 \n 05.03.2024|Rent|-500.00|7',
      { ...none, amount: 2 },
    ],
  ]
  // The second and third arguments are the same for each table, so only the cells can make the
  // results differ.
  for (const [what, text, columns] of cases) deepEqual(valueColumns(tableOf(text), [], -1), columns, what)
})
