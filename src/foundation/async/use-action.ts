import { useRef, useState } from 'react'
import { sameUserGuard } from '~/foundation/store/user-change'
import { getToasts, takeBackToast, toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'

export interface Action<Args extends unknown[], Key extends string = string> {
  /** Answers whether the work succeeded, and never rejects. While the action is busy it does nothing and answers false. */
  run(...args: Args): Promise<boolean>
  isBusy: boolean
  /** With `keyOf`: the keys whose work is under way, oldest first. */
  busyKeys: readonly Key[]
  /** The text of the last failure, until the next run. */
  error: string | undefined
  clearError(): void
}

export interface ActionOptions<Args extends unknown[], Key extends string = string> {
  /** Stands before the failure's own text, as "저장 실패: " does; a function words the whole. */
  errorText?: string | ((failure: unknown) => string)
  /** The title of the failure's toast. */
  errorTitle?: string
  /** No toast: the view shows `error` itself. */
  inline?: boolean
  /** No toast: this tells of the failure instead. */
  onFailure?(failure: unknown): void
  /**
   * Says what a run does, where its arguments don't: the row of a list, or what the view has chosen. Runs with different keys go
   * side by side, and a success takes back only failures under its own key.
   */
  keyOf?(...args: Args): Key
  /** Every run goes out, also while another is under way. */
  overlapping?: boolean
}

interface Failure {
  /** What was to be done, by which a later run that does the same is known. */
  task: unknown
  notices: number[]
}

/**
 * Something the user sets off that takes a while and can fail. A failure is an error toast unless the options say otherwise; it
 * goes when the same has succeeded after all.
 */
export function useAction<Args extends unknown[], Key extends string = string>(
  work: (...args: Args) => unknown,
  options: ActionOptions<Args, Key> = {},
): Action<Args, Key> {
  const [busy, setBusy] = useState<(Key | undefined)[]>([])
  const [error, setError] = useState<string>()
  // A second press can come before the render that shows the first.
  const running = useRef<(Key | undefined)[]>([])
  const failures = useRef<Failure[]>([])

  async function run(...args: Args): Promise<boolean> {
    const key = options.keyOf?.(...args)
    if (running.current.includes(key) && !options.overlapping) return false
    const isSameUser = sameUserGuard()
    running.current.push(key)
    setBusy([...running.current])
    setError(undefined)

    const [outcome] = await Promise.allSettled([(async () => work(...args))()])
    running.current.splice(running.current.indexOf(key), 1)
    setBusy([...running.current])
    const task = key ?? args.filter((arg) => !isPress(arg))
    if (outcome.status === 'fulfilled') {
      const madeGood = failures.current.filter((failure) => isAlike(failure.task, task))
      failures.current = failures.current.filter((failure) => !madeGood.includes(failure))
      for (const id of madeGood.flatMap(({ notices }) => notices)) takeBackToast(id)
    } else if (isSameUser()) {
      // Whoever has signed in since did not set this off.
      const earlier = getToasts()
      setError(report(outcome.reason, options))
      const shown = getToasts()
      const notices = shown.filter((item) => !earlier.includes(item)).map(({ id }) => id)
      // What the user has closed need not be taken back.
      failures.current = [...failures.current, { task, notices }].filter((failure) => shown.some(({ id }) => failure.notices.includes(id)))
    }
    return outcome.status === 'fulfilled'
  }
  const busyKeys = busy.filter((key) => key !== undefined)
  return { run, isBusy: busy.length > 0, busyKeys, error, clearError: () => setError(undefined) }
}

function report(failure: unknown, { errorText = '', errorTitle, inline, onFailure }: ActionOptions<never>): string {
  const text = typeof errorText === 'string' ? errorText + errorMessage(failure) : errorText(failure)
  if (onFailure) onFailure(failure)
  else if (!inline) toast(text, 'error', { title: errorTitle })
  return text
}

/** `onClick={action.run}` hands over the event, which says nothing about what is done. */
const isPress = (value: unknown) => value instanceof Object && 'nativeEvent' in value

/** Lists and plain records are alike when they hold the same, as is a file chosen again; functions and the like only when they are one. */
function isAlike(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true
  if (one instanceof File && other instanceof File) {
    return one.name === other.name && one.size === other.size && one.lastModified === other.lastModified
  }
  if (!isPlain(one) || !isPlain(other)) return false
  return Object.keys({ ...one, ...other }).every((key) => isAlike(one[key], other[key]))
}

const isPlain = (value: unknown): value is Record<string, unknown> =>
  value instanceof Object && [Object.prototype, Array.prototype].includes(Object.getPrototypeOf(value))
