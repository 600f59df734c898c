/*
 * Draws the title bar of a plugin from its manifest, with buttons for the actions the caller
 * passes in. Taking back permissions sits one step deeper, in a menu that opens from the "more"
 * button.
 */
import { Ellipsis, Settings, ShieldOff } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { BetaBadge } from '~/foundation/kit/marks/StageBadges'
import { PageHeader } from '~/foundation/kit/page/PageHeader'
import { Menu } from '~/foundation/kit/popups/Menu'
import type { PluginManifest } from '~/foundation/plugins/manifest'

interface PluginHeaderProps {
  manifest: PluginManifest
  /** Each button appears with its action. */
  onClose?(): void
  /**
   * Left out when the plugin has no settings view, and the gear is then missing.
   */
  onOpenSettings?(): void
  /**
   * Without it the whole "more" button goes, as this is the menu's sole entry.
   */
  onRevokePermissions?(): void
}

/** The bar above a plugin. */
export function PluginHeader({ manifest, onClose, onOpenSettings, onRevokePermissions }: PluginHeaderProps) {
  return (
    <PageHeader
      icon={manifest.icon}
      title={manifest.name}
      badge={manifest.beta && <BetaBadge />}
      description={manifest.description}
      onClose={onClose}
    >
      {onOpenSettings && (
        <IconButton label="설정" onClick={onOpenSettings}>
          <Settings />
        </IconButton>
      )}
      {onRevokePermissions && <MoreMenu onRevokePermissions={onRevokePermissions} />}
    </PageHeader>
  )
}

function MoreMenu({ onRevokePermissions }: { onRevokePermissions(): void }) {
  // Serves as both the open state and the place to attach the menu: null means closed. It takes
  // currentTarget, the button itself, since target could be the icon inside it. A second click
  // sets it back to null.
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
