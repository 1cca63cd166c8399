/**
 * The milliseconds that the processor has worked for this process so far. Unlike a clock, it leaves out the time in
 * which a busy machine lets the process wait.
 */
export function processorTime(): number {
  const { user, system } = process.cpuUsage()
  return (user + system) / 1000
}
