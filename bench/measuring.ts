export type Measured = {
  name: string
  /** How many times the bare work it may take. */
  limit: number
  /** Done before each run, and not measured. */
  before?: () => void
  run: () => unknown
  bare: () => unknown
}

/** Times in milliseconds of the processor's work, and how many times the bare work the run takes. */
export type Times = { time: number; bareTime: number; ratio: number }

/**
 * The medians of several runs. Each run is held against the bare work right before and after it, since a busy machine is
 * slower by half in one second than in the next.
 */
export async function measure({ before, run, bare }: Measured): Promise<Times> {
  const timesOfBare = async () => [await timeOf(bare), await timeOf(bare)]
  const times: number[] = []
  const bareTimes: number[] = []
  const ratios: number[] = []
  const warmUpUntil = performance.now() + 500
  const end = warmUpUntil + 1000
  let bareBefore = await timesOfBare()
  // What takes seconds is run a few times only.
  while (performance.now() < end || times.length < (times[0] > 500 ? 7 : 15)) {
    before?.()
    const time = await timeOf(run)
    const bareAfter = await timesOfBare()
    const around = [...bareBefore, ...bareAfter]
    bareBefore = bareAfter
    if (performance.now() < warmUpUntil) continue
    times.push(time)
    bareTimes.push(...bareAfter)
    ratios.push((time * around.length) / around.reduce((sum, each) => sum + each))
  }
  return { time: median(times), bareTime: median(bareTimes), ratio: median(ratios) }
}

/** The milliseconds that the processor works until something is done. */
export async function timeOf(work: () => unknown): Promise<number> {
  const start = processorTime()
  await work()
  return processorTime() - start
}

/**
 * The milliseconds that the processor has worked for this process so far. Unlike a clock, it leaves out the time in which a
 * busy machine lets the process wait.
 */
function processorTime(): number {
  const { user, system } = process.cpuUsage()
  return (user + system) / 1000
}

/** The one in the middle. */
export function median(times: number[]): number {
  return times.sort((one, other) => one - other)[Math.floor(times.length / 2)]
}

/** `missed` says why the time is not that of what was to be measured. */
export type Line = [
  ...[name: string, time: number, comparedWith: number, ratio: number, limit: number],
  missed?: string,
]

/** Prints a line for each thing; the process ends with code 1 when one is over its limit or was missed. */
export function printTable(head: string[], lines: Line[]): void {
  const print = ([name, ...columns]: string[], marks = '') =>
    console.log(`${name.padEnd(34)}${columns.map((text) => text.padStart(12)).join('')}  ${marks}`.trimEnd())
  print(head)
  for (const [name, time, comparedWith, ratio, limit, missed] of lines) {
    const marks = [ratio > limit && 'OVER', missed && 'MISSED'].filter((mark) => mark)
    if (marks.length > 0) process.exitCode = 1
    const times = [time, comparedWith].map((each) => `${each.toFixed(2)} ms`)
    print([name, ...times, ratio.toFixed(1), limit.toFixed(1)], marks.join(', '))
    if (missed) console.log(`  ${missed}`)
  }
  console.log()
}
