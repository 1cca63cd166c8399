/** A card's statement as its bank writes it, beside the account that pays it. Both are made up. */
type CardWithPayer = {
  card: string
  /**
   * The name has a use too: where the reader finds no account in the text, importFile calls the
   * account by this name without its ending.
   */
  cardFile: [name: string, text: string]
  /**
   * Holds the wages and one payment to the card, equal in amount to the one in cardFile and dated
   * the same day or the day after.
   */
  payerFile: [name: string, text: string]
  /**
   * The purchases less what shops gave back, with the payment left out. For Chase, 62.40 + 10.40 +
   * 54.27 + 5.60 is 132.67, and the return of 18.40 brings it to 114.27. For Citi it is 95.44 +
   * 50.00, and the membership refund of 25.00 does not lower it.
   */
  spent: number
  /**
   * The wages alone. If the payment that arrives on the card were taken for income, Chase would
   * give 2820.11 instead of 2500.
   */
  income: number
}

/**
 * The last row ends in a line break as well, and an empty string among the rows becomes a blank
 * line, such as the one that parts a summary from its table.
 */
const lines = (...rows: string[]) => `${rows.join('\n')}\n`

/**
 * Serves both Chase entries, whose card files show the same payment of 320.11 a day earlier, so a
 * change of the amount here has to be made in both. Rows run from new to old: the balance falls
 * from 3700.00 to 3379.89 by the payment.
 */
const chaseChecking: CardWithPayer['payerFile'] = [
  'Chase1020_Activity_20260731.CSV',
  lines(
    'Details,Posting Date,Description,Amount,Type,Balance,Check or Slip #',
    'DEBIT,07/07/2026,"CHASE CREDIT CRD AUTOPAY                    PPD ID: 4760039224",-320.11,ACH_DEBIT,3379.89,,',
    'CREDIT,07/01/2026,"ACME LABS        PAYROLL    PPD ID: 9111111101",2500.00,ACH_CREDIT,3700.00,,',
  ),
]

/**
 * Writes an entry in the SGML form of OFX, where a field ends at the next tag and only the entry
 * itself is closed. The day needs two digits, as it completes a date in July 2026. The sign has to
 * be in the amount, since the type does not add one. The id is built from day and amount, so two
 * entries equal in both would share it.
 */
const quickenEntry = (type: string, day: string, amount: string, name: string) =>
  `<STMTTRN><TRNTYPE>${type}<DTPOSTED>202607${day}120000[0:GMT]<TRNAMT>${amount}<FITID>2026${day}${amount}<NAME>${name}</STMTTRN>`

/**
 * Signs do not mean the same throughout. Chase and Bank of America write purchases negative; Apple
 * Card, American Express and Discover write them positive; Citi and Capital One give them a Debit
 * column, and only Citi puts a minus before its credits. The payer file of Bank of America has a
 * summary with a header of its own above the real table, then an opening balance without an
 * amount, and neither may add to the income. A new entry needs its payment on both sides, in each
 * bank's own words, and dates within July, the month that the test adds up.
 */
export const cardsWithPayers: readonly CardWithPayer[] = [
  {
    card: 'Chase',
    cardFile: [
      'Chase4471_Activity20260701_20260731_20260801.CSV',
      lines(
        'Transaction Date,Post Date,Description,Category,Type,Amount,Memo',
        '07/20/2026,07/21/2026,TARGET        00012345,Shopping,Return,18.40,',
        '07/14/2026,07/15/2026,TARGET        00012345,Shopping,Sale,-62.40,',
        '07/11/2026,07/12/2026,SHELL OIL 57442,Gas,Sale,-10.40,',
        '07/06/2026,07/06/2026,Payment Thank You-Mobile,,Payment,320.11,',
        '07/05/2026,07/06/2026,SAFEWAY #1122,Groceries,Sale,-54.27,',
        '07/03/2026,07/05/2026,STARBUCKS 2291,Food & Drink,Sale,-5.60,',
      ),
    ],
    payerFile: chaseChecking,
    spent: 114.27,
    income: 2500,
  },
  {
    card: 'Chase, for Quicken',
    cardFile: [
      'Chase4471_Activity20260801.QFX',
      lines(
        'OFXHEADER:100',
        'DATA:OFXSGML',
        '',
        '<OFX><SIGNONMSGSRSV1><SONRS><FI><ORG>B1<FID>10898</FI></SONRS></SIGNONMSGSRSV1>',
        '<CREDITCARDMSGSRSV1><CCSTMTTRNRS><CCSTMTRS><CURDEF>USD<CCACCTFROM><ACCTID>4147000000004471</CCACCTFROM>',
        '<BANKTRANLIST><DTSTART>20260701<DTEND>20260731',
        quickenEntry('DEBIT', '14', '-64.02', 'TARGET        00012345'),
        quickenEntry('CREDIT', '06', '320.11', 'Payment Thank You-Mobile'),
        quickenEntry('DEBIT', '05', '-64.67', 'SAFEWAY #1122'),
        '</BANKTRANLIST></CCSTMTRS></CCSTMTTRNRS></CREDITCARDMSGSRSV1></OFX>',
      ),
    ],
    payerFile: chaseChecking,
    spent: 128.69,
    income: 2500,
  },
  {
    card: 'Bank of America',
    cardFile: [
      'July2026_4471.csv',
      lines(
        'Posted Date,Reference Number,Payee,Address,Amount',
        '07/21/2026,24692166201100811112222,"WHOLEFDS MKT 10224","SAN FRANCISCO CA ",-145.68',
        '07/16/2026,24431066196083711113333,"COSTCO WHSE #48","SAN FRANCISCO CA ",-100.00',
        '07/10/2026,00000000000000000012345,"BA ELECTRONIC PAYMENT","",450.00',
      ),
    ],
    payerFile: [
      'stmt.csv',
      lines(
        'Description,,Summary Amt.',
        'Beginning balance as of 07/01/2026,,"1,000.00"',
        'Total credits,,"2,500.00"',
        'Total debits,,"-450.00"',
        'Ending balance as of 07/31/2026,,"3,050.00"',
        '',
        'Date,Description,Amount,Running Bal.',
        '07/01/2026,Beginning balance as of 07/01/2026,,"1,000.00"',
        '07/01/2026,"ACME LABS DES:PAYROLL ID:XXXXX12345 INDN:A PERSON CO ID:XXXXX11101 PPD","2,500.00","3,500.00"',
        '07/10/2026,"BANK OF AMERICA CREDIT CARD Bill Payment","-450.00","3,050.00"',
      ),
    ],
    spent: 245.68,
    income: 2500,
  },
  {
    card: 'Citi',
    cardFile: [
      'Statement closed Jul 28, 2026.CSV',
      lines(
        'Status,Date,Description,Debit,Credit,Member Name',
        'Cleared,07/22/2026,"ANNUAL MEMBERSHIP REFUND",,-25.00,A PERSON',
        'Cleared,07/18/2026,"TRADER JOE S #512 QPS SAN FRANCISCO CA",95.44,,A PERSON',
        'Cleared,07/15/2026,"CHEVRON 0091 SAN FRANCISCO CA",50.00,,A PERSON',
        'Cleared,07/09/2026,"ONLINE PAYMENT, THANK YOU",,-350.00,A PERSON',
      ),
    ],
    payerFile: [
      'Checking.csv',
      lines(
        'Date,Description,Amount',
        '07/01/2026,ACME LABS PAYROLL,2500.00',
        '07/09/2026,CITI CARD ONLINE PAYMENT 431234567890,-350.00',
      ),
    ],
    spent: 145.44,
    income: 2500,
  },
  {
    card: 'Apple Card',
    cardFile: [
      'Apple Card Transactions - July 2026.csv',
      lines(
        'Transaction Date,Clearing Date,Description,Merchant,Category,Type,Amount (USD),Purchased By',
        '07/19/2026,07/20/2026,"BLUE BOTTLE COFFEE 300 WEBSTER OAKLAND 94607 CA USA","Blue Bottle Coffee","Restaurants","Purchase","6.45","A Person"',
        '07/12/2026,07/13/2026,"APPLE.COM/BILL ONE APPLE PARK WAY CUPERTINO 95014 CA USA","Apple Services","Other","Purchase","11.99","A Person"',
        '07/08/2026,07/08/2026,"ACH DEPOSIT INTERNET TRANSFER FROM ACCOUNT ENDING IN 1020","Ach Deposit Internet Transfer From Account Ending In 1020","Payment","Payment","-120.00","A Person"',
      ),
    ],
    payerFile: [
      'Checking.csv',
      lines(
        'Date,Description,Amount',
        '07/01/2026,ACME LABS PAYROLL,2500.00',
        '07/09/2026,APPLECARD GSBANK PAYMENT 12345,-120.00',
      ),
    ],
    spent: 18.44,
    income: 2500,
  },
  {
    card: 'American Express',
    cardFile: [
      'activity.csv',
      lines(
        'Date,Description,Amount',
        '07/24/2026,WHOLEFDS MKT 10224 SAN FRANCISCO CA,80.00',
        '07/20/2026,UBER TRIP HELP.UBER.COM CA,21.50',
        '07/17/2026,SHELL OIL 57442 OAKLAND CA,40.00',
        '07/10/2026,AUTOPAY PAYMENT - THANK YOU,-210.00',
        '07/03/2026,TRADER JOE S #512 SAN FRANCISCO CA,33.50',
      ),
    ],
    payerFile: [
      'Checking.csv',
      lines(
        'Date,Description,Amount',
        '07/01/2026,ACME LABS PAYROLL,2500.00',
        '07/11/2026,AMERICAN EXPRESS ACH PMT M1234 WEB ID: 2005032111,-210.00',
      ),
    ],
    spent: 175,
    income: 2500,
  },
  {
    card: 'Capital One',
    cardFile: [
      '2026-08-01_transaction_download.csv',
      lines(
        'Transaction Date,Posted Date,Card No.,Description,Category,Debit,Credit',
        '2026-07-21,2026-07-22,4471,CHEVRON 0091,Gas/Automotive,45.00,',
        '2026-07-15,2026-07-15,4471,CAPITAL ONE AUTOPAY PYMT,Payment/Credit,,180.00',
        '2026-07-08,2026-07-09,4471,SAFEWAY #1122,Merchandise,75.25,',
      ),
    ],
    payerFile: [
      'Checking.csv',
      lines(
        'Date,Description,Amount',
        '07/01/2026,ACME LABS PAYROLL,2500.00',
        '07/16/2026,CAPITAL ONE CRCARDPMT 3H1234567890 WEB ID: 9279744380,-180.00',
      ),
    ],
    spent: 120.25,
    income: 2500,
  },
  {
    card: 'Discover',
    cardFile: [
      'Discover-Statement-20260728.csv',
      lines(
        'Trans. Date,Post Date,Description,Amount,Category',
        '07/04/2026,07/04/2026,"SAFEWAY #1122 OAKLAND CA",62.10,"Supermarkets"',
        '07/09/2026,07/09/2026,"INTERNET PAYMENT - THANK YOU",-95.00,"Payments and Credits"',
        '07/18/2026,07/18/2026,"SHELL OIL 57442 OAKLAND CA",38.90,"Gasoline"',
      ),
    ],
    payerFile: [
      'Checking.csv',
      lines(
        'Date,Description,Amount',
        '07/01/2026,ACME LABS PAYROLL,2500.00',
        '07/10/2026,DISCOVER E-PAYMENT 1234 WEB ID: 2510020270,-95.00',
      ),
    ],
    spent: 101,
    income: 2500,
  },
]
