import { wordSet } from './reader-words.ts'

/**
 * English words and first names that lie within a slip of a category's word, a month or a measure, and mean none:
 * "shipping" is no "shopping", Walter no "water".
 */
export const realWords: ReadonlySet<string> = wordSet(`
  accounted alcoholic augusta averaged avril balanced barker beatty budge cabled categorize categorized
  chargers charles chemistry christian christians clarity clothed cloths concept concepts concern concerns
  concerto contract contracts convert converts daring denial depositor diner diners diving dominated donner easing educating
  educational electrical electrician evens exceeding excessive expansive expensively exploding explosive
  expresses expressive falling fights filed filing filler fillet filmed filming gamers governmental heath
  hostel hostels housed interested internee interpret lamest latent launch leading leaking leaning leasing
  logging longing marche marci marco marcy marsh match medals medically metals mobil monies mortgaged mouths
  moves packing parsing partaking parting patrol perking persona personally personnel phoned planer planet
  pleas pleased powder precious presented presenter presently presidents prevents previously profession
  professionally purchaser quartet relent resent salmon saloon sayings serviced shared sharpe shavings
  shipping shooters simmer situations speeding steaming stopping stored streamline stressing summed summery
  sumner sundae sundry suspending tickers transacting transactional transformation transforms transient
  transition transitions translation translations transmit transported transporter vacationers valuation
  valuations variation variations vocation wagers waiter walter watery withdrawn withdraws
`)
