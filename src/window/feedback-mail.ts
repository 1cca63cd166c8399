import { feedbackAddress } from '../bridge/build-settings.ts'

export const feedbackKinds = ['bug', 'idea', 'other'] as const

export type Feedback = {
  kind: (typeof feedbackKinds)[number]
  message: string
  /** The version and the machine. */
  context?: string | null
  /** Questions that the application could not answer, under a heading. */
  questions?: { heading: string; lines: string[] } | null
}

type FeedbackMail = { subject: string; body: string }

/** The subject is English in every language: whoever reads the mail sorts by it. */
const subjects: Record<Feedback['kind'], string> = {
  bug: 'something is wrong',
  idea: 'an idea',
  other: 'feedback',
}

export function buildFeedbackMail({ kind, message, context, questions }: Feedback): FeedbackMail {
  const contextPart = context ? `\n\n---\n${context}` : ''
  const questionsPart = questions?.lines.length
    ? `\n\n${questions.heading}\n${questions.lines.map((line) => `- ${line}`).join('\n')}`
    : ''
  return {
    subject: `Orvel Local: ${subjects[kind]}`,
    body: `${message.trim()}${contextPart}${questionsPart}\n`,
  }
}

/** The address that opens the mail as a draft in the person's own mail program. */
export function feedbackMailLink(feedback: Feedback): string {
  const { subject, body } = buildFeedbackMail(feedback)
  return `mailto:${feedbackAddress}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`
}
