import { Spinner } from '~/foundation/kit/states/Spinner'

/** One line, as high as a field, that says what is being waited for. */
export function BusyNote({ children }: { children: string }) {
  return (
    <p role="status" className="flex min-h-8 items-center gap-2 text-muted text-small">
      <Spinner />
      {children}
    </p>
  )
}
