/*
 * Checks that `cardShop` picks the shop's name out of card payment texts in several languages, and
 * gives an empty string for a transfer, a currency purchase or plain rent. Card numbers, dates,
 * terminal codes and commission are cut away, while a place name directly behind the shop may
 * stay.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { cardShop } from '../../../src/import/readers/card-shop.ts'

test('the shop of a card payment is found in the words of its bank', () => {
  for (const [text, shop] of [
    ['BEA, Apple Pay Bakker Bart,PAS123 NR:AB12CD, 02.01.24/12:34 UTRECHT', 'Bakker Bart'],
    ['BEA NR:AB12CD 21.05.11/12.54 BAKKER BART UTRECHT ,PAS999', 'BAKKER BART UTRECHT'],
    ['COMPRA INTERNET EN PANADERÍA SOL, TARJETA 5489XXXXXXXX0012 , COMISION 0,00', 'PANADERÍA SOL'],
    ['COMPRA TARJ. 5402XXXXXXXX1234 EL HORNO-MADRID', 'EL HORNO-MADRID'],
    ['Kauf vom 01.01.2024 Karten Nr. XXXX1234 Dorfladen Zuerich', 'Dorfladen Zuerich'],
    ['TRANSFER FROM XXXX1234 TO SAVINGS', ''],
    ['Compra de divisas, enero', ''],
    ['RENT', ''],
  ])
    equal(cardShop(text), shop)
})
