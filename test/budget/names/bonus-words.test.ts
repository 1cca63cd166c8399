/*
 * Checks that a pay line is taken for a bonus by its wording in several languages and scripts,
 * including half-width kana and capitals without accents.
 */
import { equal } from 'node:assert/strict'
import test from 'node:test'
import { namesBonus } from '../../../src/budget/names/bonus-words.ts'

test('a line about pay says in its own words that it is a bonus, and an employer has such words in its name', () => {
  // One word is not enough: 'PRIME DE NOEL' is a bonus, while 'PRIME LOGISTICS PAYROLL' is an
  // employer's name.
  for (const [line, isBonus] of [
    ['WEIHNACHTSGELD BRUCKNER GMBH', true],
    ['13. Gehalt 2026', true],
    ['VIR 13EME MOIS', true],
    ['PRIME DE NOEL', true],
    ['賞与 カ)ミナトシヨウジ', true],
    ['ﾎﾞｰﾅｽ', true],
    ['ΔΩΡΟ ΧΡΙΣΤΟΥΓΕΝΝΩΝ', true],
    ['13º salário', true],
    ['PRIME LOGISTICS PAYROLL', false],
    ['PREMIUM FOODS SALARY', false],
    ['CTY THUONG MAI LUONG', false],
    ['給与 カ)ミナトシヨウジ', false],
  ] as const)
    equal(namesBonus(line), isBonus, line)
})
