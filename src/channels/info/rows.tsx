import { ChevronDown } from 'lucide-react'
import { type ComponentProps, type ReactNode, useId } from 'react'
import { classes } from '~/foundation/kit/classes'
import { Tag, type TagTone } from '~/foundation/kit/marks/Tag'
import { SettingsSwitch } from '~/foundation/kit/settings/SettingsSwitch'
import { Spinner } from '~/foundation/kit/states/Spinner'

interface InfoSectionProps {
  title: string
  /** How many there are, beside the title. */
  count?: number
  isLoading?: boolean
  /** At the right end of the title. */
  action?: ReactNode
  children: ReactNode
}

/** A titled block of the panel, below a line. */
export function InfoSection({ title, count, isLoading = false, action, children }: InfoSectionProps) {
  return (
    <section aria-label={title} className="border-line border-t px-4 py-3.5">
      <div className="mb-1.5 flex min-h-6 items-center gap-1.5 text-muted">
        <h3 className="font-semibold text-caption uppercase tracking-[0.06em]">{title}</h3>
        {count !== undefined && <span className="text-small">{count}</span>}
        {isLoading && <Spinner size={12} />}
        {action && <div className="ml-auto">{action}</div>}
      </div>
      {children}
    </section>
  )
}

/** One fact inside a `dl`, its value at the right. */
export function InfoRow({ label, highlighted = false, children }: { label: string; highlighted?: boolean; children: ReactNode }) {
  return (
    <div className="flex items-baseline justify-between gap-4 py-1 narrow:text-[15px]">
      <dt className="text-soft">{label}</dt>
      <dd className={classes('min-w-0 truncate text-right', highlighted ? 'font-semibold text-accent-ink' : 'text-ink')}>{children}</dd>
    </div>
  )
}

interface SettingToggleRowProps {
  icon: ReactNode
  label: string
  hint: string
  value: boolean
  busy: boolean
  onToggle(): void
}

/** A setting that is on or off; a press anywhere on the row changes it. */
export function SettingToggleRow({ icon, label, hint, value, busy, onToggle }: SettingToggleRowProps) {
  const id = useId()
  return (
    <label
      htmlFor={id}
      className="-mx-2 flex cursor-pointer items-center gap-3 rounded-6 px-2 py-1.5 transition-colors hover:bg-hover has-disabled:cursor-not-allowed has-disabled:opacity-50"
    >
      <span className="text-faint">{icon}</span>
      <SettingText label={label} hint={hint} />
      <SettingsSwitch id={id} value={value} disabled={busy} onChange={onToggle} />
    </label>
  )
}

/** What a setting is called and what it does. */
export function SettingText({ label, hint }: { label: string; hint: string }) {
  return (
    <span className="min-w-0 flex-1">
      <span className="block font-medium text-ink narrow:text-[15px]">{label}</span>
      <span className="block text-muted text-small">{hint}</span>
    </span>
  )
}

interface InfoBadgeProps extends ComponentProps<'button'> {
  tone: TagTone
  icon?: ReactNode
}

/** A trait of the channel; with a click handler, a button that changes it. */
export function InfoBadge({ tone, icon, children, ...button }: InfoBadgeProps) {
  return (
    <Tag {...button} tone={tone}>
      {icon}
      {children}
      {button.onClick && <ChevronDown size={10} strokeWidth={2} />}
    </Tag>
  )
}
