import { Ellipsis, Settings, ShieldOff, X } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { BetaBadge } from '~/foundation/kit/marks/StageBadges'
import { Menu } from '~/foundation/kit/popups/Menu'
import type { PluginManifest } from '~/foundation/plugins/manifest'

interface PluginHeaderProps {
  manifest: PluginManifest
  /** Each button appears with its action. */
  onClose?(): void
  onOpenSettings?(): void
  onRevokePermissions?(): void
}

/** The bar above a plugin. Under the desktop host the window is moved by it. */
export function PluginHeader({ manifest, onClose, onOpenSettings, onRevokePermissions }: PluginHeaderProps) {
  return (
    <header className="flex h-11 shrink-0 items-center gap-2 pr-4 pl-5 [-webkit-app-region:drag] narrow:h-12 narrow:pr-2 narrow:pl-4">
      <span className="flex shrink-0 text-accent *:[svg]:size-4.5">{manifest.icon}</span>
      <h1 className="truncate text-ink text-title">{manifest.name}</h1>
      {manifest.beta && <BetaBadge />}
      <p className="min-w-0 flex-1 truncate text-muted narrow:invisible">· {manifest.description}</p>
      <div className="flex shrink-0 items-center gap-0.5 [-webkit-app-region:no-drag]">
        {onOpenSettings && (
          <IconButton label="설정" onClick={onOpenSettings}>
            <Settings />
          </IconButton>
        )}
        {onRevokePermissions && <MoreMenu onRevokePermissions={onRevokePermissions} />}
        {onClose && (
          <IconButton label="닫기" onClick={onClose}>
            <X />
          </IconButton>
        )}
      </div>
    </header>
  )
}

function MoreMenu({ onRevokePermissions }: { onRevokePermissions(): void }) {
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  return (
    <>
      <IconButton
        label="더보기"
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
      >
        <Ellipsis />
      </IconButton>
      {anchor && (
        <Menu
          anchor={anchor}
          placement="bottom-end"
          onClose={() => setAnchor(null)}
          items={[{ label: '권한 회수', icon: <ShieldOff />, danger: true, onSelect: onRevokePermissions }]}
        />
      )}
    </>
  )
}
