/*
 * Lays out the parts that the admin pages share: a titled section, a box for an empty list, and a
 * row that explains an action beside its button. The archive row is the action row with its hint
 * and button filled in, so a caller gives only the label, the state and the handler.
 */
import { Archive } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'

interface SectionProps {
  title: string
  /** Muted, behind the title. */
  hint?: string
  /** Small buttons at the right of the title. */
  actions?: ReactNode
  children: ReactNode
}

export function Section({ title, hint, actions, children }: SectionProps) {
  // The title is also the accessible name of the section, so it should tell sections on one page
  // apart.
  return (
    <section aria-label={title} className="min-w-0 space-y-2">
      <header className="flex min-h-6.5 items-center gap-1">
        <div className="flex min-w-0 flex-1 flex-wrap items-baseline gap-x-2">
          <h3 className="font-semibold text-ink">{title}</h3>
          {hint && <span className="text-muted text-small">{hint}</span>}
        </div>
        {actions}
      </header>
      {children}
    </section>
  )
}

export function EmptyBox({ children }: { children: string }) {
  return <p className="rounded-8 border border-line-strong border-dashed p-3 text-center text-muted text-small">{children}</p>
}

interface ActionRowProps {
  label: string
  hint: string
  /** The button. */
  children: ReactNode
}

export function ActionRow({ label, hint, children }: ActionRowProps) {
  return (
    <div className="flex items-center gap-2">
      <p className="min-w-0 flex-1">
        {label} <span className="text-muted text-small">— {hint}</span>
      </p>
      {children}
    </div>
  )
}

interface ArchiveRowProps {
  label: string
  disabled: boolean
  onArchive(): unknown
}

/**
 * Asks no question of its own: a caller that wants a confirmation puts it into `onArchive`, as the
 * role detail does. The handler gets no click event.
 */
export function ArchiveRow({ label, disabled, onArchive }: ArchiveRowProps) {
  return (
    <ActionRow label={label} hint="목록에서 숨기고 이력은 보존">
      <Button variant="plain-danger" size="small" icon={<Archive size={14} />} disabled={disabled} onClick={() => onArchive()}>
        보관
      </Button>
    </ActionRow>
  )
}
