/*
 * Draws the two lists of the picker: channels, of which a click chooses one, and members, who are
 * ticked. Neither list keeps any state. The rows come already filtered, the ticks are read from
 * the picks, and a click is only reported, so the display changes when the parent passes new
 * props.
 */
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { LongList } from '~/foundation/kit/lists/LongList'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import type { ChannelMember } from '~/platform/bridge/core'
import type { ChannelRecord } from '~/platform/bridge/records'
import { LetterAvatar } from '../LetterAvatar'
import type { CallPicks } from './call-picks'

interface ChannelListProps {
  channels: ChannelRecord[]
  /**
   * Gets the slug alone, which is all the parent needs to load the members.
   */
  onChoose(slug: string): void
}

export function ChannelList({ channels, onChoose }: ChannelListProps) {
  if (channels.length === 0) return <Nothing text="구독한 채널이 없습니다" />
  return (
    <LongList label="채널" items={channels} itemKey={({ slug }) => slug} focusable={false}>
      {({ slug, name, visibility }) => (
        <button
          type="button"
          onClick={() => onChoose(slug)}
          className="flex h-9 w-full items-center gap-2.5 rounded-6 px-2 text-left text-soft -outline-offset-2 hover:bg-hover active:bg-press narrow:h-11"
        >
          <ChannelIcon visibility={visibility} size={16} className="text-faint" />
          <span className="min-w-0 truncate">{name}</span>
        </button>
      )}
    </LongList>
  )
}

interface MemberListProps {
  members: ChannelMember[]
  /**
   * Looked up by user_tag, so somebody picked in one channel is also ticked in every other channel
   * they belong to.
   */
  picks: CallPicks
  /**
   * Given by the parent, since an invitation words it differently from a new call.
   */
  emptyText: string
  /**
   * Gets the whole member, because a pick keeps the display name besides the tag.
   */
  onToggle(member: ChannelMember): void
}

export function MemberList({ members, picks, emptyText, onToggle }: MemberListProps) {
  // The user, those excluded and those who do not match the search are already gone, so each of
  // these can leave the list empty.
  if (members.length === 0) return <Nothing text={emptyText} />
  return (
    <LongList label="멤버" items={members} itemKey={({ user_tag }) => user_tag} focusable={false}>
      {(member) => (
        <Checkbox
          checked={picks.has(member.user_tag)}
          onChange={() => onToggle(member)}
          className="h-12 w-full flex-row-reverse rounded-6 px-2 hover:bg-hover narrow:h-14"
          label={<Member member={member} />}
        />
      )}
    </LongList>
  )
}

/**
 * The min-w-0 on the nested flex items lets a long name or tag be cut short instead of widening
 * the row; the online mark does not shrink and stays readable.
 */
function Member({ member: { user_tag, display_name, online } }: { member: ChannelMember }) {
  // An empty name falls back to the tag as well, which then stands on both lines.
  const name = display_name || user_tag
  return (
    <span className="flex min-w-0 flex-1 items-center gap-2.5">
      <LetterAvatar name={name} />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium text-ink">{name}</span>
        <span className="flex items-center gap-1.5 text-muted text-small leading-4">
          <span className="truncate">{user_tag}</span>
          {online && (
            <span className="flex shrink-0 items-center gap-1">
              <StatusDot tone="emerald" /> 온라인
            </span>
          )}
        </span>
      </span>
    </span>
  )
}

/**
 * The automatic margins centre the text in the flex column that the dialog puts around the list.
 */
const Nothing = ({ text }: { text: string }) => <p className="m-auto text-muted">{text}</p>
