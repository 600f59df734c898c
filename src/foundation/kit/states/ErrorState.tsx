import { CloudOff, RotateCw } from 'lucide-react'
import type { ReactNode } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { bringIntoView } from '~/foundation/scrolling/bring-into-view'
import { Button } from '../buttons/Button'
import { NoticeStrip } from './NoticeStrip'

interface ErrorStateProps {
  title: string
  description?: ReactNode
  onRetry?(): void
  retryLabel?: string
  /** Further help below the button. */
  children?: ReactNode
}

/** Stands in place of a page that could not be loaded. */
export function ErrorState({ title, description, onRetry, retryLabel, children }: ErrorStateProps) {
  const texts = useKitTexts()
  return (
    <div role="alert" className="flex h-full flex-col items-center justify-center gap-3 p-6 text-center">
      <div className="grid size-11 place-items-center rounded-full bg-rose-50 text-rose-600">
        <CloudOff size={20} />
      </div>
      <div className="max-w-full">
        <h3 className="font-semibold text-ink text-reading">{title}</h3>
        {description && <p className="mx-auto mt-1 max-w-70 text-balance text-muted">{description}</p>}
      </div>
      {onRetry && (
        <Button variant="primary" onClick={onRetry}>
          <RotateCw size={14} />
          {retryLabel ?? texts.retry}
        </Button>
      )}
      {children}
    </div>
  )
}

/** Stands above a list or form whose content is still good. */
export function ErrorStrip({ text, onRetry }: { text: string; onRetry?(): void }) {
  const texts = useKitTexts()
  return (
    <NoticeStrip
      level="error"
      action={
        onRetry && (
          <Button variant="plain-danger" size="small" onClick={onRetry}>
            {texts.retry}
          </Button>
        )
      }
    >
      {text}
    </NoticeStrip>
  )
}

/** Stands at the end of a form that can be longer than the window, where it would go unseen. */
export function FormErrorStrip({ text }: { text: string }) {
  return (
    <div key={text} ref={bringIntoView} className="scroll-mb-5">
      <ErrorStrip text={text} />
    </div>
  )
}
