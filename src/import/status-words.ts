import { wordPattern } from './table/word-pattern.ts'

/** Finds in a cell, as written, that a row is not booked yet. */
export const pendingWords: RegExp = wordPattern([
  ...['pending', 'reserved', 'authorisation hold', 'authorization hold', 'not posted', 'not yet posted'],
  ...['not booked', 'not yet booked', 'unposted', 'unbooked', 'non contabilizzat*', 'da contabilizzare'],
  ...['non comptabilis*', 'no contabilizad*', 'nao contabilizad*', 'não contabilizad*', 'niet geboekt'],
  ...['nicht gebucht', 'ej bokförd*', 'ej bokford*', 'ikke bogført', 'ikke bogfort', 'ikke bokført'],
  ...['ikke bokfort', 'nie zaksięgowan*', 'nie zaksiegowan*', 'reserverat', 'reserverad', 'skyddat belopp'],
  ...['vorgemerkt', 'vormerkung', 'vormerkposten', 'reserviert', 'noch nicht gebucht', 'en attente'],
  ...['en cours de traitement', 'pendiente', 'retenido', 'in sospeso', 'in attesa', 'in afwachting'],
  ...['gereserveerd', 'venter', 'ventende', 'reservert', 'odottaa', 'oczekujac*', 'oczekując*'],
  ...['zablokowan*', 'blokada', 'blokace', 'pendente', 'pendentes', 'reserveret', 'katevaraus', 'beklemede'],
  ...['в обработке', 'в обробці', '未確定', '確定前', '処理中'],
])

const pendingStatuses = [
  ...['(?:pre[- ]?)?authori[sz]ed', '(?:pre[- ]?)?authori[sz]ation', 'hold', 'on hold', 'held', 'processing'],
  ...['in progress', 'in process', 'unsettled', 'not settled', 'uncleared', 'not cleared', 'scheduled'],
  ...['upcoming', 'planned'],
]

/** Matches a whole status cell, folded, of a row that is not booked yet. */
export const pendingStatusWords = new RegExp(`^(?:(?:${pendingStatuses.join('|')})$|awaiting\\b)`)

/** What a whole status cell, folded, says of a row that is booked. */
export const postedStatusWords: ReadonlySet<string> = new Set([
  ...['posted', 'booked', 'settled', 'complete', 'completed', 'cleared', 'done', 'success', 'successful'],
  ...['executed', 'processed', 'approved', 'accepted', 'confirmed', 'paid', 'finished', 'ok', 'valid'],
  ...['validated', 'realised', 'realized'],
  // German, French, Italian
  ...['gebucht', 'verbucht', 'ausgefuhrt', 'erledigt', 'vervollstandigt', 'abgeschlossen', 'umsatz gebucht'],
  ...['comptabilise', 'comptabilisee', 'execute', 'executee', 'effectue', 'effectuee', 'termine', 'terminee'],
  ...['valide', 'validee', 'accepte', 'acceptee', 'regle', 'reglee', 'contabilizzato', 'contabilizzata'],
  ...['eseguito', 'eseguita', 'completato', 'completata'],
  // Spanish, Portuguese
  ...['contabilizado', 'contabilizada', 'completado', 'completada', 'realizado', 'realizada', 'liquidado'],
  ...['liquidada', 'procesado', 'procesada', 'aprobado', 'aprobada', 'ejecutado', 'ejecutada', 'finalizado'],
  ...['finalizada', 'concluido', 'concluida', 'efetuado', 'efetuada', 'efetivado', 'efetivada', 'processado'],
  ...['processada', 'aprovado', 'aprovada', 'pago', 'paga'],
  // Dutch, Swedish, Danish and Norwegian
  ...['geboekt', 'uitgevoerd', 'voltooid', 'verwerkt', 'geaccepteerd', 'bokford', 'bokfort', 'genomford'],
  ...['genomfort', 'slutford', 'slutfort', 'bogfort', 'gennemfort', 'udfort', 'gjennomfort', 'utfort'],
  // Polish, Czech, Slovak, Hungarian, Finnish
  ...['zaksiegowana', 'zaksiegowano', 'zaksiegowany', 'rozliczona', 'rozliczono', 'zrealizowana'],
  ...['zrealizowano', 'wykonana', 'wykonano', 'zakonczona', 'zauctovano', 'zauctovana', 'zauctovane'],
  ...['provedeno', 'provedena', 'dokonceno', 'dokoncena', 'realizovano', 'uctovano', 'vykonana', 'vykonane'],
  ...['dokoncene', 'dokoncena', 'realizovana', 'konyvelt', 'konyvelve', 'teljesitett', 'teljesult'],
  ...['vegrehajtva', 'kirjattu', 'toteutunut', 'toteutettu', 'suoritettu', 'valmis'],
  // Turkish, Bulgarian, Russian, Ukrainian
  ...['gerceklesti', 'tamamlandi', 'onaylandi', 'осчетоводена', 'осчетоводено', 'изпълнена', 'изпълнено'],
  ...['приключена', 'исполнен', 'исполнена', 'исполнено', 'проведен', 'проведена', 'проведено', 'выполнен'],
  ...['выполнена', 'выполнено', 'завершена', 'завершено', 'успешно', 'виконано', 'виконана', 'проведено'],
  ...['завершено', 'успішно'],
  // Japanese, Chinese, Korean
  ...['完了', '済', '確定', '已入账', '已完成', '成功', '交易成功', '支付成功', '已入帳', '완료', '승인'],
  ...['정상'],
])

/** Finds in the title of a list, folded and without its signs, that its rows are not booked yet. */
export const pendingListWords: RegExp = wordPattern(
  [
    ...['authorisations', 'authorizations', 'preauthorisations', 'preauthorizations', 'autorizaciones'],
    ...['autorizacoes', 'pending', 'unposted', 'vormerkungen', 'vorgemerkte', 'in attesa', 'en attente'],
    ...['movimientos pendientes', 'transacciones pendientes', 'operaciones pendientes'],
    ...['transacoes pendentes', 'lancamentos pendentes', 'movimentos pendentes', 'in afwachting'],
    ...['reserverade belopp', 'operacje oczekujace', 'transakcje oczekujace'],
  ],
  ['保留中', '未確定', '승인 대기', '승인대기'],
)

/** Finds in such a title that it speaks of something else: a balance, an amount, or rows without the pending ones. */
export const pendingListExclusions: RegExp = wordPattern([
  ...['balance', 'balances', 'saldo', 'solde', 'total', 'totale', 'summe', 'limit', 'limite', 'available'],
  ...['disponible', 'disponibile', 'verfugbar', 'betrag', 'amount', 'importe', 'montant', 'importo', 'valor'],
  ...['bedrag', 'belopp kvar', 'exclu*', 'without', 'not', 'no', 'non', 'nicht', 'ohne', 'kein*', 'sans'],
  ...['sin', 'senza', 'sem', 'zonder', 'utan', 'bez'],
])
