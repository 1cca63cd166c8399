/** Words that say nothing more in a follow-up once its names, times and measures are read. */
const fillerWords = new Set(
  `i we you us me my our mine ours it its this that these those they them their there here he she his her one ones i'm im we're
  is are was were be been being am do does did done have has had having 's
  what whats what's how hows much many which
  pay paid paying pays cost costs costing charge charged charges go went going gone goes buy bought buying get got gotten getting
  give gave put order ordered shop shopped eat ate eaten visit visited use used drive drove ride rode park parked take took
  would spend spent spending come came comes
  a an the of in on at for from to with by into as than off
  and or so ok okay well now then also too just only but still really actually exactly please thanks btw again ever already yet about
  straight directly stop stopped around roughly same others thing things stuff money amount figure number bit bill bills time times back all each every any ticket tickets alone anything everything part dollars bucks far out look looks looked like mostly mainly end
  show see tell list`.split(/\s+/),
)

/** Whether every word of a text is one of those. */
export function onlyFillerWords(text: string): boolean {
  return leftWords(text).length === 0
}

/** The words of a text in small letters that are none of those. */
export function leftWords(text: string): string[] {
  return text
    .split(/[^\p{L}\p{M}\p{N}'’&%#-]+/u)
    .filter((word) => word !== '' && !fillerWords.has(word.replace('’', "'")))
}
