/**
 * What banks outside the large markets print above their columns. Latin letters stand without marks, and of
 * two words that one bank prints side by side, the column we want stands first.
 */
export const worldHeaderWords: {
  readonly date: readonly string[]
  readonly description: readonly string[]
  readonly amount: readonly string[]
  readonly category: readonly string[]
} = {
  date: [
    // Korean, Chinese
    ...['거래일자', '거래날짜', '이용일자', '이용일', '승인일자', '날짜', '交易日期', '交易日', '消费日期'],
    ...['消費日期', '消費日', '记账日期', '記帳日期', '帳務日期', '入帳日', '日期'],
    // Polish, Czech, Slovak, Hungarian
    ...['data operacji', 'data transakcji', 'data ksiegowania', 'datum provedeni', 'datum transakce'],
    ...['datum zauctovani', 'datum transakcie', 'datum zauctovania', 'tranzakcio datuma'],
    ...['tranzakcio idopontja', 'konyvelesi datum', 'konyveles'],
    // Vietnamese, Thai, Indonesian, Malay
    ...['ngay giao dich', 'ngay', 'วันที่ทำรายการ', 'วันที่', 'tanggal transaksi', 'tanggal', 'tgl'],
    ...['tarikh transaksi', 'tarikh'],
    // Ukrainian, Russian, Bulgarian, Serbian in both scripts, Croatian, Slovenian
    ...['дата операції', 'дата і час операції', 'дата транзакції', 'дата операции'],
    ...['дата совершения операции', 'дата транзакции', 'дата проводки', 'дата обработки'],
    ...['дата на операцията', 'дата на транзакция', 'дата', 'датум трансакције', 'датум књижења', 'датум'],
    ...['datum transakcije', 'datum izvrsenja', 'datum knjizenja', 'datum placila'],
    // Turkish, Greek, Romanian
    ...['islem tarihi', 'tarih', 'ημερομηνια συναλλαγης', 'ημερομηνια', 'ημ/νια', 'data tranzactiei'],
    ...['data tranzactie', 'data inregistrarii', 'data procesarii'],
    // Swedish, Norwegian, Danish, Icelandic, Lithuanian
    ...['transaktionsdatum', 'transaktionsdag', 'bokforingsdag', 'bokforingsdatum', 'reskontradatum'],
    ...['transaksjonsdato', 'bokforingsdato', 'bokfort dato', 'bogforingsdato', 'dagsetning', 'dags'],
    ...['bokunardagur', 'operacijos data', 'mokejimo data'],
    // Hebrew, Arabic
    ...['תאריך עסקה', 'תאריך רכישה', 'תאריך', 'تاريخ العملية', 'تاريخ المعاملة', 'التاريخ', 'تاريخ القيد'],
    ...['تاريخ'],
    // Latin American Spanish, Brazilian Portuguese
    ...['fecha de operacion', 'fecha de transaccion', 'fecha transaccion', 'fecha de movimiento'],
    ...['fecha movimiento', 'fecha de compra', 'fecha de proceso', 'data do lancamento', 'data da compra'],
    'dia',
  ],
  description: [
    // Korean, Chinese
    ...['기재내용', '거래기록사항', '거래내용', '내용', '적요', '이용가맹점', '이용내역', '交易描述'],
    ...['交易说明', '交易摘要', '商品说明', '摘要', '交易备注', '交易詳情', '交易明細', '消費明細', '說明'],
    ...['交易资讯', '交易資訊', '附言', '用途', '商品', '备注', '備註'],
    // Polish, Czech, Slovak, Hungarian
    ...['opis operacji', 'opis transakcji', 'szczegoly transakcji', 'tytul', 'tytulem', 'tytul operacji'],
    ...['opis', 'popis transakce', 'popis', 'zprava pro prijemce', 'zprava', 'poznamka', 'popis transakcie'],
    ...['sprava pre prijimatela', 'informacia pre prijemcu', 'ucel platby', 'kozlemeny', 'reszletek'],
    ...['megnevezes', 'leiras', 'tranzakcio leirasa'],
    // Vietnamese, Thai, Indonesian, Malay
    ...['noi dung giao dich', 'noi dung', 'dien giai', 'mo ta giao dich', 'mo ta', 'chi tiet giao dich'],
    ...['รายละเอียด', 'คำอธิบาย', 'รายการ', 'keterangan', 'uraian transaksi', 'uraian', 'deskripsi'],
    ...['rincian transaksi', 'butiran', 'penerangan'],
    // Ukrainian, Russian, Bulgarian, Serbian in both scripts, Croatian, Slovenian
    ...['призначення платежу', 'опис операції', 'деталі операції', 'призначення', 'опис'],
    ...['назначение платежа', 'описание операции', 'описание', 'детали', 'детали операции', 'назначение'],
    ...['основание', 'описание на операцията', 'пояснения', 'операция', 'опис трансакције', 'сврха плаћања'],
    ...['opis transakcije', 'svrha placanja', 'svrha', 'opis placanja', 'namen placila', 'namen'],
    ...['namen nakazila'],
    // Turkish, Greek, Romanian
    ...['aciklama', 'islem aciklamasi', 'islem detayi', 'αιτιολογια', 'περιγραφη', 'περιγραφη συναλλαγης'],
    ...['αιτιολογια συναλλαγης', 'descriere', 'detalii tranzactie', 'descrierea tranzactiei', 'detalii'],
    ...['explicatii'],
    // Swedish, Norwegian, Danish, Icelandic, Lithuanian, Latvian, Estonian
    ...['beskrivning', 'transaktionstext', 'rubrik', 'forklaring', 'beskrivelse', 'tittel'],
    ...['posteringstekst', 'skyring', 'lysing', 'texti', 'mokejimo paskirtis', 'paaiskinimai', 'paskirtis'],
    ...['maksajuma merkis', 'informacija sanemejam', 'selgitus', 'makse selgitus'],
    // Hebrew, Arabic
    ...['תיאור התנועה', 'תיאור', 'תיאור פעולה', 'שם בית עסק', 'שם בית העסק', 'פרטים', 'הפעולה', 'البيان'],
    ...['الوصف', 'وصف العملية', 'تفاصيل العملية', 'التفاصيل'],
    // Latin American Spanish, Brazilian Portuguese
    ...['descripcion del movimiento', 'descripcion de la transaccion', 'glosa', 'leyenda'],
    ...['historico do lancamento', 'historico', 'lancamento', 'estabelecimento'],
  ],
  amount: [
    // Korean, Chinese
    ...['거래금액', '이용금액', '승인금액', '금액', '交易金额', '交易金額', '金额', '新臺幣金額', '金額'],
    // Polish, Czech, Slovak, Hungarian
    ...['kwota operacji', 'kwota transakcji', 'kwota', 'castka', 'castka v mene uctu', 'suma transakcie'],
    ...['tranzakcio osszege', 'konyvelt osszeg', 'osszeg'],
    // Vietnamese, Thai, Indonesian, Malay
    ...['so tien giao dich', 'so tien', 'จำนวนเงิน', 'jumlah', 'nominal', 'amaun'],
    // Ukrainian, Russian, Bulgarian, Serbian in both scripts, Croatian, Slovenian
    ...['сума операції', 'сума', 'сумма операции', 'сумма', 'износ', 'iznos transakcije', 'iznos', 'znesek'],
    // Turkish, Greek, Romanian
    ...['islem tutari', 'tutar', 'ποσο συναλλαγης', 'ποσο', 'suma tranzactiei', 'suma tranzactie'],
    // Swedish, Norwegian, Icelandic, Lithuanian
    ...['belopp', 'belop', 'upphaed', 'fjarhaed', 'suma eur', 'suma'],
    // Hebrew, Arabic
    ...['סכום חיוב', 'סכום', 'סכום עסקה', 'مبلغ العملية', 'المبلغ'],
    // Latin American Spanish, Portuguese
    ...['monto', 'monto de la transaccion', 'montante', 'quantia'],
  ],
  category: [
    ...['카테고리', '分类', '交易分类', '類別', '分類', 'kategoria', 'kategorie plateb', 'danh muc'],
    ...['категорія', 'категория', 'категорија', 'kategori', 'flokkur', 'kategorie', 'κατηγορια'],
    ...['kategorija', 'หมวดหมู่', 'קטגוריה', 'ענף', 'التصنيف', 'الفئة', 'categorie tranzactie', 'rubro'],
    ...['luokka', 'kategooria'],
  ],
}
