/** What a line of a statement is, by the letters that a payment company or a bank puts into it. */
type StatementPrefix = {
  /**
   * Finds its letters at the start of any word of the line, not only at the start of the line,
   * because `line` sets a word boundary and no anchor before them. Several patterns fit the same
   * text, so the narrow one has to stand above the wide one: "UBER EATS" also fits the entry for
   * rides, and "AMZN.COM" also fits the late entry for any ".com". A new entry therefore belongs
   * above whatever would swallow it. In "SQ*" the star is a real star and not a repetition, since
   * `line` rewrites it before the pattern is built.
   */
  re: RegExp
  /** Completes "… is". */
  what: string
  /**
   * A further hint on where to look the charge up, as a full phrase of its own and not as a part
   * of the "… is" sentence. Among the entries below only the Apple one has it, so whoever shows an
   * entry must cope with its absence. The order of the list counts here too: "PAYPAL *APPLE" is
   * met by the PayPal entry for digital services first, and that one brings no hint.
   */
  tip?: string
}

// Each begins at the start of a word; "~" is an optional blank, and "SQ*" any "SQ *".
const line = (text: string, flags = 'i') =>
  new RegExp(
    String.raw`\b(?:${text.replace(/\b([A-Z]+)\*/g, String.raw`$1 ?\*`).replaceAll('~', ' ?')})`,
    flags,
  )
/**
 * Puts the PayPal prefix before a choice of sellers, with an optional blank on either side of the
 * star, so "PAYPAL *STEAM" and "PP*STEAM" both fit. The brackets around `sellers` tie every
 * alternative to the prefix; without them, "EBAY|ETSY" would find a bare "ETSY" that has nothing
 * to do with PayPal. Nothing marks the end of the seller, so "PAYPAL *STEAMGAMES" fits "STEAM" as
 * well. The star is already escaped here, and `line` leaves it alone because it rewrites only a
 * star that directly follows capital letters.
 */
const viaPaypal = (sellers: string) => line(String.raw`(?:PAYPAL|PP) ?\* ?(?:${sellers})`)

/** Asked in this order: what is sold through a payment company stands before the company. */
export const statementPrefixes: readonly StatementPrefix[] = [
  {
    re: line('SQ*|SQUARE*'),
    what: 'a purchase processed through Square, the card reader many cafés, food trucks and small shops use; the name after the prefix is the merchant',
  },
  {
    re: line('TST*'),
    what: 'a restaurant or bar charge processed through Toast, a restaurant point-of-sale system; the name after TST* is the venue',
  },
  {
    re: line('AMZN~MKTP|AMAZON~MKTP|AMZN~DIGITAL'),
    what: "an Amazon Marketplace order (often a third-party seller sold through Amazon); the letters and digits after it are Amazon's order reference, which you can match in your Amazon order history",
  },
  {
    re: line(String.raw`(?:AMAZON|AMZN)\.COM\b`),
    what: 'an order sold directly by Amazon; the code after it is the order reference in your Amazon account',
  },
  { re: viaPaypal('STEAM'), what: 'a Steam (Valve) game or in-game purchase paid through PayPal' },
  { re: viaPaypal('UBER'), what: 'an Uber ride or Uber Eats order paid through PayPal' },
  {
    re: viaPaypal(
      'SPOTIFY|NETFLIX|HULU|DISNEY|HBO|YOUTUBE|TWITCH|PATREON|DISCORD|MICROSOFT|XBOX|PLAYSTATION|SONY|NINTENDO|EPICGAMES|APPLE',
    ),
    what: 'a subscription or digital purchase from the named service, paid through PayPal',
  },
  {
    re: viaPaypal('EBAY|ETSY|ALIEXPRESS|SHEIN|TEMU|WISH'),
    what: "an online-marketplace order paid through PayPal; the seller's name may differ from the platform's",
  },
  {
    re: viaPaypal('AIRBNB|EXPEDIA|BOOKING|HOTELS|GRUBHUB|DOORDASH|INSTACART|LYFT'),
    what: 'a booking or order from the named service, paid through PayPal',
  },
  {
    re: viaPaypal(''),
    what: 'a payment made through PayPal; the name after the prefix is the seller who received it',
  },
  {
    re: line(String.raw`DD ?\*? ?DOORDASH|DOORDASH ?\*`),
    what: "a DoorDash delivery order; a phone number on the line is DoorDash's support line",
  },
  { re: line(String.raw`UBER ?\*? ?EATS`), what: 'an Uber Eats food delivery order' },
  {
    re: line(String.raw`UBER(?: ?\*? ?(?:TRIP|RIDE|BV))?\b`),
    what: "an Uber ride; help.uber.com on the line is Uber's support address",
  },
  {
    re: line(String.raw`WL ?\* ?(?:VALVE|STEAM)|STEAMGAMES\b|VALVE~CORP`),
    what: 'a Steam purchase (Valve Corporation); Steam charges often show as WL * because of the payment processor',
  },
  {
    re: line(String.raw`IC ?\*|INTUIT\b`),
    what: 'a charge billed through Intuit (QuickBooks, TurboTax or a business that uses Intuit to invoice)',
  },
  {
    re: line(String.raw`EXXON|CHEVRON|SPEEDWAY|SHELL~OIL|CIRCLE~K\b|BP\b|76\b.*\bGAS`),
    what: 'a fuel purchase; petrol stations often authorise a larger amount first and settle at the real total, so the pending and final figures differ',
  },
  {
    re: line(String.raw`GOOGLE ?\* ?TEMP(?:ORARY)? ?(?:AUTH|HOLD)|TEMP(?:ORARY)? AUTH(?:ORIZATION)? HOLD\b`),
    what: 'a temporary authorization hold placed by Google to verify the card; it is not a real charge and drops off within a few days',
  },
  {
    re: line(String.raw`CHECKCARD ?\d{4}(?!\d)`),
    what: 'a debit-card purchase; the four digits after CHECKCARD are the purchase date (MMDD) and the merchant name follows',
  },
  {
    re: line(String.raw`(?:POS|DEBIT) ?(?:DEBIT|PURCHASE|CARD PURCHASE)\b|VISA DDA PUR\b`),
    what: 'a debit-card purchase at the point of sale; the merchant name follows',
  },
  { re: line(String.raw`LYFT\b`), what: 'a Lyft ride' },
  {
    re: line(String.raw`APPLE\.COM ?/ ?BILL|APPLE~BILL`),
    what: 'an Apple charge: an App Store purchase, an app subscription, iCloud storage, Apple Music or similar, billed through your Apple ID',
    tip: 'Settings > your name > Subscriptions on an iPhone lists what it is',
  },
  {
    re: line(String.raw`GOOGLE ?\*|GOOGLE~YOUTUBE|GOOGLE~PLAY`),
    what: 'a Google charge (YouTube Premium, Google One storage, a Play Store app or subscription); the word after GOOGLE * names the product',
  },
  {
    re: line('MSFT*|MICROSOFT*'),
    what: 'a Microsoft charge, commonly Microsoft 365, Xbox or OneDrive',
  },
  { re: line('SPOTIFY'), what: 'a Spotify subscription' },
  { re: line('NETFLIX'), what: 'a Netflix subscription' },
  {
    re: line('STEAM~PURCHASE'),
    what: "a Steam (PC games) purchase; WL * marks Steam's payment processor",
  },
  {
    re: line(String.raw`VENMO\b`),
    what: 'a Venmo payment or cash-out; the person or business is on the Venmo side, not the card statement',
  },
  {
    re: line(String.raw`ZELLE\b`),
    what: 'a Zelle transfer between bank accounts; Zelle payments are instant and not reversible, so an unrecognised one is worth reporting to the bank quickly',
  },
  { re: line('CASH~APP|SQC*'), what: 'a Cash App payment or purchase' },
  {
    re: line('AFFIRM|KLARNA|AFTERPAY'),
    what: 'an instalment from a buy-now-pay-later plan; each instalment posts separately',
  },
  {
    re: line('CKE*|CHECKOUT*'),
    what: "a merchant billed through Checkout.com's payment processor; the merchant name follows",
  },
  {
    // In capitals alone: "sp" begins many a word.
    re: line('SP*|SHOPIFY*|SP [A-Z][A-Z0-9]', ''),
    what: "a Shopify store purchase; SP * marks Shopify's payment processor and the store name follows",
  },
  { re: /\bwww\.|\.com\b/i, what: 'an online purchase; the domain names the merchant' },
  {
    re: line('POS~PURCHASE|POS~DEBIT|DEBIT~PURCHASE'),
    what: 'an in-person debit card purchase; POS means point of sale',
  },
  {
    re: line('FOREIGN~TRANS(?:ACTION)?~FEE|INTL~TRANS~FEE'),
    what: 'a foreign transaction fee, usually 1% to 3% of a purchase made in another currency or from a foreign merchant',
  },
  {
    re: line('INTEREST~CHARGED?|PURCHASE~INTEREST'),
    what: 'interest charged by the card issuer on a balance carried past the due date',
  },
  { re: line('LATE~FEE|LATE~PAYMENT'), what: 'a late-payment fee from the card issuer' },
  {
    re: line(String.raw`OVERDRAFT|OD~FEE|NSF\b`),
    what: 'an overdraft or insufficient-funds fee from the bank',
  },
  {
    re: line(String.raw`ATM\b`),
    what: 'a cash withdrawal at an ATM, sometimes with a separate operator fee line',
  },
  {
    re: line('AUTOPAY|AUTO~PMT|PAYMENT ?- ?THANK~YOU'),
    what: 'a payment you made to the card, not a purchase',
  },
]
