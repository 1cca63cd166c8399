import type { LinkPhaseMessage } from '../../connected/link.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'

/** How far a link has come, in words. */
export type LinkPhase = {
  phase: Exclude<LinkPhaseMessage['phase'], 'done'>
  text: string
  /** The same for a place with little room. */
  short: string
  /** The person is still to come back from the browser. */
  cancellable: boolean
}

/** A message in words; null once the link has ended. */
export function linkPhase({ phase, institution }: LinkPhaseMessage): LinkPhase | null {
  const text = linkPhaseText(phase, institution)
  const short = linkPhaseText(phase, institution, 'short')
  if (phase === 'done' || text === null || short === null) return null
  return { phase, text, short, cancellable: ['opening', 'open', 'signIn'].includes(phase) }
}

function linkPhaseText(
  phase: LinkPhaseMessage['phase'],
  institution: string | null,
  form: 'long' | 'short' = 'long',
): string | null {
  const { yourBank, ...texts } = uiTexts.common.sync.link
  if (!Object.hasOwn(texts, phase)) return null
  return fillTemplate(texts[phase as keyof typeof texts][form], { bank: institution || yourBank })
}

/** Tells whether a message still counts: a late word of an older link must not be taken for the newer one's. */
export function linkFlowGuard(): (message: { flow?: number }) => boolean {
  let newest = 0
  return ({ flow = newest }) => {
    if (flow < newest) return false
    newest = flow
    return true
  }
}
