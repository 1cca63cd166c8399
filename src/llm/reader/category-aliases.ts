/*
 * Turns the built-in categories' everyday phrases into lookups for the readers that search a
 * question for a category. The written table is split into phrase lists once, at load, and widened
 * straight away with the singular or plural of each phrase's last word; lookups by category then
 * read only the widened table. Bank words take a separate path through the shared word map and
 * never touch these phrases. The guess at a word's other number serves both the widening here and
 * the matching of category names elsewhere.
 */
import { categoryWordMap } from '../../categories/category-words.ts'
import { foldWord } from '../../categories/word-folding.ts'

/** The everyday words of built-in categories. No phrase stands twice. */
export const categoryAliasTable: ReadonlyMap<string, readonly string[]> = new Map(
  Object.entries({
    'Restaurants & Bars':
      'dining, eating out, dinner out, dinners out, lunch out, meals out, out to eat, eat out, ate out, eaten out, restaurants, restaurant meals, restaurant, eating',
    Groceries: 'grocery, groceries, supermarket, food shopping, grocery shopping, grocery store',
    'Coffee Shops': 'coffee',
    'Rent/Mortgage':
      'rent, mortgage, housing, house payment, home payment, mortgage payment, rent payment, landlord',
    'Gas & Fuel':
      'gas, fuel, petrol, gasoline, diesel, gas station, gas stations, petrol station, fill-ups, fill ups, fill up, fill-up, filled up, filling up, fill up the car, filled up the car',
    Streaming: 'streaming, streaming services',
    'Gym & Fitness': 'gym, fitness',
    Transportation: 'transport, getting around',
    'Home Goods': 'household goods, household items, household stuff, home stuff, house stuff',
    'Other Shopping': 'shopping',
    'Ride Share': 'rideshare, ride share, taxi, taxis, cabs',
    Phone: 'phone bill, mobile, cell phone, smartphone',
    Startup: 'software, saas, tools, startup',
    Clothing: 'clothes, clothing',
    'Food & Dining': 'food and dining, food & dining, food',
    'Gas & Electric':
      'electric, electricity, electric bill, power bill, energy bill, gas bill, power, gas and electric, gas & electric, electricity and gas, gas and electricity, power and gas',
    Childcare: 'daycare, day care, childcare, child care, nursery, preschool, pre-school',
    'Internet & Cable': 'internet, internet bill, cable, wifi, wi-fi, broadband',
    'Car Payment':
      'car payment, car loan payment, auto loan payment, auto payment, pay on the car, paid on the car',
    'Public Transit':
      'transit, transit pass, bus pass, subway, metro, the bus, train fare, bus ticket, train ticket, public transport',
    'Fast Food': 'fast food, fast food restaurants, fast food places',
    Pharmacy: 'pharmacy, drugstore, chemist, meds, prescription, prescriptions',
    Entertainment: 'fun, fun stuff, fun things',
    Healthcare: 'health, health care, medical',
    Travel: 'travel, vacation, vacations',
    Dental: 'dentist, dental',
    Vision: 'eyeglasses, eye doctor, optometrist, optician, contact lenses',
    Flights: 'flights, airfare, plane tickets',
    Lodging:
      'hotel, hotels, lodging, accommodation, place to stay, places to stay, place to sleep, places to sleep, place we stayed, places we stayed, place we slept',
    'Bank Fees': 'bank fees, bank fee, bank charge, bank charges',
    'Alcohol & Bars': 'alcohol, booze, liquor',
    Gifts: 'presents, christmas presents, birthday presents',
    'Events & Concerts': 'movies, movie tickets, cinema, concert tickets',
    Gaming: 'games, gaming, video games',
    'Hair & Beauty': 'haircut, haircuts, salon, barber, hairdresser',
    'Credit Card Payment': 'card payments, card payment, credit card payments',
    Donations: 'donated, donate, charity, charities',
    'Debt Payments': 'debt payments, loan payments, loan payment',
  }).map(([category, phrases]) => [category, phrases.split(', ')]),
)

/** The same with the other number of each phrase, where it has one that is nobody's own. */
export const expandedCategoryAliases: ReadonlyMap<string, readonly string[]> = expandedTable()

/** The everyday words of a category; none for most. */
export function categoryAliases(category: string): readonly string[] {
  // The key must match the category's name exactly, capitals included. A category without an entry
  // gives an empty list, so callers can loop over it or spread it unchecked.
  return expandedCategoryAliases.get(category) ?? []
}

/** The built-in leaf for which bank files know a word or phrase, in any language: "medicine" is Pharmacy. */
export function categoryOfBankPhrase(phrase: string): string | null {
  // The category found need not be one the plan has, which is why categoryOfBankWord checks it
  // against the plan's list.
  return categoryWordMap().get(foldWord(phrase)) ?? null
}

/** The plural of a word, or the singular of a plural; null where it has none worth trying. */
export function otherNumberForm(word: string): string | null {
  // Works on spelling alone, for one lowercase word of at least four letters: "gym", "wi-fi" and a
  // whole phrase give null. The endings keep out words such as "dining", "donated" and "clothes".
  if (!/^[a-z]{4,}$/.test(word) || /(?:ss|us|ing|ed|thes)$/.test(word)) return null
  // Must come before the plain "s" rule, which would turn "groceries" into "grocerie".
  if (word.endsWith('ies')) return word.replace(/ies$/, 'y')
  if (word.endsWith('s')) return word.slice(0, -1)
  // Only a "y" behind a consonant changes: "pharmacy" gives "pharmacies", but "subway" gives
  // "subways".
  return /[^aeiou]y$/.test(word) ? word.replace(/y$/, 'ies') : `${word}s`
}

/**
 * Runs while the module loads, so categoryAliasTable has to stand above the constant that calls
 * this.
 */
function expandedTable(): Map<string, readonly string[]> {
  // Gathered over all categories, because categoryPhrases keeps the first category that claims a
  // phrase: a derived form must not take one written for another.
  const written = new Set([...categoryAliasTable.values()].flat())
  const otherForm = (phrase: string) => {
    const lastWord = phrase.split(' ').at(-1)!
    const other = otherNumberForm(lastWord)
    // Only the last word changes: "house payment" keeps "house " and gains "payments".
    return other ? [phrase.slice(0, -lastWord.length) + other] : []
  }
  return new Map(
    [...categoryAliasTable].map(([category, phrases]) => {
      // "Hotel" yields "hotels", which is already written and drops out; "coffee" yields
      // "coffees", which stays.
      const added = phrases.flatMap(otherForm).filter((phrase) => !written.has(phrase))
      return [category, [...phrases, ...new Set(added)]]
    }),
  )
}
