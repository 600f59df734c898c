import { useRef, useState } from 'react'
import { sameUserGuard } from '~/foundation/store/user-change'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { getToasts, toast } from '~/foundation/toast/toast'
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

/** Thrown for a reason that was to be expected, as an empty field. It is told in its own words and title, not in those of the action's options. */
export class Refusal extends Error {
  override name = 'Refusal'
  readonly title: string | undefined

  constructor(message: string, title?: string) {
    super(message)
    this.title = title
  }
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
  const [failures] = useState(createFailureNotices)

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
    if (outcome.status === 'fulfilled') failures.takeBack(task)
    else if (isSameUser()) {
      // Whoever has signed in since did not set this off.
      const earlier = getToasts()
      setError(report(outcome.reason, options))
      for (const item of getToasts()) if (!earlier.includes(item)) failures.add(task, item.id)
    }
    return outcome.status === 'fulfilled'
  }
  const busyKeys = busy.filter((key) => key !== undefined)
  return { run, isBusy: busy.length > 0, busyKeys, error, clearError: () => setError(undefined) }
}

function report(failure: unknown, options: ActionOptions<never>): string {
  const { errorText = '', errorTitle, inline, onFailure } = options
  const isRefusal = failure instanceof Refusal
  const text = isRefusal ? failure.message : typeof errorText === 'string' ? errorText + errorMessage(failure) : errorText(failure)
  if (onFailure) onFailure(failure)
  else if (!inline) toast(text, 'error', { title: isRefusal ? failure.title : errorTitle })
  return text
}

/** `onClick={action.run}` hands over the event, which says nothing about what is done. */
const isPress = (value: unknown) => value instanceof Object && 'nativeEvent' in value
