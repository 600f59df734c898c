import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { IconButton } from '../buttons/IconButton'
import { classes } from '../classes'

interface PageHeaderProps {
  icon?: ReactNode
  title: string
  /** Where there is no room for it, the title is left to those who don't see the page. */
  hidesTitle?: boolean
  /** A `BetaBadge`, `Tag` or count behind the title. */
  badge?: ReactNode
  /** One muted line behind the title; the narrow layout has no room for it. */
  description?: string
  /** A line below, for a page without `PageTabs`. */
  divided?: boolean
  /** Adds the close button at the right end. */
  onClose?(): void
  /** The page's `IconButton`s. */
  children?: ReactNode
}

/** The bar of a built-in page, or of a plugin with `customHeader`. Under the desktop host the window is moved by it. */
export function PageHeader({ icon, title, hidesTitle, badge, description, divided = false, onClose, children }: PageHeaderProps) {
  const texts = useKitTexts()
  return (
    <header
      className={classes(
        'flex h-11 shrink-0 items-center gap-2 pr-2.5 pl-5 [-webkit-app-region:drag] narrow:h-12 narrow:pr-2 narrow:pl-4',
        divided && 'border-line border-b',
      )}
    >
      {icon && <span className="flex shrink-0 text-accent *:[svg]:size-4.5">{icon}</span>}
      <h1 className={hidesTitle ? 'sr-only' : 'truncate text-ink text-title'}>{title}</h1>
      {badge}
      {description && <p className="min-w-0 flex-1 truncate text-muted narrow:invisible">· {description}</p>}
      <div className="ml-auto flex shrink-0 items-center gap-0.5 [-webkit-app-region:no-drag]">
        {children}
        {onClose && (
          <IconButton label={texts.close} onClick={onClose}>
            <X />
          </IconButton>
        )}
      </div>
    </header>
  )
}
