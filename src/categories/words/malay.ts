import type { LanguageWords } from './leaf-words.ts'

/** Malay. */
export const malay: LanguageWords = {
  Groceries: 'barangan runcit, barang dapur, kedai runcit, runcit, pasaraya, barangan dapur',
  'Restaurants & Bars': 'kedai makan, makan tengah hari, hantaran makanan, penghantaran makanan',
  'Coffee Shops': 'kedai kopi & kafe, kopitiam',
  'Fast Food': 'makanan segera, restoran makanan segera',
  'Alcohol & Bars': 'minuman keras, kelab malam',
  'Other Food & Dining': 'kudapan',
  'Gas & Fuel': 'minyak, bahan api',
  'Public Transit': 'pengangkutan awam, bas, lrt, keretapi',
  'Ride Share': 'teksi, e hailing, perkongsian perjalanan',
  Parking: 'letak kereta, tempat letak kereta, bayaran letak kereta',
  'Other Transportation': 'pengangkutan, kereta, kenderaan, motosikal',
  Clothing: 'kasut',
  Electronics: 'peralatan elektrik, elektrik & elektronik, barangan elektronik',
  'Home Goods': `
    kelengkapan rumah, barangan rumah, barang rumah, hiasan rumah, perkakas rumah, barangan isi rumah`,
  'Other Shopping': `
    membeli belah, beli belah, membeli belah dalam talian, barangan, kedai, beli belah dalam talian,
    barang kemas, permainan kanak kanak, peruncitan, pembelian`,
  Streaming: 'televisyen, perkhidmatan penstriman',
  'Other Entertainment': 'riadah, wayang, masa lapang, pawagam, filem',
  'Rent/Mortgage': 'pinjaman rumah, pinjaman perumahan, gadai janji, ansuran rumah, pembiayaan perumahan',
  'Other Housing': 'kediaman, yuran penyelenggaraan, pengubahsuaian, hartanah',
  'Gas & Electric': 'bil elektrik, gas memasak, tenaga',
  Water: 'bil air',
  'Internet & Cable': 'jalur lebar, bil internet, tv satelit',
  Phone: 'bil telefon, prabayar, bil telefon & internet, bil telefon bimbit, kredit telefon',
  Insurance: 'insurans, takaful',
  'Other Bills': `
    bil utiliti, bil & utiliti, utiliti, bil dan utiliti, bil bulanan, bayaran bil, pembayaran bil,
    bil rumah, bil air & elektrik, bil lain`,
  Pharmacy: 'farmasi, ubat',
  Dental: 'doktor gigi, pergigian, klinik gigi',
  'Other Healthcare': 'kesihatan, perubatan, cermin mata, kos perubatan, doktor haiwan',
  Flights: 'tiket kapal terbang, kapal terbang',
  'Other Travel': `
    percutian, pelancongan, melancong, sewa kereta, cuti, pengembaraan, kereta sewa, balik kampung,
    umrah & haji`,
  'Gym & Fitness': 'sukan, kecergasan, gim, senaman, gimnasium',
  'Hair & Beauty': `
    gunting rambut, dandanan rambut, penjagaan diri, salun, kedai gunting, penjagaan peribadi,
    dandanan diri, penjagaan kulit`,
  Childcare: `
    kanak kanak, taska, pengasuh, tadika, penjagaan kanak kanak, barangan bayi, lampin, duit belanja anak,
    nafkah`,
  'Bank Fees': `
    yuran bank, caj, yuran tahunan kad, yuran perkhidmatan bank, yuran tahunan, fi bank, faedah pinjaman`,
  'Taxes & Government': 'cukai, saman, kerajaan, zakat & cukai, kompaun, perkeso',
  'Other Education': 'pelajaran, tuisyen, yuran pengajian, buku sekolah, universiti, latihan, yuran kolej',
  Donations: 'derma, kebajikan, wakaf',
  Gifts: `
    cenderahati, hari jadi, duit raya, cenderamata, kenduri, hantaran kahwin, angpau, bunga & hadiah,
    perkahwinan`,
  'Personal Loan': `
    ansuran, ptptn, pembiayaan, sewa beli, bayaran kereta, bayaran balik pinjaman, bayaran balik hutang,
    bayaran balik ptptn`,
  'Credit Card Payment': `
    kad kredit, bayaran kad kredit, bil kad kredit, pembayaran kad kredit, penyata kad kredit,
    bayar kad kredit, hutang kad kredit`,
  Wages: 'elaun, kerja lebih masa',
  'Interest & Dividends': 'faedah, pendapatan faedah, keuntungan simpanan, pendapatan dividen, hibah',
  'Other Income': `
    bayaran balik, pulangan tunai, pencen, bantuan kerajaan, pulangan wang, sara hidup, wang masuk, jualan,
    duit masuk, hasil sewa, bayaran diterima, tuntutan, biasiswa, rebat, pendapatan perniagaan`,
  'Account Transfer': `
    pindahan, simpanan, pemindahan, antara akaun, akaun sendiri, e dompet, tambah nilai e dompet, tabung,
    menyimpan`,
  Withdrawal: 'keluar duit, pengeluaran wang',
  'Other Investments': `
    pelaburan, unit amanah, simpanan & pelaburan, simpanan dan pelaburan, kwsp, persaraan,
    simpanan persaraan, asb, labur`,
}
