import { fail } from 'node:assert/strict'
import { inspect } from 'node:util'

/** What is merely dense takes a few times as long as a plain input; a fault takes hundreds of times as long. */
const most = 20

/**
 * Checks that no awkward input takes much longer than a plain one of its size. Both are measured here and now, by what the
 * processor does for this thread alone: no slow or busy machine, and no model that loads meanwhile, looks like a fault.
 * A plain one should take some 20 milliseconds or more.
 */
export async function keepsPace<Input>(
  work: (input: Input) => unknown,
  plain: Input,
  awkward: readonly Input[],
): Promise<void> {
  // The first run also compiles.
  await work(plain)
  let usual = await usualTime()
  for (const input of awkward) {
    const start = threadTime()
    await work(input)
    const took = threadTime() - start
    // The machine may have become slower. The awkward one has no second try: what was kept of it would be fast.
    if (took > most * usual) usual = await usualTime()
    if (took > most * usual) {
      fail(`${inspect(input).slice(0, 60)}: ${took.toFixed()} ms, and ${usual.toFixed()} ms for a plain one`)
    }
  }

  /** The mean of several runs, since some systems count only every 4 or 10 milliseconds. */
  async function usualTime(): Promise<number> {
    const start = threadTime()
    for (let runs = 1; ; runs++) {
      await work(plain)
      const time = threadTime() - start
      if (time > 100) return time / runs
    }
  }
}

function threadTime(): number {
  const { user, system } = process.threadCpuUsage()
  return (user + system) / 1000
}
