import type { DesktopWindow } from '../platform/desktop.ts'

export type WindowBinder<Bridge> = {
  /** Gives the window its bridge; `first` when it is the first window of this process. */
  attach(window: DesktopWindow): { bridge: Bridge; first: boolean }
  /** The bridge of the window that is open, or null. */
  current(): Bridge | null
  /** The window that is open, or null. */
  window(): DesktopWindow | null
  /** How often the setup ran: once at most, whatever came of it. */
  setups(): number
}

/** Runs the setup before the first window gets its bridge, and ties each bridge to the life of its window. */
export function createWindowBinder<Bridge>(operations: {
  setup(window: DesktopWindow): void
  bind(window: DesktopWindow): Bridge
  unbind(bridge: Bridge): void
}): WindowBinder<Bridge> {
  let setups = 0
  let pair: { window: DesktopWindow; bridge: Bridge } | null = null
  const openPair = () => (pair && !pair.window.isClosed ? pair : null)
  return {
    attach(window) {
      const first = setups === 0
      if (first) {
        // Counted before it runs: a setup that failed half-way must not run again over what it left.
        setups = 1
        operations.setup(window)
      }
      const bridge = operations.bind(window)
      pair = { window, bridge }
      window.on('closed', () => {
        operations.unbind(bridge)
        if (pair?.window === window) pair = null
      })
      return { bridge, first }
    },
    current: () => openPair()?.bridge ?? null,
    window: () => openPair()?.window ?? null,
    setups: () => setups,
  }
}
