import { type Dispatch, type SetStateAction, useEffect, useEffectEvent, useState } from 'react'

/** What the host answers when a view opens: undefined while it is on its way, null when it failed. */
export function useAnswer<Answer>(
  ask: () => Promise<Answer>,
): [answer: Answer | null | undefined, setAnswer: Dispatch<SetStateAction<Answer | null | undefined>>] {
  const [answer, setAnswer] = useState<Answer | null>()
  const askOnce = useEffectEvent(async () => {
    setAnswer(await ask().catch(() => null))
  })
  useEffect(() => void askOnce(), [])
  return [answer, setAnswer]
}
