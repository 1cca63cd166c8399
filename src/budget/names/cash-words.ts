import { readableLetters } from '../../bridge/plain-letters.ts'

/** Whether the words of money out tell cash from a machine. Some banks say how one paid only beside these words. */
export function namesCashTaken(text: string, wayOfPaying = ''): boolean {
  return cashTaken.test(`${wayOfPaying}: ${text}`) || (namesMachine(text) && !text.includes(fee))
}

/** Whether a Japanese bank charges for the use of a machine. */
export function namesMachineFee(text: string): boolean {
  return namesMachine(text) && text.includes(fee)
}

/** Cash from a machine, but not what the bank charges for it. */
const cashTaken =
  /^(?!\W*comisi|.{0,200}\b(?:fees?|entgelt|frais)\b).{0,100}\b(?:(?:atm|cash)\b.{0,40}\b(?:withdraw(?:al|l)?|withdrwl|wthdrwl|wdl)|cash\b.{0,60}\batm|lnk|cashpoint|(?:atm|cpt|c\/l)(?=:)|bargeld(?:auszahlung|abhebung|bezug)|geldautomat|retrait (?:dab|gab|cb|au|d.esp[eè]ces)|retirada de efectivo|reintegro|cajero)\b/i

/** In Japan the bank names the machine alone, for the cash as for its fee. */
function namesMachine(text: string): boolean {
  return japaneseMachine.test(readableLetters(text))
}

const japaneseMachine =
  /^.{0,100}(?:(?<=[\p{Script=Katakana}\p{Script=Han}ー]\s{0,3})atm|atm(?=\s{0,3}[\p{Script=Katakana}\p{Script=Han}]))/iu
const fee = '手数料'
