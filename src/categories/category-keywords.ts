/**
 * The words that tell a built-in category, in the order in which they are tried: the rules that name a leaf first,
 * then those that name a group. A blank at the end of a word belongs to it.
 */
export const categoryKeywordTable: readonly (readonly [category: string, keywords: readonly string[]])[] = [
  ['Coffee Shops', ['starbucks', 'dunkin', 'peets', 'coffee bean', 'blue bottle']],
  [
    'Fast Food',
    [
      'mcdonald',
      'burger king',
      'wendy',
      'chick-fil-a',
      'taco bell',
      'popeyes',
      'five guys',
      'chipotle',
      'subway',
    ],
  ],
  ['Alcohol & Bars', ['bar ', 'brewery', 'liquor', 'wine shop', 'total wine', 'bevmo']],
  [
    'Gas & Fuel',
    ['shell', 'chevron', 'exxon', 'bp ', 'gas station', 'speedway', 'wawa gas', 'marathon petro'],
  ],
  ['Ride Share', ['uber ride', 'lyft ride', 'uber trip', 'lyft']],
  ['Parking', ['parking', 'parkme', 'spothero']],
  ['Public Transit', ['metro', 'subway fare', 'bus fare', 'transit', 'mta', 'bart', 'caltrain']],
  ['Dental', ['dentist', 'dental', 'orthodont']],
  ['Vision', ['eye care', 'optometrist', 'vision', 'lenscrafters']],
  ['Pharmacy', ['cvs', 'walgreens', 'rite aid', 'pharmacy']],
  ['Streaming', ['netflix', 'spotify', 'hulu', 'disney+', 'hbo', 'apple tv', 'youtube premium', 'paramount']],
  ['Events & Concerts', ['ticketmaster', 'stubhub', 'eventbrite', 'concert', 'live nation']],
  ['Gaming', ['steam', 'playstation', 'xbox', 'nintendo', 'epic games']],
  ['Rent/Mortgage', ['mortgage', 'rent payment']],
  ['Home Maintenance', ['plumber', 'electrician', 'handyman', 'home repair', 'home depot', 'lowes']],
  ['Groceries', ['grocery', 'whole foods', 'trader joe', 'kroger', 'safeway', 'publix', 'costco', 'aldi']],
  ['Gym & Fitness', ['gym', 'fitness', 'planet fitness', 'equinox', 'crossfit', 'peloton']],
  ['Hair & Beauty', ['salon', 'barber', 'haircut', 'nail', 'spa']],
  ['Internet & Cable', ['comcast', 'xfinity', 'spectrum', 'internet', 'cable']],
  ['Phone', ['at&t', 'verizon', 'tmobile', 't-mobile', 'phone bill', 'cellular']],
  ['Insurance', ['geico', 'progressive', 'allstate', 'state farm', 'insurance']],
  ['Transportation', ['uber', 'taxi', 'airline', 'united', 'delta', 'american air']],
  [
    'Restaurants & Bars',
    ['restaurant', 'cafe', 'food', 'pizza', 'burger', 'sushi', 'grubhub', 'doordash', 'ubereats'],
  ],
  ['Shopping', ['amazon', 'walmart', 'target', 'store', 'shop', 'mall', 'best buy']],
  ['Entertainment', ['movie', 'theater', 'climbing', 'amc']],
  ['Bills & Utilities', ['electric', 'water', 'utility']],
  ['Healthcare', ['doctor', 'hospital', 'medical', 'health', 'urgent care']],
  ['Travel', ['hotel', 'airbnb', 'flight', 'travel', 'booking.com']],
  ['Fees & Charges', ['credit card', 'fee', 'charge', 'annual fee']],
  ['Income', ['payroll', 'salary', 'direct dep', 'deposit']],
  ['Transfers', ['transfer', 'xfer', 'zelle', 'venmo', 'cashapp']],
  ['Investments', ['dividend', 'interest', 'intrst']],
  ['Education', ['tuition', 'school', 'university', 'college', 'course']],
  ['Gifts & Donations', ['donation', 'charity', 'nonprofit', 'church', 'tithe']],
]

/** The category of the first rule with a word that stands anywhere in the text, inside other words too; else "Other". */
export function keywordCategory(text: string): string {
  const lower = text.toLowerCase()
  const rule = categoryKeywordTable.find(([, keywords]) =>
    keywords.some((keyword) => lower.includes(keyword)),
  )
  return rule ? rule[0] : 'Other'
}
