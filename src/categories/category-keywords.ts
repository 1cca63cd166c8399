/**
 * The words that tell a built-in category, in the order in which they are tried: the rules that name a leaf first,
 * then those that name a group. A blank at the end of a word belongs to it. Behind one that means something else abroad
 * stand the countries in which it counts.
 */
export const categoryKeywordTable: readonly (readonly [category: string, keywords: readonly string[]])[] = [
  ['Coffee Shops', ['starbucks', 'dunkin', 'peets', 'coffee bean', 'blue bottle']],
  [
    'Fast Food',
    [
      'mcdonald',
      'mcdonalds',
      'burger king',
      'wendy',
      'wendys',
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
    [
      'shell',
      'chevron',
      'exxon',
      'exxonmobil',
      'bp ',
      'gas station',
      'speedway',
      'wawa gas',
      'marathon petro',
    ],
  ],
  ['Ride Share', ['uber ride', 'lyft ride', 'uber trip', 'lyft']],
  ['Parking', ['parking', 'parkme', 'spothero']],
  ['Public Transit', ['metro US', 'subway fare', 'bus fare', 'transit', 'mta', 'bart US', 'caltrain']],
  ['Dental', ['dentist', 'dental', 'orthodont', 'orthodontist']],
  ['Vision', ['eye care', 'optometrist', 'vision', 'lenscrafters']],
  ['Pharmacy', ['cvs', 'walgreens', 'rite aid', 'pharmacy']],
  [
    'Streaming',
    ['netflix', 'spotify', 'hulu', 'disney+', 'canal+', 'hbo', 'apple tv', 'youtube premium', 'paramount'],
  ],
  ['Events & Concerts', ['ticketmaster', 'stubhub', 'eventbrite', 'concert', 'concerts', 'live nation']],
  ['Gaming', ['steam', 'playstation', 'xbox', 'nintendo', 'epic games']],
  ['Rent/Mortgage', ['mortgage', 'home loan', 'rent payment']],
  ['Home Maintenance', ['plumber', 'electrician', 'handyman', 'home repair', 'home depot', 'lowes']],
  ['Groceries', ['grocery', 'whole foods', 'trader joe', 'kroger', 'safeway', 'publix', 'costco', 'aldi']],
  [
    'Gym & Fitness',
    ['gym', 'fitness', 'health club', 'health clubs', 'planet fitness', 'equinox', 'crossfit', 'peloton'],
  ],
  ['Hair & Beauty', ['salon', 'barber', 'barbers', 'haircut', 'nail', 'spa']],
  ['Internet & Cable', ['comcast', 'xfinity', 'spectrum', 'internet', 'cable']],
  ['Phone', ['at&t', 'verizon', 'tmobile', 't-mobile', 'phone bill', 'cellular']],
  ['Insurance', ['geico', 'progressive', 'allstate', 'state farm', 'insurance']],
  ['Transportation', ['uber', 'taxi', 'airline', 'airlines', 'delta US', 'american air']],
  [
    'Restaurants & Bars',
    ['restaurant', 'cafe', 'food', 'pizza', 'burger', 'sushi', 'grubhub', 'doordash', 'ubereats'],
  ],
  ['Shopping', ['amazon', 'walmart', 'target US AU', 'store', 'shop', 'mall', 'best buy']],
  ['Entertainment', ['movie', 'movies', 'theater', 'climbing', 'amc']],
  ['Bills & Utilities', ['electric', 'water', 'utility']],
  ['Healthcare', ['doctor', 'hospital', 'medical', 'health', 'urgent care']],
  ['Travel', ['hotel', 'hotels', 'airbnb', 'flight', 'travel', 'booking.com']],
  [
    'Fees & Charges',
    ['fee', 'fees', 'transfer fee', 'transfer fees', 'charge', 'annual fee', 'interest', 'intrst'],
  ],
  ['Income', ['deposit']],
  ['Transfers', ['transfer', 'xfer', 'zelle', 'venmo', 'cashapp']],
  ['Investments', ['dividend']],
  // Of a word that stands twice the last row counts, and for money out none of the income does.
  ['Interest & Dividends', ['dividend', 'interest', 'intrst']],
  ['Education', ['tuition', 'school', 'university', 'college', 'course']],
  ['Gifts & Donations', ['donation', 'charity', 'nonprofit', 'church', 'tithe']],
]

/** Takes off a word the countries that stand behind it; none says that it counts everywhere. */
export function countriesBehind(entry: string): { word: string; countries: readonly string[] } {
  const codes = /(?: [A-Z]{2})*$/.exec(entry)![0]
  return { word: entry.slice(0, entry.length - codes.length), countries: codes.split(' ').filter(Boolean) }
}
