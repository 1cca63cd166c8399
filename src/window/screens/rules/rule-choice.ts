/** What a person settles about a rule before it is saved. */
export type RuleChoice = {
  /** Whether past rows that the person filed elsewhere are filed anew or left as they are. */
  applyTo: 'all' | 'keep'
  /** Whether rules that say otherwise stay, ranked below this one, or are deleted. */
  onConflict: 'keep' | 'replace'
  /** Whether every merchant whose name starts with the same words is meant, and not this one alone. */
  general: boolean
}

/** What every preview starts from. */
export const defaultRuleChoice: RuleChoice = { applyTo: 'all', onConflict: 'keep', general: false }
