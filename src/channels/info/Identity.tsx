/*
 * Shows the head of the channel panel: icon, name, slug, description, badges, creator, archive
 * note and tag editor. It loads no channel data itself but reads the record it is given. `rights`
 * decides whether the name can be changed and whether the tag editor appears, and `actions` is
 * handed on to the name and the badges, where changes start.
 */
import { Archive } from 'lucide-react'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import { useDisplayName } from '~/foundation/people/names'
import type { ChannelRecord } from '~/platform/bridge/records'
import { relativeAuditTime } from '../members/audit-time'
import { ChannelTagEditor } from '../tag-editor/ChannelTagEditor'
import { Badges } from './Badges'
import { ChannelName } from './ChannelName'
import type { ChannelActions } from './channel-actions'
import type { ChannelRights } from './rights'
import { useChannelInfoT } from './texts'

interface IdentityProps {
  channel: ChannelRecord
  rights: ChannelRights
  /**
   * Goes to the name and the badges; the tag editor gets just the slug and the tags.
   */
  actions: ChannelActions
}

/** What the channel is called, what it is for, who can see it and where it belongs. */
export function Identity({ channel, rights, actions }: IdentityProps) {
  const t = useChannelInfoT()
  // The default for `tags` replaces undefined but not null. An empty description is treated like a
  // missing one and shows the placeholder text, and without `created_by` the creator line is left
  // out.
  const { slug, description, visibility, tags = [], archived, created_by } = channel
  return (
    <div className="px-4 pt-3 pb-4">
      <div className="flex gap-2">
        <span className={classes('flex h-8 items-center narrow:h-11', visibility === 'private' ? 'text-amber-600' : 'text-faint')}>
          <ChannelIcon visibility={visibility} size={18} />
        </span>
        <div className="min-w-0 flex-1">
          <ChannelName channel={channel} canRename={rights.rename} actions={actions} />
          <code className="block truncate text-[0.92em] text-muted">{slug}</code>
        </div>
      </div>
      <p className={description ? 'mt-2 text-soft' : 'mt-2 text-muted'}>{description || t('common.empty')}</p>
      <div className="mt-2.5">
        <Badges channel={channel} rights={rights} actions={actions} />
      </div>
      {created_by && (
        <p className="mt-2.5 text-muted text-small">
          {t('channelInfo.creator')} <PersonName tag={created_by} />
        </p>
      )}
      {archived && <ArchivedLine channel={channel} />}
      {rights.editTags && <ChannelTagEditor slug={slug} tags={tags} />}
    </div>
  )
}

/**
 * A component of its own because `useDisplayName` is a hook: the creator and the archiver are
 * shown conditionally, and a hook may not be called inside such a condition. Mounting a component
 * there is allowed.
 */
function PersonName({ tag }: { tag: string }) {
  return <span className="text-soft">{useDisplayName(tag)}</span>
}

/** Since when the channel is closed, and by whom. */
function ArchivedLine({ channel: { archived_at, archived_by } }: { channel: ChannelRecord }) {
  // The parts of the line are independent: without `archived_by` the name and its dot are dropped,
  // and an empty age takes its own dot along. A record with neither still shows the plain archived
  // text.
  const t = useChannelInfoT()
  const age = useTimeText(() => relativeAuditTime(archived_at ?? ''))
  return (
    <p className="mt-1 flex items-center gap-1.5 text-muted text-small">
      <Archive size={14} className="text-faint" />
      <span>
        {t('channelInfo.archivedMeta')}
        {archived_by && (
          <>
            {' · '}
            <PersonName tag={archived_by} />
          </>
        )}
        {age && ` · ${age}`}
      </span>
    </p>
  )
}
