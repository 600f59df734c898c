import { useState } from 'react'

/** The value, or the last one it had, for what still shows while it leaves. */
export function useLastValue<Value>(value: Value | null): Value | null {
  const [last, setLast] = useState(value)
  if (value !== null && value !== last) setLast(value)
  return value ?? last
}
