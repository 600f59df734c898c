import { getToasts, takeBackToast } from './toast'

interface Failure {
  /** What was to be done, by which a later try of the same is known. */
  task: unknown
  notice: number
}

/** The notices of what has failed. Each goes when the same has succeeded after all. */
export function createFailureNotices() {
  let failures: Failure[] = []
  return {
    /** Takes what `toast` or a plugin's `notify` has answered. */
    add(task: unknown, notice: number | undefined): void {
      if (notice === undefined) return
      // What the user has closed need not be taken back.
      const shown = new Set(getToasts().map(({ id }) => id))
      failures = [...failures, { task, notice }].filter((failure) => shown.has(failure.notice))
    },
    takeBack(task: unknown): void {
      const madeGood = failures.filter((failure) => isAlike(failure.task, task))
      failures = failures.filter((failure) => !madeGood.includes(failure))
      for (const { notice } of madeGood) takeBackToast(notice)
    },
  }
}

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
