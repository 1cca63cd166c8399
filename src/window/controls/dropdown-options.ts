import { searchRank } from './typed-search.ts'

export type DropdownOption = {
  /** Unique within one list. */
  value: string
  label: string
  /** The heading it stands under. Options of one group stand together. */
  group?: string
  /** What the main process calls it, in English: the filter finds it by that name in every language. */
  storedName?: string
  /** The same of its heading. */
  storedGroup?: string
  /** Further words that the filter finds it by. */
  keywords?: readonly string[]
  /** The colour of a dot before the label. */
  color?: string
  /** The address of a picture before the label: a flag. */
  image?: string
}

/** A list with more options than this has a filter box. */
export const dropdownFilterThreshold = 12

/** The options that a typed text leaves, the nearest first, since Enter picks that; all of them for a blank one. */
export function filterOptions(options: readonly DropdownOption[], typed: string): readonly DropdownOption[] {
  if (!typed.trim()) return options
  return options
    .map((option) => {
      const { label, storedName = '', group = '', storedGroup = '', keywords: synonyms = [] } = option
      const searched = { names: [label, storedName], synonyms, headings: [group, storedGroup] }
      return { option, rank: searchRank(searched, typed) }
    })
    .filter(({ rank }) => rank < Infinity)
    .sort((one, other) => one.rank - other.rank)
    .map(({ option }) => option)
}

/** Options that follow each other under one heading, with the place of the first in the whole list. */
type OptionRun = { heading: string; start: number; options: DropdownOption[] }

/** The list cut wherever the heading changes. */
export function optionRuns(options: readonly DropdownOption[]): OptionRun[] {
  const runs: OptionRun[] = []
  for (const [index, option] of options.entries()) {
    const heading = option.group ?? ''
    const run = runs.at(-1)
    if (run?.heading === heading) run.options.push(option)
    else runs.push({ heading, start: index, options: [option] })
  }
  return runs
}
