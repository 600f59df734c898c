import { Spinner } from '~/foundation/kit/states/Spinner'

/** Lies over a list that stays usable while it loads again. */
export function LoadingLine() {
  return (
    <p
      role="status"
      className="late pointer-events-none absolute top-2 left-1/2 z-10 flex -translate-x-1/2 items-center gap-2 rounded-full bg-sheet px-3 py-1 text-muted text-small shadow-2"
    >
      <Spinner />
      불러오는 중…
    </p>
  )
}
