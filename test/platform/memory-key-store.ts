/** Holds the key of a keychain for as long as a test runs, and can be locked. */
export function memoryKeyStore() {
  let key: string | null = null
  const store = {
    isLocked: false,
    async read() {
      if (store.isLocked) throw new Error('The keychain is locked.')
      return key
    },
    async write(next: string) {
      key = next
    },
  }
  return store
}
