import { createHash } from 'node:crypto'
import type { MonthBriefing } from '../../budget/figures/briefing.ts'
import { monthFactsText } from '../../budget/figures/month-note.ts'
import { ledgerMonths } from '../../budget/ledger/row-operations.ts'
import { notesShown, readNote, upsertNote } from '../../budget/ledger/stored-notes.ts'
import { briefing } from '../../payloads/shown-briefing.ts'
import type { WritingModel } from '../../platform/model-runtime.ts'
import { llmState } from '../../state/llm-state.ts'
import { loadedModels } from './loaded-models.ts'
import { cutRepetition, dropUnfinishedSentence } from './looping-text.ts'
import { checkNoteSentences, toSecondPerson } from './note-sentences.ts'
import { whichDataRefusalText } from './refusal-texts.ts'
import { runToolChat } from './tool-chat.ts'

const monthsPerRun = 12
const retryAfterMs = 30_000

let timer: NodeJS.Timeout | undefined

/** Call it after a change of the ledger: the missing notes are written once nobody has for a while. */
export function scheduleNarrator(delayMs = 8000): void {
  clearTimeout(timer)
  timer = setTimeout(runNarrator, delayMs).unref()
}

/** Writes notes on the newest months while the chat has nothing to do. Where nobody sees them, it writes none. */
export async function runNarrator(): Promise<void> {
  if (!notesShown()) return
  if (!loadedModels.model || isAnswering()) return scheduleNarrator(retryAfterMs)
  for (const month of ledgerMonths().slice(0, monthsPerRun)) {
    const { model } = loadedModels
    // Much may have happened while the last one was written.
    const facts = model && notesShown() && !isAnswering() && briefing(month)
    if (!facts) return
    const outcome = await writeMonthNote(model, facts)
    if (outcome === 'written' || outcome === 'rejected') console.log(`[narrator] ${month}: ${outcome}`)
  }
}

function isAnswering(): boolean {
  return llmState.read().chatSession.generatingResult
}

const narratorSystemPrompt =
  'You write two short, plain sentences about one month of a person\'s spending, addressed to that person as "you", using ONLY the facts given. Never add a number, a merchant or a date that is not in the facts. Never advise, warn or tell them what to do. No greetings, no headings, no bullet points.'

/** Has a model write the note on a month whose facts have changed. One that does not hold is kept as an empty text. */
export async function writeMonthNote(
  model: WritingModel,
  briefing: MonthBriefing,
): Promise<'kept' | 'written' | 'rejected' | 'failed'> {
  if (briefing.transactions === 0) return 'kept'
  const facts = monthFactsText(briefing)
  const factsHash = createHash('sha1').update(facts).digest('hex')
  if (readNote(briefing.month)?.factsHash === factsHash) return 'kept'
  try {
    const { text } = await runToolChat({
      model,
      systemPrompt: narratorSystemPrompt,
      tools: [],
      history: [],
      userMessage: `Facts:\n${facts}\n\nWrite the two sentences.`,
      maxTokens: 140,
    })
    const written = text === whichDataRefusalText ? '' : dropUnfinishedSentence(cutRepetition(text))
    const note = checkNoteSentences(toSecondPerson(written), facts)
    upsertNote(briefing.month, { text: note, factsHash, model: model.name })
    return note === '' ? 'rejected' : 'written'
  } catch {
    // The facts that are stored are the old ones, so a later run tries again.
    return 'failed'
  }
}
