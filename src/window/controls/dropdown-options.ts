export type DropdownOption = {
  /** Unique within one list. */
  value: string
  label: string
  /** The heading it stands under. Options of one group stand together. */
  group?: string
  /** What the main process calls it, in English: the filter finds it by that name in every language. */
  storedName?: string
  /** Further words that the filter finds it by. */
  keywords?: readonly string[]
  /** The colour of a dot before the label. */
  color?: string
  /** The address of a picture before the label: a flag. */
  image?: string
}

/** A list with more options than this has a filter box. */
export const dropdownFilterThreshold = 12

/**
 * The options that a typed text leaves, all of them for a blank one. Enter picks the first, so the one of that very name
 * comes before those that begin with it or hold it, and these before what its heading and further words find.
 */
export function filterOptions(options: readonly DropdownOption[], typed: string): readonly DropdownOption[] {
  const wanted = typed.trim().toLowerCase()
  if (!wanted) return options
  const closeness = ({ label, storedName = '', group = '', keywords = [] }: DropdownOption) => {
    const names = [label, storedName].map((name) => name.toLowerCase())
    const words = [group, ...keywords].map((word) => word.toLowerCase())
    return [
      names.includes(wanted),
      names.some((name) => name.startsWith(wanted)),
      names.some((name) => name.includes(wanted)),
      words.includes(wanted),
      words.some((word) => word.includes(wanted)),
    ].indexOf(true)
  }
  const found = Map.groupBy(options, closeness)
  return [0, 1, 2, 3, 4].flatMap((rank) => found.get(rank) ?? [])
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
