/** The largest bank file that is read, in bytes. A statement of a hundred thousand rows has a sixth of that. */
export const largestBankFile = 64 * 1024 * 1024

/** What the person reads of a larger one. */
export const fileTooLarge =
  'This file is larger than Orvel can read (64 MB). Export a shorter period from your bank.'
