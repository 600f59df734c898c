import { type ReactNode, useEffect, useState } from 'react'
import { whenIdle } from '~/foundation/on-demand/when-idle'

/** Mounts its children once the first screen stands, so that their code does not hold it up. */
export function Later({ children }: { children: ReactNode }) {
  const [isTime, setIsTime] = useState(false)
  useEffect(() => whenIdle(() => setIsTime(true)), [])
  return isTime && children
}
