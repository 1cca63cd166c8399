import { addDays } from '../src/bridge/days.ts'
import { randomNumbers } from './made-up-ledger.ts'

const firstDay = '2016-06-20'
const dayCount = 3650
const shopCount = 3000
const syllables = ['BA', 'DE', 'KI', 'LO', 'MU', 'NA', 'RE', 'SI', 'TO', 'VU']
const doorWords = ['BAKERY', 'MARKET', 'COFFEE', 'PHARMACY', 'CINEMA', 'GARAGE', 'HOTEL']
/** What the bank calls the kinds of its purchases; it leaves most of them open. */
const labels = ['', '', '', 'Lebensmittel', 'Eating out', 'Pottery']

/** The name of one of the shops; the first ones see most of the money. */
export function shopName(shop: number): string {
  const name = [shop, shop / 10, shop / 100].map((digits) => syllables[Math.floor(digits) % 10]).join('')
  return `${name} ${doorWords[shop % doorWords.length]}`
}

/** A bank's table of `count` rows over ten years. No two lines are alike, as each bears a reference. */
export function madeUpStatement(count: number): string {
  const random = randomNumbers(7)
  const lines = ['Date,Description,Amount,Balance,Account,Category']
  let balance = 5000
  const write = (row: number, text: string, amount: number, account: string, label: string) => {
    balance += amount
    const day = addDays(firstDay, Math.floor((row / count) * dayCount))
    lines.push(`${day},"${text}, REF ${row}",${amount.toFixed(2)},${balance.toFixed(2)},${account},${label}`)
  }
  for (let row = 0; row < count; row++) {
    const shop = Math.floor(random() * random() * shopCount)
    const amount = Math.round(random() * 9000 + 100) / 100
    if (row % 40 === 0) write(row, 'ACME PAYROLL', 2500, 'Checking', '')
    else if (row % 100 === 1) write(row, 'TRANSFER TO SAVINGS', -amount, 'Checking', '')
    else if (row % 100 === 2) write(row, 'TRANSFER FROM CHECKING', amount, 'Savings', '')
    else write(row, `${shopName(shop)} CARD PURCHASE`, -amount, 'Checking', labels[shop % labels.length])
  }
  return lines.join('\n')
}
