/*
 * Fills a window with a warning, a title and a text from the caller, and a button that closes the
 * window. The alert role lets screen readers announce it without focus.
 */
import { TriangleAlert } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'

/** Says why a window has nothing to show. */
export function WindowErrorCard({ title, text }: { title: string; text: string }) {
  return (
    <div role="alert" className="flex h-full flex-col items-center justify-center gap-3 bg-frame p-6 text-center">
      <div className="grid size-11 place-items-center rounded-full bg-amber-50 text-amber-600">
        <TriangleAlert size={20} />
      </div>
      <div>
        <h1 className="text-ink text-title">{title}</h1>
        <p className="mt-1 max-w-80 text-muted">{text}</p>
      </div>
      <Button variant="primary" onClick={() => window.close()}>
        창 닫기
      </Button>
    </div>
  )
}
