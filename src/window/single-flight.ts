/**
 * Runs one action at a time: what is asked for meanwhile is refused, not kept for later. A second press on a button
 * then writes nothing twice.
 */
export function singleFlight({ onBusy, onError }: SingleFlightOptions) {
  let isBusy = false
  return {
    busy: () => isBusy,
    /** Gives whether the action ran and succeeded. */
    async run(action: () => unknown): Promise<boolean> {
      if (isBusy) return false
      isBusy = true
      onBusy?.(true)
      try {
        await action()
        return true
      } catch (error) {
        onError(error)
        return false
      } finally {
        isBusy = false
        onBusy?.(false)
      }
    },
  }
}

type SingleFlightOptions = {
  /** Told when an action starts and when it has ended. */
  onBusy?: (isBusy: boolean) => void
  onError: (error: unknown) => void
}
