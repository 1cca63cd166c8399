import type { LanguageWords } from './leaf-words.ts'

/** Turkish. */
export const turkish: LanguageWords = {
  Groceries: 'gida, market, bakkal, manav, kasap, firin, sarkuteri, market/gida',
  'Restaurants & Bars': `
    restoran, restoranlar, yeme icme, disarida yemek, lokanta, yemek siparisi, disarida yeme, ogle yemegi,
    restoran/kafe, kafe ve restoran, paket servis`,
  'Coffee Shops': 'kahve, kafe, kafeler, kahveci',
  'Alcohol & Bars': 'alkol, icki, alkollu icecekler',
  'Other Food & Dining': 'yemek, yiyecek, icecek',
  'Gas & Fuel': 'akaryakit, yakit, arac sarj',
  'Public Transit': 'toplu tasima, otobus, toplu ulasim, sehir ici ulasim',
  'Ride Share': 'taksi',
  Parking: 'otopark, otoyol, hgs, gecis ucretleri',
  'Other Transportation': 'ulasim, araba, arac, otomobil, otomotiv, oto servis, tasit',
  Clothing: 'giyim, ayakkabi, kiyafet',
  Electronics: 'bilgisayar, teknoloji, yazilim',
  'Home Goods': `
    mobilya, ev esyasi, beyaz esya, ev esyalari, dekorasyon, mutfak esyalari, ev gerecleri,
    temizlik malzemeleri`,
  'Other Shopping': `
    alisveris, kitap, oyuncak, internet alisverisi, magaza, kirtasiye, kuyum, e ticaret, kuyumculuk,
    hobi ve oyuncak, sigara`,
  Streaming: 'abonelik, abonelikler, muzik, televizyon, dijital platformlar, dijital icerik',
  'Other Entertainment': `
    eglence, sinema, hobi, bos zaman, oyun, tiyatro, sans oyunlari, etkinlik, konser, hobiler`,
  'Rent/Mortgage': 'kira, konut kredisi, ev kirasi, ev kredisi',
  'Other Housing': `
    konut, aidat, ev, ev giderleri, apartman aidati, site aidati, tadilat, ev ve bahce, barinma,
    yapi market, ev bakim, tamirat, ev bakimi, aidatlar`,
  'Gas & Electric': 'elektrik, dogalgaz, enerji, isinma',
  Water: 'su, su faturasi',
  'Internet & Cable': 'kablo tv',
  Phone: 'cep telefonu, iletisim, telekomunikasyon, haberlesme',
  Insurance: `
    sigorta, kasko, saglik sigortasi, trafik sigortasi, sigortalar, hayat sigortasi, arac sigortasi, dask,
    prim odemesi, sigorta primi`,
  'Other Bills': 'faturalar, abonelik ve faturalar, duzenli odemeler',
  Doctor: 'doktor, hastane, muayene, hastaneler',
  Pharmacy: 'eczane, ilac, ilaclar',
  Dental: 'dis, disci',
  'Other Healthcare': 'saglik, gozluk, optik, veteriner, tedavi',
  Flights: 'ucak, havayolu, havayollari, hava yollari',
  Lodging: 'konaklama, otel, oteller',
  'Other Travel': 'seyahat, tatil, turizm, arac kiralama, gezi',
  'Gym & Fitness': 'spor',
  'Hair & Beauty': 'kuafor, guzellik, kozmetik, berber, kisisel bakim',
  Childcare: 'cocuk, kres, cocuklar, bebek, anaokulu, nafaka, harclik',
  'Bank Fees': `
    banka masraflari, komisyon, banka ucretleri, masraf, hesap isletim ucreti, faiz gideri,
    faiz ve komisyon, banka masrafi, kart aidati, komisyonlar, banka islemleri, havale ucreti, eft ucreti,
    transfer ucreti, para transferi ucreti, kredi faizi, kredi karti faizi, gecikme faizi, nakit avans faizi`,
  'Taxes & Government': `
    vergi, vergiler, ceza, trafik cezasi, sgk, harclar, mtv, cezalar, resmi odemeler, kamu, gelir vergisi,
    prim borcu`,
  'Other Education': 'egitim, okul, kurs, kurslar',
  Donations: 'bagis, bagislar, yardim, hayir, zekat',
  Gifts: 'hediye, hediyeler, cicek',
  'Personal Loan': 'kredi, ihtiyac kredisi, krediler, borc, borclar, tuketici kredisi, taksit, taksitler',
  'Credit Card Payment': `
    kredi karti, kredi karti odemesi, kredi karti borcu, kredi karti borc odeme, kredi kartlari,
    kredi karti odemeleri`,
  Wages: 'maas, ucret geliri, ikramiye, maaslar, prim',
  'Interest & Dividends': 'faiz, temettu, kar payi, mevduat faizi, yatirim geliri',
  'Other Income': `
    gelir, gelirler, iade, emekli maasi, kira geliri, iadeler, burs, emeklilik maasi, para iadesi,
    gelen para, gelen transfer, vergi iadesi`,
  'Account Transfer': `
    havale, transferler, virman, para transferi, birikim, tasarruf, para transferleri, para gonderme,
    birikimler, para yatirma, eft havale`,
  Withdrawal: 'nakit, para cekme, bankamatik',
  'Other Investments': `
    yatirim, yatirimlar, hisse senedi, fon, altin, bireysel emeklilik, birikim ve yatirim,
    tasarruf ve yatirim, doviz, bes, kripto`,
}
