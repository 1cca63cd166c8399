import { formatMoney, type MoneyOptions } from '../texts/money.ts'

type Props = { amount: number } & Pick<MoneyOptions, 'currency'>

/** The amount of a transaction in its table. Money in stands out. */
export function AmountCell({ amount, currency }: Props) {
  const isIn = amount > 0
  return (
    <td className={isIn ? 'figure pos' : 'figure'}>
      {formatMoney(amount, { currency, cents: true, sign: isIn })}
    </td>
  )
}
