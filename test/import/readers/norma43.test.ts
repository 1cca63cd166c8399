/*
 * Builds Norma 43 records of fixed width and checks the rows and warnings of `readNorma43`. The
 * records follow the order of the format: 11 opens an account, 22 is a movement, 23 its text, 33
 * the account's totals and 88 the end of the file. Amounts are in cents. The tests hold a correct
 * file with two accounts against totals that differ and movements that cannot be read.
 */
import { deepEqual, equal, ok } from 'node:assert/strict'
import { test } from 'node:test'
import { readNorma43 } from '../../../src/import/readers/norma43.ts'

const cents = (amount: number) => String(amount).padStart(14, '0')

function header(account: string, opening: number, currency = '978'): string {
  return `11${account.padStart(18, '0')}2401012401312${cents(opening)}${currency}3ANA`
}

/**
 * The digit before the amount is 1 for a debit and 2 for a credit, and zero counts as a credit.
 * `days` holds two dates of six digits: rows take the first, and the second only where the first
 * is zeros, as with `000000240105`.
 */
function movement(amount: number, concept = '12', days = '240102240103'): string {
  return `22    0001${days}${concept}000${amount < 0 ? 1 : 2}${cents(Math.abs(amount))}`
}

/**
 * The first text is padded to 38 columns. One that fills them was cut inside a word and is joined
 * without a space, `SUP` + `ERMERCADO`, while the shorter `ANA` gets a space before `ALQUILER`.
 */
function text(first: string, second = ''): string {
  return `2301${first.padEnd(38)}${second}`
}

function end(counts: [debits: number, sum: number, credits: number, sum: number], closing: number): string {
  const [debits, debitSum, credits, creditSum] = counts
  const count = (number: number) => String(number).padStart(5, '0')
  return `33${'0'.repeat(18)}${count(debits)}${cents(debitSum)}${count(credits)}${cents(creditSum)}2${cents(closing)}`
}

async function read(lines: string[]) {
  const output = await readNorma43(Buffer.from(lines.join('\r\n')), 'a.txt')
  ok(output)
  return { ...output, rows: output.csv.split('\n').slice(1, -1) }
}

test('accounts, movements and their texts become rows that agree with the totals', async () => {
  // The first account adds up: 100.00 - 123.45 + 50.00 - 0.01 = 26.54. The movement of zero gives
  // no row but is one of the 2 credits counted. A movement without a text is named by its concept,
  // 12 as `Tarjeta`. The amount in record 24 is no movement of its own and stays out of the sums.
  const file = await read([
    header('1', 10_000),
    movement(-12_345),
    text('COMPRA EN LA TIENDA DE LA ESQUINA, SUP', 'ERMERCADO'),
    movement(5000, '04', '000000240105'),
    text('ANA', 'ALQUILER'),
    movement(-1),
    // Nothing was moved, but the bank counts it.
    movement(0),
    end([2, 12_346, 2, 5000], 2654),
    header('2', 0, '840'),
    movement(100, '77'),
    `2401978${cents(90)}`,
    text('', 'DIVISA'),
    end([0, 0, 1, 100], 100),
    `88${'9'.repeat(18)}000014`,
    '\x1a',
  ])
  const [one, two] = ['1', '2'].map((account) => account.padStart(18, '0'))
  deepEqual(file.rows, [
    `2024-01-02,"COMPRA EN LA TIENDA DE LA ESQUINA, SUPERMERCADO",,-123.45,${one},`,
    `2024-01-05,ANA ALQUILER,,50.00,${one},`,
    `2024-01-02,Tarjeta,,-0.01,${one},`,
    `2024-01-02,DIVISA,,1.00,${two},`,
  ])
  deepEqual([file.account, file.currency], [one, 'EUR'])
  deepEqual(file.warnings, [
    'This file holds statements in EUR and USD. Nothing is converted: the figures land as they are.',
  ])
})

test('a total that differs and a movement that cannot be read are told', async () => {
  const unbalanced = /^One statement's balances do not add up/
  // 10.00 - 1.00 = 9.00 is right. Each end has one false figure, in turn the closing balance, the
  // number of debits and the sum of credits, and each must lead to a single warning.
  for (const totals of [end([1, 100, 0, 0], 901), end([2, 100, 0, 0], 900), end([1, 100, 0, 7], 900)]) {
    const { warnings } = await read([header('1', 1000), movement(-100), totals])
    equal(warnings.length, 1)
    ok(unbalanced.test(warnings[0]))
  }
  // The first movement has zeros for both days. The second has a day but stands after the
  // account's record 33, so it belongs to no account. The text `PAN` is dropped with its movement
  // and not counted.
  const { rows, warnings } = await read([
    header('1', 0),
    movement(-100, '12', '000000000000'),
    text('PAN'),
    end([0, 0, 0, 0], 0),
    movement(-100),
  ])
  deepEqual([rows, warnings], [[], ['2 Norma 43 lines were left out because they could not be read.']])
})
