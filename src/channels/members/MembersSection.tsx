/*
 * Puts together the member list of a channel, the search for adding people and the log of changes.
 * `useMembers` holds the list and makes the changes; the search gets its `add`, the rows its
 * `remove`, and both share one busy tag. `actions` is handed to that hook for errors and for
 * noting changes, and its `changeCount` goes on to the log.
 */
import { UserPlus, X } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { useAppStore } from '~/foundation/store/app-store'
import type { ChannelRecord } from '~/platform/bridge/records'
import type { ChannelActions } from '../info/channel-actions'
import type { ChannelRights } from '../info/rights'
import { InfoSection } from '../info/rows'
import { useChannelInfoT } from '../info/texts'
import { ChannelMemberRow } from './ChannelMemberRow'
import { MemberAudit } from './MemberAudit'
import { MemberSearch } from './MemberSearch'
import { useMembers } from './use-members'

interface MembersSectionProps {
  channel: ChannelRecord
  rights: ChannelRights
  actions: ChannelActions
}

/** Who is in the channel, and what was changed about that. */
export function MembersSection({ channel, rights, actions }: MembersSectionProps) {
  const t = useChannelInfoT()
  const me = useAppStore((state) => state.settings?.user_tag)
  // The tag marks a row here or a person in the search, whichever matches. As the search disables
  // all its rows for any busy tag, nobody can be picked there while a removal is under way.
  const { members, isLoading, busyTag, add, remove } = useMembers(channel.slug, actions)
  // Only the wish to add. The search is drawn only if the right is there too, so losing the right
  // hides it even while this is still true.
  const [isAdding, setAdding] = useState(false)
  // Used for the tag in the row and for `canRemove`: even with the right to remove, neither the
  // creator nor the user's own row gets the button.
  const isCreator = (tag: string) => tag === channel.created_by
  // Until the first load `members` is undefined, which is not the same as empty: no count and no
  // "empty" text are shown, and the search excludes only the user.
  return (
    <InfoSection
      title={t('channelInfo.sectionMembers')}
      count={members?.length}
      isLoading={isLoading}
      action={
        rights.addMembers && (
          <Button variant="plain" size="small" className="-mr-2.5" aria-expanded={isAdding} onClick={() => setAdding(!isAdding)}>
            {isAdding ? <X size={14} /> : <UserPlus size={14} />}
            {t('channelInfo.memberAdd')}
          </Button>
        )
      }
    >
      {isAdding && rights.addMembers && (
        <MemberSearch
          isExcluded={(tag) => tag === me || members?.some((member) => member.user_tag === tag) === true}
          busyTag={busyTag}
          onPick={add}
        />
      )}
      {members?.length === 0 && <p className="py-1 text-muted">{t('channelInfo.membersEmpty')}</p>}
      <ul>
        {members?.map((member) => (
          <ChannelMemberRow
            key={member.user_tag}
            member={member}
            isSelf={member.user_tag === me}
            isCreator={isCreator(member.user_tag)}
            canRemove={rights.removeMembers && member.user_tag !== me && !isCreator(member.user_tag)}
            busy={member.user_tag === busyTag}
            onRemove={remove}
          />
        ))}
      </ul>
      <MemberAudit slug={channel.slug} changeCount={actions.changeCount} />
    </InfoSection>
  )
}
