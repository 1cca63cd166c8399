import type { SignInAgainResult } from '../../connected/sign-in-again.ts'
import { fillTemplate } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'

type LinkFailureKind = 'closed' | 'cancelled' | 'timeout' | 'duplicate' | 'registration' | 'down' | 'failed'

/** The codes that have words of their own. All but the first two come from the link page. */
const failureKinds: Record<string, LinkFailureKind> = {
  cancelled: 'cancelled',
  timeout: 'timeout',
  DUPLICATE_INSTITUTION: 'duplicate',
  INSTITUTION_REGISTRATION_REQUIRED: 'registration',
  INSTITUTION_DOWN: 'down',
  INSTITUTION_NOT_RESPONDING: 'down',
  INSTITUTION_NOT_AVAILABLE: 'down',
}

/** Why a link ended without a bank. A person who closed the page leaves no code. */
function linkFailureKind(code: string | null): LinkFailureKind {
  if (!code) return 'closed'
  return Object.hasOwn(failureKinds, code) ? failureKinds[code] : 'failed'
}

/** What a link says that brought no bank; null where each place has its own words, or none are needed. */
export function describeConnectError(code: string | null, institution: string | null): string | null {
  const texts = uiTexts.common.sync
  const text = {
    registration: texts.notApproved,
    duplicate: texts.alreadyConnected,
    down: texts.bankDown,
    failed: texts.couldNotConnect,
    closed: texts.closedEarly,
    cancelled: null,
    timeout: null,
  }[linkFailureKind(code)]
  return text && fillTemplate(text, { bank: bankName(institution), code: code ?? '' })
}

/** What signing in again says when it did not help; null when the person cancelled it. */
export function describeSignInError(
  result: Extract<SignInAgainResult, { ok: false }>,
  institution: string | null,
): string | null {
  const texts = uiTexts.common.sync
  const bank = bankName(institution)
  if ('notRepaired' in result) return fillTemplate(texts.stillNeedsSignIn, { bank })
  const { error } = result
  switch (linkFailureKind(error)) {
    case 'cancelled':
      return null
    case 'timeout':
      return texts.timeout
    case 'closed':
      return fillTemplate(texts.reauthClosed, { bank })
    default:
      return fillTemplate(texts.reauthFailed, { bank, code: error ?? '' })
  }
}

function bankName(institution: string | null): string {
  return institution?.trim() || uiTexts.common.sync.thisBank
}
