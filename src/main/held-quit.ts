const limitMs = 5000

/** The application's end: the first request is held until all of `endings` are done, for at most 5 seconds. */
export function createHeldQuit(endings: (() => unknown)[], exit: () => void) {
  let isRequested = false
  return {
    get isRequested() {
      return isRequested
    },
    /** Whoever asks a second time does not want to wait any longer. */
    request() {
      if (isRequested) return exit()
      isRequested = true
      const timer = setTimeout(exit, limitMs)
      Promise.all(endings.map(runEnding)).then(() => {
        clearTimeout(timer)
        exit()
      })
    },
  }
}

async function runEnding(ending: () => unknown) {
  try {
    await ending()
  } catch (error) {
    console.error('shutdown failed', error)
  }
}
