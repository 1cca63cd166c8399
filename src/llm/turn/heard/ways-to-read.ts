import type { ChatTurn } from '../turn-records.ts'
import type { HeardMessage } from './heard-message.ts'
import { plainQuestions } from './plain-questions.ts'
import { shorterMessages } from './shorter-messages.ts'
import type { TalkedAbout } from './talked-about.ts'
import type { Meant } from './what-is-meant.ts'

/** A question that a message may stand for, behind what it goes on from. */
export type Way = {
  /** As it was typed, in fewer words, without the talk before it, or in plain words that hold what was understood or a part of it. */
  how: 'typed' | 'shorter' | 'alone' | 'plain' | 'varied'
  question: string
  history: readonly ChatTurn[]
}

/** All that a message may stand for besides itself, each once. */
export function waysToRead(
  message: string,
  history: readonly ChatTurn[],
  heard: HeardMessage,
  talked: TalkedAbout | null,
  meant: Meant,
): Way[] {
  const asking = heard.asking.text
  const alone = history.length > 0 ? [asking, message] : []
  const ways = [
    ...each('shorter', [...shorterMessages(message, heard, talked === null), asking], history),
    ...each('alone', alone),
    ...each('plain', plainQuestions(meant).slice(0, 4)),
    ...each('varied', variedQuestions(talked, meant)),
  ]
  const isKnown = new Set([keyOf({ question: message, history })])
  return ways.filter((way) => {
    const isNew = way.question !== '' && !isKnown.has(keyOf(way))
    isKnown.add(keyOf(way))
    return isNew
  })
}

function each(how: Way['how'], questions: readonly string[], history: Way['history'] = []): Way[] {
  return questions.map((question) => ({ how, question, history }))
}

function keyOf({ question, history }: Pick<Way, 'question' | 'history'>): string {
  return `${history.length > 0} ${question}`
}

/** The plain question with another time and another thing, where the message names none: what it takes over is easily misread. */
function variedQuestions(talked: TalkedAbout | null, meant: Meant): string[] {
  const { reading, things, time, unknown } = meant
  const isNamed = (kind: 'thing' | 'time') => reading.spans.some((span) => span.kind === kind)
  const times = isNamed('time') && time ? [time] : [time, talked?.time ?? '', '', 'this month']
  const named = isNamed('thing') ? [things] : [things, talked?.thing ? [talked.thing] : [], []]
  return times.flatMap((time) =>
    named.map((things) => {
      const variant = { ...meant, time, things, unknown: things.length > 0 ? [] : unknown }
      return plainQuestions(variant)[0] ?? ''
    }),
  )
}
