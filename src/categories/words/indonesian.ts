import type { LanguageWords } from './leaf-words.ts'

/** Indonesian. */
export const indonesian: LanguageWords = {
  Groceries: `
    bahan makanan, belanja bulanan, sembako, belanja dapur, kebutuhan dapur, minimarket, belanja harian,
    kebutuhan sehari hari, belanja bahan makanan, pasar, kelontong, belanja rumah tangga, bahan pokok,
    kebutuhan pokok`,
  'Restaurants & Bars': `
    makan di luar, rumah makan, makan siang, pesan antar makanan, makan luar, kuliner, makan malam,
    warung makan`,
  'Coffee Shops': 'kopi, kedai kopi, ngopi',
  'Fast Food': 'makanan cepat saji, cepat saji',
  'Alcohol & Bars': 'minuman beralkohol, klub malam',
  'Other Food & Dining': 'makanan, makan, jajan, minuman, camilan, cemilan',
  'Gas & Fuel': 'bahan bakar, bbm, spbu',
  'Public Transit': 'transportasi umum, angkutan umum, kereta api, krl, angkot, kendaraan umum',
  'Ride Share': 'ojek, transportasi online, ojol',
  Parking: 'parkir, biaya parkir',
  'Other Transportation': `
    transportasi, kendaraan, mobil & motor, bengkel, servis mobil, otomotif, perjalanan harian, cuci mobil,
    onderdil, ongkos`,
  Clothing: 'pakaian, baju, sepatu, sandang, fesyen, busana',
  Electronics: 'gawai, teknologi',
  'Home Goods': `
    perabotan, peralatan rumah tangga, perabot, perlengkapan rumah, kebutuhan rumah tangga, furnitur,
    barang rumah tangga, perlengkapan rumah tangga`,
  'Other Shopping': `
    belanja, buku, mainan, toko, alat tulis, pusat perbelanjaan, perhiasan, hobi & mainan, rokok`,
  Streaming: 'langganan, berlangganan, hiburan digital',
  'Other Entertainment': `
    hiburan, rekreasi, bioskop, nonton, gaya hidup, permainan, nongkrong, liburan & hiburan,
    olahraga & hobi, jalan jalan, kesenangan, film, acara`,
  'Rent/Mortgage': 'sewa, kpr, cicilan rumah, kos, kontrakan, kost, cicilan kpr',
  'Other Housing': `
    rumah, tempat tinggal, perumahan, renovasi, iuran rt, hunian, iuran lingkungan, properti, ipl,
    biaya rumah`,
  'Gas & Electric': 'listrik, gas elpiji, gas lpg, elpiji, gas & listrik, tagihan listrik, pulsa listrik',
  Water: 'pdam, tagihan air, air bersih, air minum, air galon',
  'Internet & Cable': 'tv kabel, tagihan internet',
  Phone: 'telepon, pulsa, paket data, ponsel, kuota, komunikasi, telekomunikasi, handphone, tagihan telepon',
  Insurance: 'asuransi, bpjs, premi asuransi',
  'Other Bills': 'tagihan, utilitas, iuran, listrik air',
  Doctor: 'rumah sakit, berobat, periksa kesehatan',
  Pharmacy: 'obat, apotik',
  Dental: 'dokter gigi, gigi',
  'Other Healthcare': 'kesehatan, medis, biaya kesehatan, pengobatan, kacamata, dokter hewan',
  Flights: 'pesawat, penerbangan, maskapai',
  Lodging: 'penginapan, akomodasi',
  'Other Travel': 'liburan, perjalanan, wisata, pariwisata, sewa mobil, mudik, traveling, pelesir',
  'Gym & Fitness': 'olahraga, kebugaran, olah raga',
  'Hair & Beauty': `
    kecantikan, perawatan diri, potong rambut, pangkas rambut, perawatan tubuh, skincare, perawatan pribadi,
    perawatan rambut`,
  Childcare: 'anak, bayi, popok, uang jajan anak',
  'Bank Fees': `
    bunga pinjaman, administrasi bank, admin bank, biaya, komisi bank, potongan bank, bunga kredit,
    bunga kartu kredit, bunga kpr, bayar bunga, biaya bunga`,
  'Taxes & Government': `
    pajak, denda, pbb, pemerintah, tilang, samsat, penerimaan negara, bpjs ketenagakerjaan`,
  'Other Education': `
    pendidikan, sekolah, kursus, spp, kuliah, pelatihan, biaya sekolah, biaya pendidikan, buku & pendidikan,
    biaya kuliah`,
  Donations: 'donasi, sedekah, zakat, amal, infaq, sumbangan, infak, persembahan, perpuluhan, sosial',
  Gifts: 'hadiah, kado, kondangan, angpao, hampers, bingkisan, pernikahan, ulang tahun, oleh oleh',
  'Personal Loan': 'pinjaman, cicilan, angsuran, utang, hutang, paylater',
  'Credit Card Payment': `
    kartu kredit, tagihan kartu kredit, pembayaran kartu kredit, bayar kartu kredit, cicilan kartu kredit`,
  Wages: 'gaji, upah, thr, tunjangan hari raya, pendapatan gaji, gajian, lembur',
  'Interest & Dividends': `
    bunga, dividen, hasil investasi, pendapatan investasi, pendapatan bunga, bagi hasil, imbal hasil,
    keuntungan investasi`,
  'Other Income': `
    pendapatan, pemasukan, penghasilan, uang masuk, pensiun, penjualan, tunjangan, dana masuk,
    transfer masuk, pengembalian, beasiswa, bantuan pemerintah, sampingan, pencairan dana, restitusi,
    terima uang, pendapatan usaha, pendapatan bisnis, hasil usaha`,
  'Account Transfer': `
    tabungan, pindah dana, menabung, isi ulang saldo, top up, topup, pindah buku, antar rekening,
    kirim uang, pindah saldo, dompet digital, dana darurat, pindah rekening, isi saldo, top up saldo,
    pemindahbukuan, top up e wallet, antar rekening sendiri, rekening sendiri, top up dompet digital,
    deposito`,
  Withdrawal: 'tunai, penarikan, ambil uang, tarik uang',
  'Other Investments': `
    investasi, saham, reksa dana, tabungan & investasi, emas, tabungan dan investasi, reksadana, obligasi,
    dana pensiun`,
}
