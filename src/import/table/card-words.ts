/** Headers that only card statements have, as they are normalised. */
export const cardStatementHeaders = [
  ...['appears on your statement as', 'extended details', 'card member'],
  ...['カード会員様名', 'カード会員名', '利用金額'],
]

/** Words that name a card. All of these lists are folded, as the texts are that they are sought in. */
export const cardWords = [
  ...[
    'card',
    'credit card',
    'mastercard',
    'visa',
    'amex',
    'kreditkarte',
    'karteninhaber',
    'kreditkaart',
    'carte',
    'tarjeta',
  ],
  ...['cartao', 'carta di credito', 'kreditkort', 'kredittkort', 'luottokortti', 'karta kredytowa'],
  ...['kreditni karta', 'kredi karti', 'hitelkartya', 'kartu kredit', 'kad kredit', 'πιστωτικη καρτα'],
  ...['カード', '利用店名', '利用金額', '신용카드', '카드이용내역', '이용카드', '信用卡', 'כרטיס אשראי'],
]

/** What names a card inside a longer word too. */
export const cardNameParts = [
  'credit card',
  'creditcard',
  'kreditkarte',
  'barclaycard',
  'mastercard',
  'kreditkort',
  'kredittkort',
  'kortkop',
  'luottokortti',
]

/** What one is paid for one's work. */
export const wages = [
  ...['payroll', 'salary', 'wage', 'wages', 'gehalt', 'lohn', 'salaire', 'stipendio', 'nomina', 'salario'],
  ...[
    'ordenado',
    'salaris',
    'wynagrodzenie',
    'mzda',
    'placa',
    'munkaber',
    'salariu',
    'maas',
    'palkka',
    'lon',
  ],
  ...['lonn', 'gaji', 'зарплата', 'заплата', '給与', '工资', '薪資', '급여'],
]

/** Income, and the companies that pay it out. */
export const incomeWords = [
  ...['direct dep', 'direct deposit', 'deposit', 'interest', 'dividend', 'payout', 'transfer from'],
  ...['refund from irs', 'gusto', 'adp', ...wages],
  // What is saved with each purchase bears the name of its shop.
  ...['round up', 'round ups', 'round-up', 'round-ups', 'roundup', 'roundups'],
]

/** What a balance is called that the person owes. */
export const owedWords = ['owed', 'owing', 'due', 'outstanding', '繰越残高']

/** How a card statement thanks for a payment. */
export const paymentReceivedWords = [
  ...['payment received', 'payment - thank', 'thank you', 'thankyou', 'zahlung erhalten', 'besten dank'],
  ...['dankend erhalten', 'ihre zahlung', 'paiement recu', 'paiement merci', 'votre paiement'],
  ...['pago recibido', 'su pago', 'pagamento recebido', 'pagamento ricevuto', 'betaling ontvangen'],
  ...['splata karty', '还款', '繳款', 'お支払い', '入金'],
]

/** How a purchase is called. In a bank account it is money out, and so negative. */
export const purchaseWords = [
  ...['purchase', 'purchases', 'einkauf', 'kartenzahlung', 'achat', 'compra', 'acquisto', 'aankoop', 'zakup'],
  ...['nakup', 'kortkop', 'varekjop', 'ostos', 'alisveris', 'покупка', '消费', '消費'],
]

/** How cards call a refund where others would say so. */
export const cardRefunds = [
  ...['statement credit', 'merchandise credit', 'offer credit', 'account credit', 'credit adjustment'],
  ...['credit voucher', 'rewards credit', 'reward credit'],
]

/** How a refund or a reward is called. */
export const refundWords = [
  ...cardRefunds,
  ...['refund', 'refunds', 'return', 'returns', 'reversal', 'reversals', 'cashback', 'cash back'],
  ...['gutschrift', 'gutschriften', 'erstattung', 'remboursement', 'reembolso', 'devolucion', 'rimborso'],
  ...['terugbetaling', 'aterbetalning', 'refusjon', 'zwrot', 'iade', 'estorno', 'storno'],
  ...['返品', '返金', '取消', '値引', '割引', '退款', '退货', '返现', '现金奖励', '冲正', '撤销'],
]

/** What brings down the debt on a card: payments, refunds and rewards. */
export const cardCreditTexts = [
  ...['payment', 'payments', 'thank you', 'autopay', 'auto pay', 'credit', 'credits', 'adjustment'],
  ...['adjustments', '振替', '入金', '还款', ...refundWords],
]
