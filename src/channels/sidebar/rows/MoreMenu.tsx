import { Ellipsis } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { MenuPanel } from '~/foundation/kit/popups/Menu'

interface MoreMenuProps {
  label: string
  /** Three dots unless given. */
  icon?: ReactNode
  /** What the menu holds while it is open. */
  children(close: () => void): ReactNode
}

/** The button with the menu of a zone or section. It appears while the pointer is over the header around it. */
export function MoreMenu({ label, icon, children }: MoreMenuProps) {
  const [button, setButton] = useState<Element | null>(null)
  const close = () => setButton(null)
  return (
    <>
      <IconButton
        label={label}
        size="small"
        aria-haspopup="menu"
        aria-expanded={button !== null}
        onClick={(event) => {
          event.stopPropagation()
          setButton(button ? null : event.currentTarget)
        }}
        className={classes(button ? 'bg-hover' : 'row-control')}
      >
        {icon ?? <Ellipsis />}
      </IconButton>
      {button && (
        <MenuPanel anchor={button} onClose={close} placement="bottom-end" label={label} className="w-[226px]">
          {children(close)}
        </MenuPanel>
      )}
    </>
  )
}

/** Stands above a group of choices in a menu. */
export const MenuHeading = ({ text }: { text: string }) => <p className="px-2.5 pt-1.5 pb-0.5 text-muted text-small">{text}</p>
