import { useCallback, useState } from 'react'
import { appState } from '../app-state.ts'
import { mainRpc } from '../main-rpc.ts'
import { errorText } from '../texts/error-text.ts'
import { fillTemplate, joinSentences } from '../texts/templates.ts'
import { uiTexts } from '../texts/ui-language.ts'
import { createQuestionSender, type QuestionEdit } from './question-sender.ts'
import { openRail, questionBox } from './rail.ts'

/** The one way in which a question leaves the window, and why the last one did not get through. */
export function useQuestions() {
  const [error, setError] = useState<string | null>(null)
  const [sender] = useState(() =>
    createQuestionSender({
      call: mainRpc.prompt,
      isAnswering: () => appState.read().chatSession.generatingResult,
      onFailure(text, failure) {
        console.error('The question did not go through', failure)
        // First of all: a folded chat has no box that could take the question back.
        openRail()
        const { promptFailed, promptBack } = uiTexts.chat
        const isBack = questionBox.current?.restore(text)
        const reason = fillTemplate(promptFailed, { error: errorText(failure) })
        setError(joinSentences(reason, isBack && promptBack))
      },
    }),
  )
  const ask = useCallback(
    (text: string, edit?: QuestionEdit): boolean => {
      const isSent = sender.send(text, edit)
      if (isSent) setError(null)
      return isSent
    },
    [sender],
  )
  return { ask, error, dismissError: () => setError(null) }
}
