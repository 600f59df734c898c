/*
 * Draws one plugin of the market as a list item and passes clicks back through two callbacks; it
 * keeps no state and calls no host itself. The two versions in the row decide between a check mark
 * and an install button, while the remove button depends on `installed` alone and so can stand
 * beside either.
 */
import { Check, Plug, Trash2 } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { MarketRow } from './market'

interface MarketPluginRowProps {
  row: MarketRow
  /** Something is being done to it. */
  busy: boolean
  /** Installs the latest version. */
  onInstall(): void
  onUninstall(): void
}

export function MarketPluginRow({ row, busy, onInstall, onUninstall }: MarketPluginRowProps) {
  // Compares the versions as text, not by order: 1.0.0 installed against 2.0.0 published gives the
  // update button. A row that is no longer published carries its installed version in both fields,
  // so it shows the check mark.
  const isUpToDate = row.installed && row.installed_version === row.latest_version
  return (
    <li className="flex items-center gap-3 rounded-8 px-2 py-2 hover:bg-sunken">
      <span className="grid size-9 shrink-0 place-items-center rounded-6 bg-indigo-50 text-indigo-600">
        <Plug size={18} />
      </span>
      <div className="min-w-0 flex-1">
        <div className="flex items-center gap-1.5">
          <span className="truncate font-semibold text-ink">{row.display_name}</span>
          <span className="shrink-0 text-muted text-small">{row.latest_version ? `v${row.latest_version}` : '—'}</span>
          {row.owner_kind === 'internal-dept' && <Tag tone="indigo">사내</Tag>}
          {!row.inRegistry && <Tag tone="amber">목록에서 내려감</Tag>}
        </div>
        <div className="truncate text-small text-soft">{row.description || row.plugin_id}</div>
      </div>
      {isUpToDate ? (
        <span className="flex shrink-0 items-center gap-1 font-semibold text-emerald-700 text-small">
          <Check size={14} strokeWidth={2.5} />
          설치됨
        </span>
      ) : (
        <Button size="small" busy={busy} onClick={onInstall}>
          {row.installed ? '업데이트' : '설치'}
        </Button>
      )}
      {row.installed && (
        <IconButton label="제거" aria-label={`${row.display_name} 제거`} size="small" disabled={busy} onClick={onUninstall}>
          <Trash2 />
        </IconButton>
      )}
    </li>
  )
}
