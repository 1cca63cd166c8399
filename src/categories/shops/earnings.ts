import type { ShopWords } from '../shop-words.ts'

/** What comes in without work, as banks and offices call it. */
export const earnings: ShopWords = {
  'Interest & Dividends': `
    zinsen, habenzinsen, guthabenzinsen, zinsgutschrift, dividende, ertragsgutschrift, 利息, リソク, 配当金`,
  'Other Income': 'kindergeld, familienkasse, elterngeld, familienbeihilfe, 児童手当, 年金',
}
