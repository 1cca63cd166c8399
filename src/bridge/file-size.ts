/** The largest bank file that is read, in bytes. A statement of a hundred thousand rows has a sixth of that. */
export const largestBankFile = 64 * 1024 * 1024

/** The note on a larger one. The window has its text. */
export const fileTooLarge = 'fileTooLarge'
