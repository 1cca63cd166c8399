/** The service for payments between people that a text names, in small letters; null when it names none. */
export function paymentService(text: string): string | null {
  return services.exec(text)?.[0].toLowerCase().replace(' ', '') ?? null
}

const services =
  /\b(?:zelle|venmo|cash ?app|paypal|bizum|paylib|wero|mb ?way|mobilepay|swish|vipps|twint|interac|payconiq)\b/i

/** The same for the name of an account, which can be that of a file: "VenmoStatement". */
export function serviceOfAccount(name: string): string | null {
  return paymentService(name) ?? paymentService(name.replace(/(?<=\p{Ll})(?=\p{Lu})|[_\d]+/gu, ' '))
}
