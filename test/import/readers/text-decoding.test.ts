/*
 * Texts are turned into bytes of a given encoding and must come back unchanged from the decoders.
 * decodeText has to find the encoding from the letters, helped by a region, while the OFX, OFC and
 * XML decoders also follow what the file declares. The encode helper makes the bytes by searching
 * through what TextDecoder yields, since the platform has no encoder but UTF-8.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import {
  decodeOfcText,
  decodeOfxText,
  decodeText,
  decodeXmlText,
} from '../../../src/import/readers/text-decoding.ts'

/** The text as a bank would write it: the platform only decodes. */
function encode(text: string, encoding: string): Uint8Array {
  // Maps each character to the first bytes that give it, so single bytes, tried first, win over
  // pairs.
  const bytesOf = new Map<string, number[]>()
  const decoder = new TextDecoder(encoding)
  const add = (...bytes: number[]) => {
    const character = decoder.decode(Uint8Array.from(bytes))
    // A pair that decodes to two characters is no single letter of the encoding and is skipped,
    // which makes the pair loop harmless for one-byte encodings such as koi8-r.
    if ([...character].length === 1 && !bytesOf.has(character)) bytesOf.set(character, bytes)
  }
  for (let first = 0; first < 256; first++) add(first)
  if (!/^(?:windows|iso)/i.test(encoding))
    for (let first = 0x81; first < 0xff; first++)
      for (let second = 0x40; second < 0xff; second++) add(first, second)
  // A character that the encoding lacks is dropped silently, and the comparison with the full text
  // then fails.
  return Uint8Array.from([...text].flatMap((character) => bytesOf.get(character) ?? []))
}

const utf8 = (text: string) => new TextEncoder().encode(text)

test('a table is read in the encoding that its letters fit', () => {
  // Kč in windows-1250 and Kè in windows-1252 are the same two bytes, 0x4B and 0xE8, so only the
  // region tells them apart. Elsewhere the letters outweigh it: simplified Chinese in gb18030 is
  // recognised even with TW.
  for (const [text, encoding, region] of [
    ['Дата операции;Сумма', 'windows-1251'],
    ['Żabka;świeże;żółć', 'windows-1250'],
    ['Żabka;świeże;żółć;źdźbło;ąę', 'iso-8859-2'],
    ['Příjem;Dvořák', 'windows-1250'],
    ['Müller;Straße;Öl', 'windows-1252'],
    ['Compañía;España', 'windows-1252'],
    ['Greiðsla;síðasta;þjónusta', 'windows-1252'],
    ['Kč', 'windows-1250', 'CZ'],
    ['Kè', 'windows-1252', 'DE'],
    ['Paid out;£12.50;£3 refund', 'windows-1252', 'US'],
    ['Plačilo računa', 'windows-1250', 'US'],
    ['Crème brûlée;Genève;caffè', 'windows-1252'],
    ['日期,金额,交易对方,摘要', 'gb18030'],
    ['ご利用日,スーパー', 'shift_jis'],
    ['取引日,お金額', 'shift_jis', 'JP'],
    ['取引日,出金額,残高', 'shift_jis', 'US'],
    ['거래일자,적요,출금액', 'euc-kr', 'KR'],
    ['交易日期,摘要,支出,存入', 'big5', 'TW'],
    ['日期,金额,交易对方,摘要', 'gb18030', 'TW'],
    ['Ημερομηνία;Ποσό', 'windows-1253', 'GR'],
    ['Ημερομηνία;Ποσό', 'windows-1253', 'US'],
    ['Λαϊκή αγορά;Φούρνος', 'windows-1253', 'GR'],
    ['거래일시,금액,내용', 'euc-kr', 'US'],
    ['交易日期,金額', 'big5', 'US'],
    ['Начислены проценты', 'windows-1251', 'US'],
    ['Дата;Описание;Сумма\nПЯТЁРОЧКА;Аптека', 'koi8-r', 'RU'],
    ['ДАТА;ОПЕРАЦИЯ;СУММА', 'windows-1251', 'RU'],
    ['Дата;Описание;Сумма\nПЯТЕРОЧКА;Аптека', 'ibm866', 'US'],
    ['Libellé;Débit\rPâtisserie;4,20\rÉlectricité;40,00', 'macintosh', 'FR'],
    ['Libellé;Débit\rPâtisserie;4,20\rÉlectricité;40,00', 'windows-1252', 'FR'],
    ['Müller;Straße;größer', 'windows-1252', 'GR'],
    ['Açıklama;ŞİŞLİ', 'windows-1254', 'TR'],
    ['Дата операции;Сумма', 'windows-1251', 'LV'],
    ['Mokėtojas;žvėrynas', 'windows-1257', 'LT'],
    ['תאריך,סכום', 'windows-1255', 'IL'],
    ['التاريخ,المبلغ', 'windows-1256', 'EG'],
    ['Libellé;Reçu;Débité', 'windows-1252', 'MA'],
    ['วันที่,ถอนเงิน', 'windows-874', 'TH'],
  ])
    equal(decodeText(encode(text, encoding), region), text, `${text} in ${encoding}`)
})

test('the euro of ISO-8859-15 is one', () => {
  // The euro is byte 0xA4 there, which windows-1252 would show as another currency sign.
  equal(decodeText(encode('Café;12,50 €', 'iso-8859-15')), 'Café;12,50 €')
})

test('UTF-16 is known with and without its mark, UTF-8 loses its mark', () => {
  const text = 'Date;Amount\n2024-03-01;12,50 €\n'
  const littleEndian = Buffer.from(text, 'utf16le')
  // swap16 changes a buffer in place, so a copy is swapped and the little-endian bytes stay as
  // they are.
  const bigEndian = Buffer.from(littleEndian).swap16()
  const mark = Buffer.from('\ufeff', 'utf16le')
  for (const bytes of [
    utf8(`\ufeff${text}`),
    littleEndian,
    bigEndian,
    Buffer.concat([mark, littleEndian]),
    Buffer.concat([Buffer.from(mark).swap16(), bigEndian]),
  ])
    equal(decodeText(bytes), text)
})

test('a letter that the bank cut in half does not spoil the others', () => {
  const whole = utf8('Müller;Bäckerei;Köln;Österreich;Straße')
  // 0xC3 begins a two-byte letter, but a semicolon follows. Only that byte becomes the replacement
  // character; the semicolon survives, and the text is still taken as UTF-8.
  const cut = Uint8Array.from([...whole, ...utf8('\nCaf'), 0xc3, ...utf8(';5\n')])
  equal(decodeText(cut), 'Müller;Bäckerei;Köln;Österreich;Straße\nCaf\ufffd;5\n')
})

test('a format is read as it declares, unless its bytes are UTF-8', () => {
  const sgml = 'OFXHEADER:100\nENCODING:USASCII\nCHARSET:1252\n\n<NAME>Café'
  const xml = (encoding: string) => `<?xml version="1.0" encoding="${encoding}"?><Nm>Łódź`
  // The third column is the encoding the bytes really have, which may differ from the declared
  // one. Text declared ISO-8859-1 is expected to read as windows-1252, and UTF-8 bytes are
  // recognised even under a utf-16 or unknown declaration.
  for (const [decode, text, encoding] of [
    [decodeOfxText, sgml, 'windows-1252'],
    [decodeOfxText, sgml, 'utf-8'],
    [decodeOfxText, sgml.replace('1252', 'ISO-8859-1'), 'windows-1252'],
    [decodeOfxText, sgml.replace('1252', 'NONE'), 'windows-1252'],
    [decodeOfxText, xml('windows-1250'), 'windows-1250'],
    [decodeOfxText, xml('utf-16'), 'utf-8'],
    [decodeXmlText, xml('iso-8859-1').replace('Łódź', 'Müller'), 'windows-1252'],
    [decodeXmlText, xml('UTF-8'), 'utf-8'],
    [decodeXmlText, xml('nonsense'), 'utf-8'],
    [decodeXmlText, '<meta content="text/html; charset=euc-kr"><td>빵집', 'euc-kr'],
    [decodeOfcText, '<CPAGE>1250\n<NAME>Łódź', 'windows-1250'],
    [decodeOfcText, '<CPAGE>65001\n<NAME>Łódź', 'utf-8'],
  ] as const)
    equal(decode(encoding === 'utf-8' ? utf8(text) : encode(text, encoding)), text)
})
