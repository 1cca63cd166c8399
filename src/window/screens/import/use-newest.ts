import { useEffect, useEffectEvent } from 'react'
import { errorText } from '../../texts/error-text.ts'

type Handlers<Subject, Answer> = {
  work(subject: Subject): Promise<Answer>
  onAnswer(answer: Answer, subject: Subject): void
  onFailure(reason: string): void
}

/** Does some work for each new subject, and none for null. What an older subject still brings is dropped. */
export function useNewest<Subject, Answer>(subject: Subject | null, handlers: Handlers<Subject, Answer>) {
  const work = useEffectEvent((asked: Subject) => handlers.work(asked))
  const onAnswer = useEffectEvent((answer: Answer, asked: Subject) => handlers.onAnswer(answer, asked))
  const onFailure = useEffectEvent((failure: unknown) => handlers.onFailure(errorText(failure)))
  useEffect(() => {
    if (subject === null) return
    let isWanted = true
    work(subject).then(
      (answer) => isWanted && onAnswer(answer, subject),
      (failure) => isWanted && onFailure(failure),
    )
    return () => {
      isWanted = false
    }
  }, [subject])
}
