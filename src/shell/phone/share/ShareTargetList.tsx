/*
 * Renders the scrollable list in which the user picks one recipient for shared content. The
 * store's conversations and channels pass through findShareTargets with the search text and come
 * back as two groups, drawn as radio rows under their own headings. The choice itself lives with
 * the caller: a row reports its target through onChoose, and the mark returns through chosen.
 * Direct conversations show even while channels are loading or after they failed to load.
 */
import { Hash } from 'lucide-react'
import type { ReactNode } from 'react'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { shortUserTag } from '~/foundation/people/user-tag'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels, useChannelListState } from '~/foundation/store/load-channels'
import { keyedName } from '~/foundation/text/keyed-name'
import { tellApart } from '~/foundation/text/tell-apart'
import { findShareTargets, keyOfTarget, type ShareTarget } from './share-targets'

interface ShareTargetListProps {
  search: string
  /**
   * Null until something is picked. It may be a target that the present search hides; then no row
   * is marked.
   */
  chosen: ShareTarget | null
  onChoose(target: ShareTarget): void
}

export function ShareTargetList({ search, chosen, onChoose }: ShareTargetListProps) {
  const directConversations = useAppStore((state) => state.directConversations)
  const allChannels = useAppStore((state) => state.channels)
  const listState = useChannelListState()
  const { people, channels } = findShareTargets({ directConversations, channels: allChannels }, search)
  // Namesakes are sought in this second list, which does not depend on the search, so a row keeps
  // the same name while the user types. Searching only the visible rows would drop the
  // distinguishing key as soon as the other namesake is filtered out.
  const everybody = findShareTargets({ directConversations, channels: allChannels }, '')
  const keyOfNamesake = tellApart([...everybody.people, ...everybody.channels], ({ label }) => label, shownKey)
  // Compares by key and not by object, because findShareTargets builds new target objects at each
  // render and chosen may come from an earlier one.
  const row = (target: ShareTarget) => {
    const key = keyOfTarget(target)
    return (
      <ShareTargetRow
        key={key}
        target={target}
        name={keyedName(target.label, keyOfNamesake(target))}
        isChosen={chosen !== null && keyOfTarget(chosen) === key}
        onChoose={onChoose}
      />
    )
  }
  // The notice that there is nobody to send to waits for the state 'read': before that, an empty
  // result may only mean that the channels have not arrived.
  return (
    <div className="max-h-60 overflow-y-auto">
      {people.length > 0 && <Heading text="다이렉트 메시지" />}
      {people.map(row)}
      {channels.length > 0 && <Heading text="채널" />}
      {channels.map(row)}
      {listState === 'loading' && <Loading />}
      {listState === 'failed' && (
        <ErrorStrip text="채널 목록을 불러오지 못했습니다." onRetry={() => void loadChannels().catch(() => undefined)} />
      )}
      {listState === 'read' && !people.length && !channels.length && (
        <p className="py-6 text-center text-muted">보낼 수 있는 대상이 없습니다</p>
      )}
    </div>
  )
}

/** Stands behind a name that another one has, too. */
const shownKey = (target: ShareTarget) => (target.kind === 'dm' ? shortUserTag(target.peer) : target.slug)

const Heading = ({ text }: { text: string }) => <h3 className="py-1.5 font-semibold text-muted text-small">{text}</h3>

interface ShareTargetRowProps {
  target: ShareTarget
  name: ReactNode
  isChosen: boolean
  onChoose(target: ShareTarget): void
}

/**
 * The label encloses the radio button, so a tap anywhere on the row chooses it. For a person the
 * circle shows the first two characters of the trimmed name, so " minji" gives "MI".
 */
function ShareTargetRow({ target, name, isChosen, onChoose }: ShareTargetRowProps) {
  return (
    <label className="flex min-h-11 cursor-pointer items-center gap-3 rounded-6 px-1 py-1 text-[15px] text-body has-checked:text-accent-ink">
      <span aria-hidden="true" className="grid size-7 shrink-0 place-items-center rounded-full bg-avatar text-avatar-ink text-micro">
        {target.kind === 'dm' ? target.label.trim().slice(0, 2).toUpperCase() : <Hash size={14} />}
      </span>
      <span className="min-w-0 flex-1 truncate">{name}</span>
      <input type="radio" name="share-target" checked={isChosen} onChange={() => onChoose(target)} className="radio" />
    </label>
  )
}
