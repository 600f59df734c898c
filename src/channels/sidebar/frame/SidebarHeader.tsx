import { Info } from 'lucide-react'
import { UserAvatar } from '~/channels/account/UserAvatar'
import { useT } from '~/foundation/i18n/provider'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useAppStore } from '~/foundation/store/app-store'
import { openAbout } from '~/foundation/window/about'

interface SidebarHeaderProps {
  /** On the narrow layout, where the user's picture leads to what the wide one keeps at the foot. */
  onOpenInfo?(): void
}

export function SidebarHeader({ onOpenInfo }: SidebarHeaderProps) {
  const t = useT()
  return (
    <div className="flex h-9 shrink-0 items-center justify-between pr-2.5 pl-4 [-webkit-app-region:drag] narrow:h-13 narrow:pr-4">
      <h1 className="font-semibold text-heading text-ink tracking-[-0.02em] narrow:text-figure">{t('sidebar.title')}</h1>
      {onOpenInfo ? (
        <OwnPicture onClick={onOpenInfo} />
      ) : (
        <IconButton label="앱 정보" onClick={openAbout} className="[-webkit-app-region:no-drag]">
          <Info className="size-4!" />
        </IconButton>
      )}
    </div>
  )
}

function OwnPicture({ onClick }: { onClick(): void }) {
  const settings = useAppStore((state) => state.settings)
  const connection = useAppStore((state) => state.connection)
  return (
    <button
      type="button"
      aria-label="내 정보"
      aria-haspopup="dialog"
      onClick={onClick}
      className="rounded-full [-webkit-app-region:no-drag]"
    >
      <UserAvatar
        name={settings?.display_name}
        src={settings?.avatar_url}
        fallback={settings?.user_tag || '?'}
        size="sm"
        status={connection}
      />
    </button>
  )
}
