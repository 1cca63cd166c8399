import type { ReactNode } from 'react'

export type Tone = 'muted' | 'ink' | 'pos' | 'amber' | 'neg'

/** A small label coloured by what it means. */
export function Pill({ tone, children }: { tone: Tone; children: ReactNode }) {
  return <span className={`pill ${tone}`}>{children}</span>
}
