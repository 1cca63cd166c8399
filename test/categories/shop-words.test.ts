/*
 * Checks which category a bank line gets from its words, its country and the sign of its amount.
 * The region is state shared by the whole module, so it has to be set before classifyByKeywords is
 * called. Most tests are tables that run through assertFiled as spending; wages are tested with
 * money coming in. The last test walks through the word files themselves and looks up the names
 * they hold.
 */
import { deepEqual, equal } from 'node:assert/strict'
import { afterEach, test } from 'node:test'
import { setCurrentRegion } from '../../src/budget/money/regions.ts'
import { type TaxonomyEntry, taxonomy, taxonomyParentOf } from '../../src/budget/names/taxonomy.ts'
import { wordFile, wordFilesIn } from '../../src/budget/names/word-files.ts'
import { classifyByKeywords } from '../../src/categories/keywords.ts'
import { shopFinder } from '../../src/categories/shop-words.ts'

// Puts the region back, as a test leaves behind the country of its last line and the next one
// could be read by it.
afterEach(() => void setCurrentRegion('US'))

/**
 * Sets the region anew for each line, so lines of different countries can stand in one table. The
 * amount of -10 makes each line spending, and the message names the line that failed.
 */
function assertFiled(lines: readonly (readonly [country: string, text: string, category: string])[]) {
  for (const [country, text, category] of lines) {
    setCurrentRegion(country)
    equal(classifyByKeywords(text, -10), category, `${country} ${text}`)
  }
}

// Near misses stand beside the shops: a surname or a CURRY HOUSE that resembles a shop's name
// stays Other. Japanese lines come in full width, in half width or with a hyphen for the long
// vowel mark, and must still be recognized. One word is not always enough: a line that starts with
// UNITED is Insurance, Other or Flights, depending on what follows.
test('a shop is known by the line that banks of its country print', () => {
  assertFiled([
    ['GB', 'TESCO STORES 2345', 'Groceries'],
    ['GB', "SAINSBURY'S S/MKT", 'Groceries'],
    ['GB', 'CURRYS 0123 LEEDS', 'Electronics'],
    ['GB', 'STAR OF INDIA CURRY HOUSE', 'Other'],
    ['GB', 'J MORRISON', 'Other'],
    ['DE', 'LIDL DIENSTLEISTUNG', 'Groceries'],
    ['AT', 'HOFER DANKT  0527  K2   18.09. 17:20', 'Groceries'],
    ['AT', 'Maria Hofer', 'Other'],
    ['NO', 'REMA1000 OSLO', 'Groceries'],
    ['DK', 'Coop365 Frederiksberg', 'Groceries'],
    ['TR', 'ŞOK MARKET', 'Groceries'],
    ['TR', 'A101 1234 ANKARA', 'Groceries'],
    ['TR', 'A SHOP', 'Shopping'],
    ['JP', 'セブン－イレブン 渋谷店', 'Groceries'],
    ['JP', 'ﾌｱﾐﾘ-ﾏ-ﾄ', 'Groceries'],
    ['JP', 'ＥＮＥＯＳ　ＳＳ', 'Gas & Fuel'],
    ['JP', 'ﾃﾞﾝｷ ﾄｳｷﾖｳﾃﾞﾝﾘﾖｸ', 'Gas & Electric'],
    ['JP', 'ヤマダデンキ　池袋', 'Electronics'],
    ['JP', 'ドトールコーヒー　水道橋店', 'Coffee Shops'],
    ['JP', 'さくら歯科クリニック', 'Dental'],
    ['JP', '口座振替　ヨコハマシ　シケンミンゼイ', 'Taxes & Government'],
    ['JP', '仲戸　太郎', 'Other'],
    ['KR', 'GS25역삼점', 'Groceries'],
    ['KR', '이마트24 성수점', 'Groceries'],
    ['US', 'WM SUPERCENTER #1234', 'Groceries'],
    ['US', 'FOOD LION #12', 'Groceries'],
    ['US', 'COSTCO GAS #0482', 'Gas & Fuel'],
    ['US', 'UBER *EATS', 'Restaurants & Bars'],
    ['US', 'UNITED HEALTHCARE PREMIUM', 'Insurance'],
    ['US', 'UNITED RENTALS 12', 'Other'],
    ['US', 'UNITED 0162345678901 UNITED.COM', 'Flights'],
    ['US', 'DELTA AIR 0062345678901 ATLANTA', 'Flights'],
    ['US', 'DEPT EDUCATION STUDENT LN', 'Student Loan'],
    // People shop abroad.
    ['SE', 'ESSELUNGA MILANO', 'Groceries'],
  ])
})

// The same two words mean fuel in SE and groceries in HK, and a name that is known in PH gives
// Other in DE.
test('a name counts in its own country, where it comes before a shop of the world', () => {
  assertFiled([
    ['PH', 'MANG INASAL SM NORTH', 'Restaurants & Bars'],
    ['DE', 'MANG INASAL SM NORTH', 'Other'],
    ['SE', 'CIRCLE K MALMO', 'Gas & Fuel'],
    ['HK', 'CIRCLE K CENTRAL', 'Groceries'],
    ['PL', 'PEPCO 1234', 'Clothing'],
  ])
})

// AU is used for every line, so the word has to be found without help from the region. The split
// needs a comma with white space behind it, which keeps names of several words whole and lets the
// list run over line breaks.
test('a pharmacy is one in every language, wherever the ledger is', () => {
  assertFiled(
    `APOTHEKE AM MARKT, PHARMACIE DU PARC, FARMACIA SOL, APOTHEEK, APOTEK, APTEEKKI, APTEKA, LÉKÁRNA, LEKÁREŇ,
    GYÓGYSZERTÁR, LJEKARNA, FARMACIE, АПТЕКА 36, АПОТЕКА, ΦΑΡΜΑΚΕΙΟ, ECZANE, APTEEK, APTIEKA, VAISTINĖ, LYFJABÚÐ, APOTIK,
    FARMASI, NHÀ THUỐC AN TÂM, ร้านขายยาดี, صيدلية النور, בית מרקחת, फार्मेसी, ফার্মেসি, ෆාමසි, ፋርማሲ, 薬局, 药店, 藥局, 약국`
      .split(/,\s+/)
      .map((text) => ['AU', text, 'Pharmacy'] as const),
  )
})

// Built like the pharmacy list: the region stays AU, and terms of two words, such as PASAR RAYA,
// are tested as one line.
test('a supermarket is one in every language, wherever the ledger is', () => {
  assertFiled(
    `SUPERMARKT, SUPERMARCHÉ DU PARC, SUPERMERCADO, SUPERMERCATO, STORMARKNAD, DAGLIGVARE, RUOKAKAUPPA, SKLEP SPOŻYWCZY,
    POTRAVINY, ÉLELMISZER, SAMOPOSLUGA, ALIMENTARA, СУПЕРМАРКЕТ, ПРОДУКТЫ 24, ПРОДУКТИ, ΣΟΥΠΕΡ ΜΑΡΚΕΤ, BAKKAL, TOIDUPOOD,
    PARTIKAS VEIKALS, MAISTO PREKĖS, MATVÖRUVERSLUN, SWALAYAN, PASAR RAYA, SIÊU THỊ, ซูเปอร์มาร์เก็ต, سوبر ماركت, מכולת,
    किराना, মুদি দোকান, සුපිරි වෙළඳසැල, ሱፐርማርኬት, スーパーマーケット, 超市, 超級市場, 슈퍼마켓`
      .split(/,\s+/)
      .map((text) => ['AU', text, 'Groceries'] as const),
  )
})

// In Arabic, a missing hamza, a stretched letter or another final letter must not matter. Hindi
// vowel signs must: without them बीमा would shrink to बम, two letters that also meet where the
// words of रोबो मोबाइल join.
test('letters that people leave out or mix up do not part a name, and vowel signs do', () => {
  assertFiled([
    ['SA', 'أسواق العثيم', 'Groceries'],
    ['SA', 'اسواق العثيم', 'Groceries'],
    ['SA', 'صـيـدلـيه', 'Pharmacy'],
    ['IN', 'जीवन बीमा', 'Insurance'],
    ['IN', 'रोबो मोबाइल', 'Other'],
  ])
})

// FLUGHAFEN means Flights only when no shop stands before it. Likewise MIETE decides over the
// property manager, who alone gives Other Housing.
test('the place where a shop stands is not what was bought, nor is who gets the rent', () => {
  assertFiled([
    ['DE', 'REWE FLUGHAFEN', 'Groceries'],
    ['DE', 'FLUGHAFEN BERLIN', 'Flights'],
    ['MX', 'OXXO UNIVERSIDAD', 'Groceries'],
    ['DE', 'MIETE HAUSVERWALTUNG BERGER', 'Rent/Mortgage'],
    ['DE', 'HAUSVERWALTUNG BERGER', 'Other Housing'],
  ])
})

// SPA after a firm's name is no beauty salon in IT, but DAY SPA is one there too. RENT is a home
// in one line and a car in another, and INTERNET in front of a transfer, even one with a garbled
// umlaut, is no internet bill.
test('a word is read as its country means it', () => {
  for (const [text, answers] of [
    ['METRO 123', { US: 'Public Transit', CA: 'Groceries', MX: 'Public Transit', SE: 'Other' }],
    ['BART JANSEN', { US: 'Public Transit', NL: 'Other' }],
    ['TARGET', { US: 'Shopping', AU: 'Shopping', DE: 'Other' }],
    ['TIM SPA', { US: 'Other', IT: 'Phone' }],
    ['ROSSI SPA MILANO', { IT: 'Other' }],
    ['CITY NAIL & SPA', { US: 'Hair & Beauty' }],
    ['BLISS DAY SPA', { US: 'Hair & Beauty', IT: 'Hair & Beauty' }],
    ['SIXT RENT A CAR', { US: 'Other Travel', DE: 'Other Travel' }],
    ['HUDSON PROPERTIES RENT', { US: 'Rent/Mortgage' }],
    ['INTERNET-Überweisung Margit Putz', { AT: 'Other' }],
    ['INTERNET-??berweisung Margit Putz', { AT: 'Other' }],
    ['CITY INTERNET', { AT: 'Internet & Cable' }],
  ] as const) {
    // The same text is classified again under each region, so an answer kept from the country
    // before would fail here.
    for (const [country, category] of Object.entries(answers)) {
      setCurrentRegion(country)
      equal(classifyByKeywords(text, -10), category, `${country} ${text}`)
    }
  }
})

// The word for rent decides when a surname beside it is also a shop's name. A town after a shop
// does not change the category, even if the town's name is a firm elsewhere. A shop's name with
// BANK or MOBILE behind it is no longer the shop, and a country code at the end of a line is no
// name.
test('no shop is found in the name of a person, a town or another firm', () => {
  assertFiled([
    ['NL', 'HR J MEIJER HUUR', 'Rent/Mortgage'],
    ['DE', 'Anna Kröger', 'Other'],
    ['SE', 'ERIK NORDSTRÖM', 'Other'],
    ['NO', 'FINN OLSEN', 'Other'],
    ['NO', 'FINN.NO', 'Other Shopping'],
    ['FR', 'VIR M LECLERC JEAN LOYER', 'Rent/Mortgage'],
    ['FR', 'E.LECLERC', 'Groceries'],
    ['GB', 'MR PRICE', 'Other'],
    ['DE', 'LIDL ENGEN', 'Groceries'],
    ['FR', 'LIDL ORANGE', 'Groceries'],
    ['US', 'CVS BURLINGTON VT', 'Pharmacy'],
    ['DE', 'Anna Müller', 'Other'],
    ['IE', 'CARD 123 IE', 'Other'],
    ['US', 'CVS NEW IBERIA LA', 'Pharmacy'],
    ['US', 'PEPCO PAYMENT', 'Gas & Electric'],
    ['US', 'OCHSNER HEALTH', 'Healthcare'],
    ['IT', 'MD SPA ROMA', 'Groceries'],
    ['GB', 'TESCO MOBILE', 'Phone'],
    ['GB', 'BP LEWISHAM', 'Gas & Fuel'],
    ['GB', 'A SMITH CURRY BP', 'Other'],
    ['GB', 'TESCO BANK', 'Other'],
    ['ES', 'ALQUILER DE COCHES', 'Other Travel'],
  ])
})

// The word for wages wins over a shop's name in the same line, and is found when a month is joined
// to it, as in 7월급여, or when small kana are written large, as in ｷﾕｳﾖ.
test('wages are money that comes in', () => {
  for (const [country, text] of [
    ['US', 'ACME LABS PAYROLL'],
    ['US', 'GUSTO PAY 123456'],
    ['DE', 'Gehalt Juli REWE Markt GmbH'],
    ['SE', 'LÖN ACME'],
    ['JP', '給与 ACME'],
    ['JP', 'ｷﾕｳﾖ'],
    ['KR', '7월급여'],
  ] as const) {
    setCurrentRegion(country)
    equal(classifyByKeywords(text, 2000), 'Wages', text)
  }
  // The region is still KR from the last line of the loop, so these German and British words have
  // to be understood outside their own countries.
  equal(classifyByKeywords('Zinsen 3. Quartal', 12), 'Interest & Dividends')
  equal(classifyByKeywords('HMRC CHILD BENEFIT', 102.4), 'Other Income')
  // The same kind of word with money going out is a wage that was paid, not earned, so it must not
  // become Wages.
  equal(classifyByKeywords('LOHN HAUSHALTSHILFE', -200), 'Other')
  setCurrentRegion('US')
  equal(classifyByKeywords('SSA TREAS 310 XXSOC SEC', 1650), 'Other Income')
  equal(classifyByKeywords('SECURITY DEPOSIT', -200), 'Other')
})

test('every name is found under the leaf on which it stands, and a number alone is no name', () => {
  // Other has no group but can still be filed under, so it counts as a leaf.
  const isLeaf = ({ name, group }: TaxonomyEntry) => group !== null || name === 'Other'
  // These headings are allowed in the word files but are no categories, so their names are not
  // looked up below.
  const noShops = ['bank', 'broker', 'card', 'state']
  const lines = new Set([...taxonomy.filter(isLeaf).map(({ name }) => name), ...noShops])
  // Collects what is wrong rather than stopping at the first case, so one run lists every name
  // that needs attention.
  const faults: string[] = []
  for (const file of wordFilesIn('shops')) {
    // The end of the file's name is the country. It goes both to the finder and into the region,
    // because classifyByKeywords takes no country as an argument.
    const country = file.slice('shops/'.length)
    const shop = shopFinder(country)
    setCurrentRegion(country)
    for (const [key, names] of wordFile(file)) {
      // A heading with "kind: " in front is checked like the plain one: "kind: Pharmacy" has to be
      // the leaf Pharmacy.
      const line = key.replace(/^kind: /, '')
      if (!lines.has(line)) faults.push(`${file}: ${line}`)
      for (const name of noShops.includes(line) ? [] : names) {
        // Names under Income are looked up with a positive amount, since the sign of the amount
        // takes part in finding them.
        const found = taxonomyParentOf(line) === 'Income' ? classifyByKeywords(name, 1) : shop(name)
        // A letter of any script will do, but a name made only of digits is a fault even when it
        // is found.
        if (found !== line || !/\p{L}/u.test(name)) faults.push(`${file}: ${name}, ${line}, ${found}`)
      }
    }
  }
  deepEqual(faults, [])
})
