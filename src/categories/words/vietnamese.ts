import type { LanguageWords } from './leaf-words.ts'

/** Vietnamese. Its words are written in syllables, so most labels stand here whole. */
export const vietnamese: LanguageWords = {
  Groceries: `
    thuc pham, di cho, sieu thi, tap hoa, di cho sieu thi, cho sieu thi, hang tap hoa, thuc pham tuoi song`,
  'Restaurants & Bars': `
    nha hang, an ngoai, an tiem, quan an, di an ngoai, com tiem, di an nha hang, an trua, an sang, an toi,
    an hang`,
  'Coffee Shops': 'ca phe, quan ca phe, tra sua',
  'Fast Food': 'do an nhanh, thuc an nhanh',
  'Alcohol & Bars': 'ruou bia, bia ruou, nhau',
  'Other Food & Dining': 'an uong, do an, do uong, am thuc, thuc an, do an thuc uong, do an vat',
  'Gas & Fuel': 'xang, nhien lieu',
  'Public Transit': `
    xe buyt, giao thong cong cong, tau hoa, phuong tien cong cong, ve tau xe, tau dien, xe khach`,
  'Ride Share': 'xe cong nghe, goi xe, xe om, taxi/thue xe, dat xe',
  Parking: 'gui xe, do xe, phi gui xe, phi cau duong, phi do xe, bai do xe',
  'Other Transportation': `
    di lai, di chuyen, giao thong, xe co, phuong tien di lai, sua xe, bao duong xe, van tai, o to,
    sua chua bao duong xe, rua xe, phuong tien`,
  Clothing: 'quan ao, thoi trang, giay dep, trang phuc, quan ao giay dep, ao quan',
  Electronics: 'do dien tu, thiet bi dien tu, dien tu, may tinh, cong nghe, dien may',
  'Home Goods': `
    do gia dung, noi that, do dung gia dinh, do gia dinh, gia dung, mua sam do dac, do dung trong nha`,
  'Other Shopping': `
    mua sam, mua sam truc tuyen, sach, do choi, mua sam online, mua hang, bach hoa, do dung ca nhan,
    thuoc la`,
  Streaming: 'xem phim truc tuyen, truyen hinh, am nhac, goi dang ky, dich vu truc tuyen',
  'Other Entertainment': `
    giai tri, vui choi, xem phim, vui choi giai tri, huong thu, phim anh, tro choi, phim anh ca nhac,
    so thich, xem phim ca nhac, thu gian, phim`,
  'Rent/Mortgage': 'thue nha, tien thue nha, tien nha, vay mua nha, tien tro, tra gop nha',
  'Other Housing': 'nha, phi chung cu, phi quan ly chung cu',
  'Gas & Electric': 'dien, hoa don dien, ga, gas dien, hoa don gas',
  Water: 'nuoc, hoa don nuoc',
  'Internet & Cable': 'truyen hinh cap, tien mang, hoa don internet, hoa don tv, hoa don truyen hinh',
  Phone: `
    dien thoai, tien dien thoai, vien thong, nap dien thoai, hoa don dien thoai, dien thoai di dong,
    nap tien dien thoai, cuoc dien thoai, lien lac`,
  Insurance: 'bao hiem, phi bao hiem, bao hiem nhan tho, bao hiem y te, bao hiem xe',
  'Other Bills': `
    hoa don, hoa don tien ich, tien ich, dien nuoc, dich vu sinh hoat, hoa don va tien ich,
    hoa don & tien ich, hoa don khac, chi phi co dinh, tien dien nuoc, sinh hoat phi`,
  Doctor: 'kham benh, benh vien, bac si, kham chua benh, phong kham',
  Pharmacy: 'nha thuoc, thuoc',
  Dental: 'nha khoa, nha si, rang mieng',
  'Other Healthcare': 'suc khoe, y te, cham soc suc khoe, suc khoe y te',
  Flights: 've may bay, may bay, hang khong, chuyen bay',
  Lodging: 'khach san, luu tru, cho o, nha nghi',
  'Other Travel': 'du lich, ky nghi, thue xe, di du lich, nghi mat, cong tac',
  'Gym & Fitness': 'the thao, the duc, phong tap, the duc the thao',
  'Hair & Beauty': 'lam dep, my pham, cham soc sac dep, cham soc ca nhan, toc',
  Childcare: `
    con cai, tre em, cham soc tre em, trong tre, hoc phi cho con, bim sua, nuoi con, tien tieu vat, em be,
    cham soc con cai, sua cho con`,
  'Bank Fees': `
    phi ngan hang, phi dich vu ngan hang, phi giao dich, phi chuyen khoan, phi dich vu, tra lai, lai vay,
    phi chuyen tien, phi thuong nien`,
  'Taxes & Government': `
    thue, tien phat, phat giao thong, phi va le phi, dich vu cong, bao hiem xa hoi, nop phat, thue thu nhap,
    thue thu nhap ca nhan, thue tncn, thue thu nhap doanh nghiep, phat`,
  'Other Education': 'giao duc, hoc tap, hoc phi, hoc hanh, khoa hoc, phat trien ban than, hoc them, dao tao',
  Donations: `
    tu thien, quyen gop, dong gop tu thien, qua tang va quyen gop, ung ho tu thien, qua tang & quyen gop,
    lam tu thien`,
  Gifts: 'qua tang, hieu hi, bieu tang, cuoi hoi, mung cuoi, cuoi xin, li xi, ma chay, tham hoi, hieu hy',
  'Personal Loan': 'vay, tra no, tra gop',
  'Credit Card Payment': 'the tin dung, thanh toan the tin dung, tra no the tin dung, tra the tin dung',
  Wages: 'luong, thuong, tien cong',
  'Interest & Dividends': `
    tien lai, co tuc, lai tiet kiem, thu lai, lai suat, tien lai tiet kiem, lai tien gui`,
  'Other Income': `
    thu nhap, thu nhap khac, hoan tien, duoc cho, tien vao, khoan thu, khoan thu khac, tro cap, luong huu,
    thu nhap phu, duoc tang, tien thu nhap khac, ban do, cho thue nha, tien cho thue nha, nhan tien,
    thu nhap kinh doanh`,
  'Account Transfer': `
    chuyen khoan, chuyen tien, tiet kiem, chuyen tien noi bo, gui tiet kiem, tien gui tiet kiem, nap vi,
    chuyen khoan noi bo, nap tien`,
  Withdrawal: 'tien mat, rut tien, rut tien mat, rut tien mat atm',
  'Other Investments': `
    dau tu, chung khoan, co phieu, tiet kiem va dau tu, quy dau tu, dau tu chung khoan, trai phieu`,
}
