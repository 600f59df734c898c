/*
 * Lets the user choose a channel and tick its members, then starts a group call with them or hands
 * them to onInvite. The chosen slug decides the step: without one the channels are listed, with
 * one its members are loaded and listed. The picks are kept apart from it, so they survive going
 * back and gather over several channels. Both modes share the same content and differ in the frame
 * around it and in what confirm does.
 */
import { ChevronLeft, Phone, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { Loading } from '~/foundation/kit/states/Loading'
import { startGroupCall } from '~/foundation/people/start-call'
import { ownChannels } from '~/foundation/pickers/channel-offer'
import { loadChannels } from '~/foundation/store/load-channels'
import { type CallPicks, type Invitee, searchChannels, searchMembers, toggledPick } from './call-picks'
import { InvitePanel } from './InvitePanel'
import { ChannelList, MemberList } from './PickerLists'

interface CallPickerDialogProps {
  /**
   * Left out of the members on offer, together with excludeTags.
   */
  self_user_tag: string
  onClose(): void
  /** "invite" hands the chosen people to a call that is under way, whose window it fills; "call" starts a new one. */
  mode?: 'call' | 'invite'
  /**
   * Called in "invite" mode only, with the picks in the order they were ticked, just before
   * onClose.
   */
  onInvite?(invitees: Invitee[]): void
  /** Who is not offered besides the user. */
  excludeTags?: readonly string[]
  /** The channel whose members are offered at once. */
  presetChannelSlug?: string
}

/** Asks for a channel, and for any number of its members. */
export function CallPickerDialog(props: CallPickerDialogProps) {
  const { self_user_tag, onClose, mode = 'call', onInvite, excludeTags = [], presetChannelSlug } = props
  // The preset is only the starting value; a later change of the prop does not move the dialog to
  // another channel.
  const [slug, setSlug] = useState(presetChannelSlug)
  const [query, setQuery] = useState('')
  const [picks, setPicks] = useState<CallPicks>(new Map())
  const channels = useLoad('channels', async () => ownChannels(await loadChannels()))
  const members = useLoad(slug, (channel) => api.fetchChannelMembers(channel))
  const call = useAction(
    async () => {
      // Closes only when the start reports success. Otherwise the dialog stays, with the picks as
      // they were.
      if (await startGroupCall({ invitees: [...picks.values()], channel_slug: slug })) onClose()
    },
    { errorText: '통화 창을 열지 못했습니다: ' },
  )

  const isInvitation = mode === 'invite'
  // The slug stands in while the channels are loading, or when the channel is not in the list.
  const channelName = channels.data?.find((channel) => channel.slug === slug)?.name ?? slug
  // Undefined leads back to the channels. The search text is emptied because what was typed to
  // find a channel would go on to filter its members.
  const choose = (channel: string | undefined) => {
    setSlug(channel)
    setQuery('')
  }
  // A call has to wait for its window, so closing is left to the action; an invitation is handed
  // over and closes at once.
  const confirm = () => {
    if (!isInvitation) return void call.run()
    onInvite?.([...picks.values()])
    onClose()
  }

  // Gone while the call is starting, so it cannot be confirmed twice, and on the channel step,
  // even if there are picks. Without it the modal's body is taller, to make up for the missing
  // bar.
  const footer = slug && picks.size > 0 && !call.isBusy && (
    <Button variant="primary" className="flex-1" onClick={confirm}>
      {isInvitation ? '초대' : '통화 시작'} ({picks.size})
    </Button>
  )
  // Loading and failure are taken from the visible step alone, so channels that fail to load do
  // not block the members of a preset channel.
  const shown = slug ? members : channels
  const list =
    shown.error !== undefined ? (
      <LoadFailure load={shown} />
    ) : slug ? (
      <MemberList
        members={searchMembers(members.data ?? [], query, [self_user_tag, ...excludeTags])}
        picks={picks}
        emptyText={isInvitation ? '초대할 다른 멤버가 없습니다' : '통화할 다른 멤버가 없습니다'}
        onToggle={(member) => setPicks(toggledPick(picks, member))}
      />
    ) : (
      <ChannelList channels={searchChannels(channels.data ?? [], query)} onChoose={choose} />
    )
  // The search field is keyed by the slug: each step mounts a new one, which takes the focus
  // again. An invitation has no way back to the channels.
  const content = (
    <>
      <div className="flex shrink-0 items-center gap-1">
        {slug && !isInvitation && (
          <IconButton label="뒤로" onClick={() => choose(undefined)}>
            <ChevronLeft />
          </IconButton>
        )}
        <SearchField
          key={slug}
          autoFocus
          className="flex-1"
          placeholder={slug ? '멤버 검색' : '채널 검색'}
          value={query}
          onSearch={setQuery}
        />
      </div>
      <div className="-mx-2 flex min-h-0 flex-1 flex-col">
        {call.isBusy ? <Loading text="연결 중…" /> : shown.isLoading ? <Loading /> : list}
      </div>
    </>
  )
  if (isInvitation) {
    return (
      <InvitePanel icon={<UserPlus size={18} />} title="통화에 초대" footer={footer} onClose={onClose}>
        {content}
      </InvitePanel>
    )
  }
  return (
    <Modal
      open
      size={380}
      icon={<Phone size={18} />}
      title={slug ? `${channelName} — 멤버 선택` : '새 통화 · 채널 선택'}
      footer={footer}
      onClose={onClose}
      bodyClassName="pb-3!"
    >
      <div className={classes('flex flex-col gap-2', footer ? 'h-96' : 'h-110')}>{content}</div>
    </Modal>
  )
}
