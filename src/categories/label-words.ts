import { foldWord } from './word-folding.ts'

/** What cards in Japan call all that is bought with them, beside the cash that they lend. */
export const cardUseLabels: ReadonlySet<string> = foldedWords('ショッピング, キャッシング')

/**
 * Labels that tell something only as part of a longer one. Some banks call all merchandise that comes in a bag, and a
 * card's bill, a fee and what is saved alike.
 */
export const vagueLabels: ReadonlySet<string> = foldedWords(`
  general, merchandise, general merchandise, finance, finances, finanzen, financien, finanze, finanzas
`)

/** Labels that say nothing. A check is one, as it tells neither who was paid nor for what. */
export const emptyLabels: ReadonlySet<string> = foldedWords(`
  category pending, pending, uncategorized, uncategorised, not categorized, not categorised, unclassified,
  no category, none, n/a, unassigned, unspecified, unknown, check, checks, cheque, cheques,
  ohne kategorie, nicht kategorisiert, unkategorisiert, unkategorisierte ausgaben,
  unkategorisierte einnahmen, keine kategorie, nicht zugeordnet, sans categorie, non categorise, non classe,
  a categoriser, sin categoria, sin categorizar, sin clasificar, senza categoria, non categorizzato,
  da categorizzare, geen categorie, niet gecategoriseerd, ongecategoriseerd, sem categoria, nao categorizado,
  bez kategorii, bez kategorie, nezarazeno, nezatrideno, nieskategoryzowane, okategoriserat, ukategorisert,
  ukategoriseret, luokittelematon, kategorisiz, 未分類, 未分类, 미분류
`)

function foldedWords(words: string): ReadonlySet<string> {
  return new Set(words.split(',').map(foldWord))
}
