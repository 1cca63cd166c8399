/*
 * Checks how the text of a bank line and the sign of its amount lead to a category when no feed
 * code helps. The cases separate payments to people from moves between own accounts, cash from the
 * shop where the machine stands, and charges from the thing they are charged on. One case also
 * depends on the current region, which is a shared setting and not an argument of leafOfWords.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { taxonomy } from '../../src/budget/names/taxonomy.ts'
import { leafOfWords } from '../../src/categories/leaf-of-words.ts'

const known = new Set(taxonomy.map(({ name }) => name))

test('money sent to somebody is no move between own accounts', () => {
  // The sign matters as much as the words: "TRANSFER TO JOHN SMITH" at -20 is "Other", but
  // "TRANSFER FROM JOHN SMITH" at 20 is "Other Transfer". A target such as SAVINGS or a masked
  // account number marks a move between own accounts, even on a ZELLE line.
  for (const [text, amount, leaf] of [
    ['ZELLE PAYMENT TO MARIA LOPEZ', -150, 'Other'],
    ['ZELLE TRANSFER TO SAVINGS', -150, 'Other Transfer'],
    ['VENMO PAYMENT', -20, 'Other'],
    ['PAYPAL INST XFER', -20, 'Other'],
    ['TRANSFER TO JOHN SMITH', -20, 'Other'],
    ['TRANSFER TO SAVINGS', -500, 'Other Transfer'],
    ['Transfer to [Visa]', -500, 'Credit Card Payment'],
    ['ONLINE TRANSFER TO JMS ...4471', -500, 'Other Transfer'],
    ['Online Banking transfer to SAV 8821 Confirmation# 1808309115', -500, 'Other Transfer'],
    ['ONLINE BANK TRANSFER 20260706', -500, 'Account Transfer'],
    ['Uebertrag Tagesgeld', -500, 'Other Transfer'],
    ['Umbuchung Jana Berger', -500, 'Account Transfer'],
    ['WIRE TRANSFER FEE', -25, 'Bank Fees'],
    // The other half of a real move must still pair.
    ['Bank Deposit to PP Account', 20, 'Account Transfer'],
    ['TRANSFER FROM JOHN SMITH', 20, 'Other Transfer'],
    ['DEPOSIT ONLINE 2210443 TFR HARBOR CHOICE', 500, 'Other Transfer'],
    ['ZELLE PAYMENT FROM MARIA LOPEZ', 150, 'Other Transfer'],
  ] as const) {
    equal(leafOfWords(text, amount, known), leaf, text)
  }
})

test('cash is not filed by where its machine stands, and interest by who pays it', () => {
  // A shop's name on a cash line must not win, so REWE or TESCO here does not lead to groceries. A
  // fee for the withdrawal is "Bank Fees", yet a line that merely mentions a commission of 0,00
  // stays a withdrawal.
  for (const [text, amount, leaf] of [
    ['ATM WITHDRAWAL AUTHORIZED ON 09/11 5800 COLLEGE AVE', -80, 'Withdrawal'],
    ['BKOFAMERICA ATM 07/10 #000008142 WITHDRWL SAFEWAY OAKLAND', -80, 'Withdrawal'],
    ['NON-BKOFAMERICA ATM 07/10 #000002429 WITHDRWL FEE', -3, 'Bank Fees'],
    ['BARGELDAUSZAHLUNG REWE MARKT BREMEN', -80, 'Withdrawal'],
    ['RETRAIT DAB 15/07/26 CARREFOUR CITY', -60, 'Withdrawal'],
    ['Retirada De Efectivo En Cajero Automatico Carrefour, Comision 0,00', -50, 'Withdrawal'],
    ['LNK TESCO EXP LEWI CD 4821', -40, 'Withdrawal'],
    ['CASH TESCO EXP LEWISHAM ATM', -40, 'Withdrawal'],
    ['カ－ド ローソンＡＴＭ', -30000, 'Withdrawal'],
    ['INTEREST PAID', 12.4, 'Interest & Dividends'],
    ['INTEREST CHARGE ON PURCHASES', -12.4, 'Bank Fees'],
  ] as const) {
    equal(leafOfWords(text, amount, known), leaf, text)
  }
  // This line is read under the Japanese region, and the region is set to US afterwards so that
  // the next test does not run under JP.
  setCurrentRegion('JP')
  equal(leafOfWords('手数料 ローソンＡＴＭ', -220, known), 'Bank Fees')
  setCurrentRegion('US')
})

test('a debt and a tax are known by their words, where nothing tells it nearer', () => {
  equal(leafOfWords('PERSONAL LOAN REPAYMENT 0011234567', -640, known), 'Other Debt Payment')
  equal(leafOfWords('MORTGAGE PAYMENT', -2100, known), 'Rent/Mortgage')
  equal(leafOfWords('INCOME TAX PAYMENT', -980, known), 'Taxes & Government')
})
