/*
 * Answers questions about the habit score, a single measure of it and the savings goals, with
 * numbers taken from the context rather than from a worksheet query. Each step tests the message
 * against its own pattern, fetches the score card or the goals only on a match, and builds
 * sentences that leave through told. The score as a whole stands first in the list, so a message
 * with both "my score" and a measure is meant for ownScore.
 */
import type { Goal } from '../../../budget/figures/goals.ts'
import type { ScoreCard } from '../../../budget/figures/score.ts'
import type { ScorePillar } from '../../../budget/figures/score-pillars.ts'
import { plainDayLabel } from '../../../budget/money/day-labels.ts'
import { formatAmount } from '../../../budget/money/money-format.ts'
import { joinWithAnd } from '../../../budget/names/joined-names.ts'
import { nameInAnswer } from '../../../budget/names/name-in-answer.ts'
import { words } from '../../reader/wording.ts'
import type { Stage, Turn } from '../turn.ts'
import type { Answer } from '../turn-records.ts'

/** What the Habits screen shows: the score with what takes most from it, each of its measures, and the goals. */
export const habits: Stage = { name: 'habits', steps: [ownScore, oneMeasure, ownGoals] }

const asksScore = words(
  '(my|our) (habits? )?score',
  "habits? score (is|isn't|so|too|only|not|low|high|bad|good|\\d+)",
  '(improve|raise|increase|better|boost|lift|change) (the|this)? habits? score',
)
/** That is asked of how it is made, or of another score. */
const asksMethod = words(
  'credit|fico|differ\\p{L}*|compar\\p{L}*|real|actual',
  '(is|do you|does (orvel|it)) .* (worked out|calculated?|computed?|determined?|estimated?|measured?|made|scored)',
)

function ownScore({ said, context }: Turn): Answer | null {
  // "How is my score calculated?" matches both patterns and gets null, as does "my credit score".
  if (!asksScore.test(said) || asksMethod.test(said)) return null
  return told(scoreText(context.habitScore()))
}

const measures = words('bill reliability|debt load|cash buffer|spending discipline|data depth')

function oneMeasure({ said, context }: Turn): Answer | null {
  const [name] = measures.exec(said) ?? []
  if (name === undefined) return null
  // Case is ignored because the message may be typed either way. A measure that the card does not
  // carry ends in null, not in an empty text.
  const pillar = context.habitScore().pillars.find(({ label }) => label.toLowerCase() === name.toLowerCase())
  if (!pillar) return null
  const { label, score, detail, improve } = pillar
  // Null and 0 differ: 0 is a real result and reads "stands at 0 of 100".
  const standing = score === null ? 'is not measured yet' : `stands at ${score} of 100`
  return told(`${label} is one of the measures of your habit score, and ${standing}. ${detail} ${improve}`)
}

const asksGoals = words('(my|our) (\\S+ ){0,3}goals?', 'goals? (i|we) have')

function ownGoals({ said, context }: Turn): Answer | null {
  if (!asksGoals.test(said)) return null
  const goals = context.goals()
  // The name is escaped because the person chose it and it may hold pattern signs. The letter
  // tests on both sides keep a goal "Car" from being found in "card", also with letters outside
  // ASCII. If no goal is named, all of them are told.
  const named = goals.filter(({ name }) =>
    new RegExp(`(?<!\\p{L})${RegExp.escape(name)}(?!\\p{L})`, 'iu').test(said),
  )
  const asked = named.length > 0 ? named : goals
  return told(
    asked.map(goalText).join(' ') || 'You have no savings goals yet. "New goal", on Habits, makes one.',
  )
}

function goalText(goal: Goal): string {
  const { status, monthly_contribution: monthly, neededPerMonth, target_date: date } = goal
  const [aside, whole, left] = [goal.current_amount, goal.target_amount, goal.remaining].map((amount) =>
    formatAmount(amount),
  )
  const standing = `${nameInAnswer(goal.name)}: ${aside} of ${whole} is put aside`
  if (status === 'done') return `${standing}, so it is reached.`
  const there =
    goal.projectedDate &&
    ` At ${formatAmount(monthly ?? 0)} a month it is there around ${plainDayLabel(goal.projectedDate)}.`
  // Tests for null, so a needed amount of 0 is still told. Only a goal that is behind gets this
  // sentence.
  const needed = status === 'behind' && date && neededPerMonth !== null
  const sooner =
    needed && ` To have it by ${plainDayLabel(date)} takes ${formatAmount(neededPerMonth)} a month.`
  return `${standing}, with ${left} to go.${there || ''}${sooner || ''}`
}

function scoreText({ score, reason, pillars }: ScoreCard): string {
  if (score === null) return reason ?? ''
  const measured = pillars.filter((pillar) => pillar.score !== null)
  const parts = measured.map(({ label, score }) => `${label.toLowerCase()} (${score})`)
  const made = `Your habit score is ${score} of 100. It is made of ${joinWithAnd(parts)}.`
  // Points lost, weighted: a score of 60 at weight 0.3 loses 12, a score of 40 at weight 0.1 only
  // 6, so the higher score can be the weakest measure. On a tie the earlier one stays.
  const lost = (pillar: ScorePillar) => (100 - pillar.score!) * pillar.weight
  // reduce has no start value, so a score that is not null must come with at least one measured
  // pillar.
  const weakest = measured.reduce((most, pillar) => (lost(pillar) > lost(most) ? pillar : most))
  if (lost(weakest) === 0) return made
  const { label, headline, improve } = weakest
  return `${made} What takes most from it is ${label.toLowerCase()}: ${headline}. ${improve}`
}

/** The texts are those of the screen, each figure written by the score itself. */
function told(text: string): Answer {
  // The state starts afresh and has no query, so a follow-up finds no worksheet to edit.
  return { path: 'ledger-meta', text, written: text, state: { noReferent: true } }
}
