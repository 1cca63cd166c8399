/** Headers that only card statements have, as they are normalised. */
export const cardStatementHeaders = [
  ...['appears on your statement as', 'extended details', 'card member'],
  ...['カード会員様名', 'カード会員名'],
]

/** Words that name a card. */
export const cardWords = [
  ...['card', 'credit card', 'mastercard', 'visa', 'amex', 'kreditkarte', 'kreditkaart', 'carte', 'tarjeta'],
  ...['cartao', 'カード', '利用店名', '利用金額'],
]

/** What names a card inside a longer word too. */
export const cardNameParts = ['credit card', 'creditcard', 'kreditkarte', 'barclaycard', 'mastercard']

/** Money that comes into a bank account, not onto a card. */
export const depositWords = [
  ...['deposit', 'salary', 'payroll', 'wage', 'wages', 'transfer', 'interest', 'dividend', 'refund'],
  ...['reimbursement', 'payout', 'invoice'],
]

/** Income, and the companies that pay it out. */
export const incomeWords = [
  ...[
    'payroll',
    'salary',
    'wage',
    'wages',
    'direct dep',
    'direct deposit',
    'deposit',
    'interest',
    'dividend',
  ],
  ...['payout', 'transfer from', 'refund from irs', 'gusto', 'adp'],
]

/** What a balance is called that the person owes. */
export const owedWords = ['owed', 'owing', 'due', 'outstanding']

/** How a card statement thanks for a payment. */
export const paymentReceivedWords = ['payment received', 'payment - thank', 'thank you', '还款']

/** What brings down the debt on a card: payments, refunds and rewards. */
export const cardCreditTexts = [
  ...['payment', 'payments', 'thank you', 'autopay', 'auto pay', 'credit', 'credits', 'refund', 'refunds'],
  ...['return', 'returns', 'reversal', 'reversals', 'adjustment', 'adjustments', 'cashback', 'cash back'],
  ...['返品', '返金', '取消', '振替', '入金', '値引', '割引'],
  ...['还款', '退款', '退货', '返现', '现金奖励', '冲正', '撤销'],
]
