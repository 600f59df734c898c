import { ChevronUp } from 'lucide-react'
import { useStoredFlag } from '~/channels/sidebar/preferences/stored-flag'
import { useT } from '~/foundation/i18n/provider'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { onDemand } from '~/foundation/on-demand/on-demand'

const WorldClockWidget = onDemand(async () => (await import('~/calendar/world-clocks/WorldClockWidget')).WorldClockWidget, 'piece')
const OpsStatusIcons = onDemand(async () => (await import('~/org/operations-status/OpsStatusIcons')).OpsStatusIcons, 'piece')

/** Clocks and server status, folded away until wanted. */
export function FooterStrip() {
  const t = useT()
  const [isOpen, setIsOpen] = useStoredFlag('parlora.sidebarFooterOpen')
  return (
    <div className="shrink-0 border-line border-t">
      <button
        type="button"
        aria-expanded={isOpen}
        {...tooltip(t(isOpen ? 'sidebar.footerStatusHide' : 'sidebar.footerStatusShow'))}
        onClick={() => setIsOpen(!isOpen)}
        className="flex h-7.5 w-full items-center justify-between px-4 text-muted text-small transition-colors hover:bg-hover"
      >
        {t('sidebar.footerStatus')}
        <ChevronUp size={14} className={classes('transition-transform', isOpen && 'rotate-180')} />
      </button>
      {isOpen && (
        <div className="space-y-2 px-3 pb-2">
          <WorldClockWidget />
          <OpsStatusIcons />
        </div>
      )}
    </div>
  )
}
