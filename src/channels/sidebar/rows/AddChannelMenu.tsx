import { CirclePlus, Compass, Plus } from 'lucide-react'
import { useState } from 'react'
import { useT } from '~/foundation/i18n/provider'
import { classes } from '~/foundation/kit/classes'
import { Menu } from '~/foundation/kit/popups/Menu'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { shortcutLook } from './ShortcutIcon'

interface AddChannelMenuProps {
  onBrowse(): void
  onCreate(): void
}

export function AddChannelMenu({ onBrowse, onCreate }: AddChannelMenuProps) {
  const t = useT()
  const [button, setButton] = useState<Element | null>(null)
  const label = t('sidebar.addChannel')
  return (
    <>
      <button
        type="button"
        aria-label={label}
        aria-haspopup="menu"
        aria-expanded={button !== null}
        {...tooltip(label)}
        data-scenario-target="channel-add"
        onClick={(event) => setButton(button ? null : event.currentTarget)}
        className={classes(shortcutLook, 'text-soft hover:bg-hover hover:text-ink active:bg-press')}
      >
        <Plus />
      </button>
      {button && (
        <Menu
          anchor={button}
          onClose={() => setButton(null)}
          placement="bottom-end"
          label={label}
          items={[
            { label: t('sidebar.menuBrowse'), icon: <Compass />, onSelect: onBrowse },
            { label: t('sidebar.menuCreate'), icon: <CirclePlus />, onSelect: onCreate },
          ]}
        />
      )}
    </>
  )
}
