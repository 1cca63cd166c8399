/** Words that open what is left out, wherever they stand. */
export const leavingWords = [
  'without (counting|including|any)?|w/o',
  'excluding|exclude|excl\\.?|exclusive of|with the exception of',
  'except(ing)? (for)?|(?<=\\b(everything|anything|all( my| our)?( spending| expenses| purchases)?)\\s+)but(?! not\\b)',
  '(besides|apart from|aside from|other than|outside of|barring|sans)',
  'but not|with no|minus|net of',
  "(not|don't|dont|do not) (counting|including|count|include)|discounting",
  'leav(e|ing) (out|aside)|ignor(e|ing)|omit(ting)?',
  "if (i|we|you) (ignored?|(leave|left) (out|aside)|set aside|excluded?|skip(ped)?|drop(ped)?|(take|took) out|removed?|(don't|dont|do not|didn't) (count|include))",
]

/** Verbs that do so only where nobody does it with their money: "how much cash did I take out". */
export const leavingVerbs = [
  'forget(ting)?( about)?|skip(ping)?|drop(ping)?(?! .* out( of (it|that|this))?\\W*$)|remov(e|ing)',
  '(take|taking|cut|cutting) out(?! (food|orders?|meals?|lunch|dinner))|set(ting)? aside|save for',
  // "Of $10 or less with my Visa" leaves out no Visa.
  '(?<!or )less',
  '(?<=,\\s*(but )?)not(?! (just|only|sure)\\b) (on|at|in|from|for)?',
]

/** Words behind those verbs with which the sentence goes on otherwise: "drop in May", "less often". */
export const otherwise =
  'on|at|in|into|over|by|from|for|of|to|since|than|and|or|then|did|do|does|have|has|i|we|you|it|that|this|was|were|is|are|last|next|often|likely|expensive|money|spent|spending'

/** A verb that comes before the thing, and `out` behind it: "leave the fees out". */
export const partedVerbs =
  'leave|leaving|cut|cutting|take|taking|drop|dropping|keep|keeping|factor|factoring|strip|stripping|set|setting'

/** Words that come behind what is left out. */
export const closingWords =
  'excluded|aside|removed|left out|not included|not counted|taken out|set aside|skipped|omitted|dropped|ignored|deducted|subtracted'

/** What people do without, and no row of a ledger: "without going over", "no problem". */
export const noThings =
  '(over)?(going|spending|using|paying|having|being|making|getting|running|dipping|touching|breaking|blowing|exceeding|drawing|knowing|looking|losing|needing|worrying)|problems?|worries|idea|way|matter|doubt|need|rush|clue|thanks|limit|warning'
