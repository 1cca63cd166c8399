/** The sentences and lines of a text, each with the white space behind it: joined, they are the text again. */
export function sentencesOf(text: string): string[] {
  return text.split(startPattern).filter((sentence) => sentence !== '')
}

// "Dr. Miller", "J. Crew", "No. 5", "Yahoo! in May" and "2. Rent" in a list go on.
const abbreviation = String.raw`\b(?:Dr|Mrs?|Ms|St|Mt|Jr|Sr|Co|Inc|Ltd|vs|\p{Lu})\.|\bNo\.(?=\s+\d)|(?:^|\n)\s*\d{1,2}\.`
const startPattern = new RegExp(
  String.raw`(?<=\n\s*)(?=\S)|(?<=(?<!${abbreviation})(?<=[.!?]["'”’)\]]*)\s+)(?=[^\s\p{Ll}])`,
  'u',
)
