/*
 * Shows a small coloured mark with a text unless the connection is 'connected': amber with a
 * pulsing dot for 'connecting', rose for the rest. The outer status element stays mounted while
 * empty, because screen readers announce text that enters an existing live region more reliably
 * than a region that arrives together with its text.
 */
import { useT } from '~/foundation/i18n/provider'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { ConnectionState } from '~/platform/bridge/records'

/** Says so while the window has no connection to the server. */
export function ConnectionPill({ connection }: { connection: ConnectionState }) {
  const t = useT()
  const isConnecting = connection === 'connecting'
  // Also worked out while connected, when the disconnected text is chosen but not rendered.
  const text = isConnecting ? t('message.bannerConnecting') : t('message.bannerDisconnected')
  return (
    <span role="status" className="flex min-w-0 shrink">
      {connection !== 'connected' && (
        <span
          {...tooltip(text)}
          className={classes(
            'flex min-w-0 items-center gap-1.5 rounded-full border px-2 py-px text-caption',
            isConnecting ? 'border-amber-200 bg-amber-50 text-amber-700' : 'border-rose-200 bg-rose-50 text-rose-700',
          )}
        >
          <span className={classes('size-1.5 shrink-0 rounded-full', isConnecting ? 'animate-pulse bg-amber-500' : 'bg-rose-500')} />
          <span className="truncate">{text}</span>
        </span>
      )}
    </span>
  )
}
