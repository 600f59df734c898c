import { type MouseEvent, memo } from 'react'
import { channelMarks } from '~/channels/sidebar/sections/drag-marks'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { pointOf } from '~/foundation/geometry/measure'
import { classes } from '~/foundation/kit/classes'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import type { ChannelRecord } from '~/platform/bridge/records'
import { SidebarRow } from './SidebarRow'
import './channel-sign.css'

export type OpenChannelMenu = (slug: string, point: { x: number; y: number }) => void

/** Only what the row shows, in plain values: most new channel lists then change no row. */
export interface SortableChannelRowProps {
  slug: string
  name: string
  visibility: ChannelRecord['visibility']
  muted: boolean
  unread: number
  mentions: number
  total: number
  active: boolean
  /** On a right click. */
  onOpenMenu: OpenChannelMenu
  isDraggable?: boolean
}

/** It would come back there with the next frame, and the field's edge would flash meanwhile. */
function keepFocusInMessageField(event: MouseEvent): void {
  if (document.activeElement instanceof HTMLTextAreaElement) event.preventDefault()
}

/** By hand, since counts come with a new channel list: each ran through all rows of a long list, and now only through those it changes. */
export const SortableChannelRow = memo(function SortableChannelRow({
  slug,
  name,
  visibility,
  onOpenMenu,
  isDraggable = false,
  ...row
}: SortableChannelRowProps) {
  return (
    <SidebarRow
      {...row}
      // Only the open channel's takes the accent's colour.
      icon={
        row.active ? (
          <ChannelIcon visibility={visibility} />
        ) : (
          <span className={classes('channel-sign', visibility === 'private' && 'channel-sign-private')} />
        )
      }
      label={name}
      unreadAsDot
      dragHandle={isDraggable ? channelMarks(slug) : undefined}
      onMouseDown={keepFocusInMessageField}
      onClick={() => openConversation(slug)}
      onContextMenu={(event) => {
        event.preventDefault()
        onOpenMenu(slug, pointOf(event))
      }}
    />
  )
})
