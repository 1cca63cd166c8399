/*
 * Checks how a raw statement text becomes the short name that a list shows. Processor prefixes,
 * payment phrases, dates, phone numbers, store numbers and places are cut away, and text in
 * capitals is given ordinary case. Row labels build on this and fall back to rawer text when
 * nothing is left. The last test runs the same code, and the merchant keys, over very long texts.
 */
import { equal } from 'node:assert/strict'
import test from 'node:test'
import { displayMerchant, rowLabel, rowMerchantLabel } from '../../../src/budget/names/display-name.ts'
import { candidateMerchantKeys } from '../../../src/budget/names/merchant-identity.ts'
import { keepsPace } from '../../keeps-pace.ts'

test('a statement text becomes a short name', () => {
  // Cutting stops where it would eat the name. 'Direct Debit 123456' keeps its phrase because no
  // merchant follows, '1-800-FLOWERS' is a name where '1-800-555-1234' is a phone number, and a
  // text that is nothing but an account number is kept. Mixed case such as 'Blue Bottle COFFEE' is
  // left as written.
  for (const [text, expected] of [
    ['SQ *BLUE BOTTLE COFFEE', 'Blue Bottle Coffee'],
    ['paypal ** ACME STREAMING', 'Acme Streaming'],
    ["TST* JOE'S PIZZA #1234 NEW YORK", "Joe's Pizza"],
    ['WALMART STORE   04521 DALLAS', 'Walmart Store'],
    ['ACME MARKET * 2K4L59AB3', 'Acme Market'],
    ['UBER *TRIP', 'Uber *Trip'],
    ['NETFLIX.COM 866-579-7172 CA', 'Netflix.com'],
    ['Hulu 877-8244858 CA', 'Hulu'],
    ['RENT.COM 1-800-555-1234', 'Rent.com'],
    ['ALLBIRDS +18889638944', 'Allbirds'],
    ['24-7 GYM 1-800-FLOWERS', '24-7 Gym 1-800-Flowers'],
    ['7-ELEVEN', '7-Eleven'],
    ['AT&T', 'At&T'],
    ['BP 1234', 'BP'],
    ['BANK OF ÖREBRO ATM', 'Bank Of Örebro ATM'],
    ['DENİZ GİYİM İZMİR', 'Deniz Giyim İzmir'],
    ['BLUE\u00a0BOTTLE', 'Blue Bottle'],
    ['Merchant Name: ACME CORP; REF 123', 'Acme Corp'],
    ['TRANSFER DE89 3704 0044 0532 0130 00 ACME SUPERMARKET', 'Transfer Acme Supermarket'],
    ['Blue Bottle COFFEE 4521', 'Blue Bottle COFFEE'],
    ['NL91 ABNA  0417 1643 00', 'NL91 ABNA 0417 1643 00'],
    // How one paid, and when, is no part of the name.
    ['Kortköp 260612 ICA SUPERMARKET', 'Ica Supermarket'],
    ['PURCHASE AUTHORIZED ON 07/13 SAFEWAY #1234 OAKLAND CA', 'Safeway'],
    ['Purchase Authorized On 07/13 SQ *BLUE DOOR', 'Blue Door'],
    ['POS DEBIT - VISA PURCHASE 0712 99 RANCH MARKET', '99 Ranch Market'],
    ['Direct Debit 123456 AGL RETAIL', 'Agl Retail'],
    ['Direct Debit 123456', 'Direct Debit'],
    ['Kartenzahlung 7-ELEVEN', '7-Eleven'],
    ['Kartenzahlung 12.07. REWE', 'Rewe'],
    ['CARD PURCHASE 7-11 SEATTLE', '7-11 Seattle'],
    ['POS  26,62 AT  K2   09.10. 11:16 EUROSPAR DANKT 4082 KORNEUBURG 2100', 'Eurospar Dankt'],
    ['INTERNET-Überweisung Schwimmunion Nord', 'Schwimmunion Nord'],
    ['INTERNET-Überweisung', 'INTERNET-Überweisung'],
    ['Ｖｉｓａデビット　ＮＥＴＦＬＩＸ．ＣＯＭ', 'Netflix.com'],
    ['振込＊サトウ　ユキ', 'サトウ ユキ'],
    ['振込手数料', '振込手数料'],
    ['KORTKÖP 260612', 'Kortköp'],
    ['MORRISONS         \t ON 04 JUL BCC', 'Morrisons'],
    ['TFL TRAVEL CH CD 4821', 'Tfl Travel CH'],
    ['4821 03JUL26 C , TFL TRAVEL CH , LONDON GB', 'Tfl Travel CH'],
    ['RECURRING PAYMENT', 'Recurring Payment'],
    ['LIDL SAGT DANKE//BREMEN/DE', 'Lidl Sagt Danke'],
    ['ＡＭＡＺＯＮ．ＣＯ．ＪＰ', 'Amazon.co.jp'],
    ['ＮＴＴドコモ', 'NTTドコモ'],
    ['ＮＨＫ　放送受信料', 'NHK 放送受信料'],
    ['ﾃﾞﾝｷ ｾﾌﾞﾝ-ｲﾚﾌﾞﾝ', 'デンキ セブン-イレブン'],
    ['カ−ド　ローソン－渋谷', 'カード ローソン－渋谷'],
    ['Posters & More', 'Posters & More'],
    ['#7 DELI', ''],
    [' ', ''],
  ] as const) {
    equal(displayMerchant(text), expected)
  }
})

test('a row is never shown without a name', () => {
  // The merchant comes first, then the name if the merchant is blank. '#7 DELI' has an empty
  // display name, so the last step shows the raw text with its blanks tidied.
  equal(rowMerchantLabel({ merchant: 'ACME', name: 'CARD 1' }), 'Acme')
  equal(rowMerchantLabel({ merchant: ' ', name: 'CORNER SHOP' }), 'Corner Shop')
  equal(rowMerchantLabel({ merchant: null, name: ' #7  DELI ' }), '#7 DELI')
})

test('a check keeps its number in a list', () => {
  // Numbers are normally cut, but here they tell one check from another, so they stay with their
  // leading zeros. 'CHECKERS' and 'CHECK CARD' are no checks and lose theirs.
  for (const [name, shown] of [
    ['CHECK # 1042', 'Check #1042'],
    ['CHECK #0001042', 'Check #0001042'],
    ['CHECK PAID 1042', 'Check Paid #1042'],
    ['Cheque 000123', 'Cheque #000123'],
    ['CHECKERS 1234', 'Checkers'],
    ['CHECK CARD SAFEWAY 1234', 'Check Card Safeway'],
  ]) {
    equal(rowLabel({ merchant: name, name }), shown)
  }
})

test('no text, however long, holds the program up', async () => {
  // Each unit is something the patterns look for, such as a star, a hash or a code. Repeated
  // 100,000 times, it would expose a pattern that goes back over the same run again and again.
  const units = [' ', '1', 'A', '*', '#', '# ', '1 ', 'AA11 ', '*a', 'x1', '.', '1-', '…', '(1']
  // The closing '!' keeps a run from reaching the end of the text, so a pattern anchored there
  // fails late, which is its slowest case. Fourteen units with four openings make 56 texts.
  const texts = units.flatMap((unit) =>
    ['', 'A', 'AA11', 'SQ *'].map((opening) => `${opening}${unit.repeat(100_000)}!`),
  )
  await keepsPace(
    (text) => [displayMerchant(text), candidateMerchantKeys(text, text)],
    'CORNER SHOP 12 '.repeat(20_000),
    texts,
  )
})
