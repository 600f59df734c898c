/*
 * Draws one member of a channel: avatar with presence dot, name with tags, a second line, and a
 * remove button behind a confirmation. The row decides nothing about membership. Its parent works
 * out `isSelf`, `isCreator`, `canRemove` and `busy`, and a confirmed removal goes back through
 * `onRemove` with the member's tag.
 */
import { BellOff, UserMinus } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { usePresence } from '~/foundation/people/presence'
import type { ChannelMember } from '~/platform/bridge/core'
import { useChannelInfoT } from '../info/texts'

interface ChannelMemberRowProps {
  member: ChannelMember
  isSelf: boolean
  isCreator: boolean
  /**
   * False leaves the button out altogether, whereas `busy` keeps it, disabled and with a spinner.
   */
  canRemove: boolean
  /** Is being added or removed. */
  busy: boolean
  onRemove(tag: string): Promise<unknown>
}

export function ChannelMemberRow({ member, isSelf, isCreator, canRemove, busy, onRemove }: ChannelMemberRowProps) {
  const t = useChannelInfoT()
  // An empty `email` falls back to the tag in the second line: tag "ara" with platform "web" and
  // no mail reads "ara · web". The badge for external members is left out on the user's own row.
  const { user_tag, email, platform, user_kind, muted } = member
  // The same name is used in the row and in the question before removal, so both speak of the same
  // person.
  const name = useDisplayName(user_tag, member.display_name)
  return (
    <li className="has-row-controls flex items-center gap-2.5 py-1.5">
      <span className="relative flex shrink-0">
        <ProfileAvatar tag={user_tag} display={member.display_name} sizeClass="size-7" textClass="text-micro" showPresence={false} />
        <PresenceDot tag={user_tag} />
      </span>
      <div className="min-w-0 flex-1">
        <div className="flex items-center gap-1.5">
          <span className="truncate font-medium text-ink narrow:text-[15px]">{name}</span>
          {isSelf && <Tag>{t('channelInfo.self')}</Tag>}
          {isCreator && <Tag tone="indigo">{t('channelInfo.creator')}</Tag>}
          {user_kind === 'external' && !isSelf && <Tag tone="amber">{t('channelInfo.externalMemberBadge')}</Tag>}
          {muted && (
            <span role="img" aria-label={t('channelInfo.muted')} {...tooltip(t('channelInfo.muted'))} className="text-faint">
              <BellOff size={12} />
            </span>
          )}
        </div>
        <p className="truncate text-muted text-small">
          {email || user_tag}
          {platform && ` · ${platform}`}
        </p>
      </div>
      {canRemove && (
        <ConfirmPopover
          title={t('channelInfo.memberRemoveTitle', { name })}
          description={t('channelInfo.memberRemoveDesc')}
          confirmLabel={t('channelInfo.memberRemove')}
          cancelLabel={t('common.cancel')}
          onConfirm={() => onRemove(user_tag)}
        >
          <IconButton label={t('channelInfo.memberRemove')} size="small" disabled={busy} className={classes(!busy && 'row-control')}>
            {busy ? <Spinner size={16} /> : <UserMinus />}
          </IconButton>
        </ConfirmPopover>
      )}
    </li>
  )
}

/**
 * Drawn by the row itself, which is why the avatar beside it is told not to show presence.
 */
function PresenceDot({ tag }: { tag: string }) {
  // A person whose presence is not known counts as offline; there is no third state.
  const isOnline = usePresence(tag)?.online === true
  // Serves as tooltip and as accessible name, so the state is not told by colour alone.
  const label = isOnline ? '접속 중' : '오프라인'
  return (
    <span
      role="img"
      aria-label={label}
      {...tooltip(label)}
      className={classes('absolute -right-px -bottom-px size-2 rounded-full ring-2 ring-sheet', isOnline ? 'bg-emerald-500' : 'bg-faint')}
    />
  )
}
