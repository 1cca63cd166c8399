import { stages } from './stages.ts'
import type { Reply, Turn } from './turn.ts'

/** Offers a question to the stages, one after the other; the first that answers ends the turn. */
export async function askStages(turn: Turn): Promise<Reply> {
  for (const { name, when, steps } of stages) {
    if (when && !when(turn)) continue
    for (const step of steps) {
      const reply = await step(turn)
      if (!reply) continue
      turn.trail.push(`${name} › ${step.name}`)
      return reply
    }
  }
  throw new Error(`No stage answered ${JSON.stringify(turn.question)}`)
}
