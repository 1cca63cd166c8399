import type { ShopWords } from '../shop-words.ts'

/** What comes in without work, as banks and offices call it. */
export const earnings: ShopWords = {
  'Interest & Dividends': `
    zinsen, habenzinsen, guthabenzinsen, zinsgutschrift, dividende, ertragsgutschrift, interets,
    intereses, 利息, 利子, リソク, 配当金`,
  'Other Income': `
    treas 310 US, va benef US, casttaxrfd US, edd ui US, child benefit, state pension, universal credit,
    kindergeld, familienkasse, elterngeld, familienbeihilfe, caf FR, allocations familiales, france travail,
    児童手当, ジドウテアテ, 年金`,
}
