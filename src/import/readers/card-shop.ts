/** The shop that a bank names somewhere in its text of a card payment; empty for any other text. */
export function cardShop(text: string): string {
  for (const payment of cardPayments) {
    const shop = payment.exec(text)?.[1]
    if (shop) return shop.trim()
  }
  return ''
}

const cardPayments = [
  // "BEA, Betaalpas Bakker Bart,PAS123 NR:AB12CD", and before 2015 "BEA NR:AB12CD 21.05.11/12.54 Bakker Bart,PAS123".
  /^(?:BEA|GEA|eCom)(?:, (?:Betaalpas|\w+ Pay)| NR:\S+ \S+) (.+?),PAS\d/,
  // "Compra Panadería Sol, Tarjeta 5489XXXXXXXX0012, Comisión 0,00"
  /^(?:compra|pago m[oó]vil)(?: internet)?(?: en)? ([^,]+),.*tarj/i,
  // "KARTEN NR. XXXX1234 DORFLADEN ZUERICH", but not "FROM XXXX1234 TO SAVINGS".
  /[X*]{4}\d{2,4} +(?!(?:to|from|an|von) )(\p{L}.*)/iu,
]
