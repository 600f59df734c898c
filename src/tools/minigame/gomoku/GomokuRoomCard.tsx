/*
 * Shows one open room with its host and a button that depends on who is looking. The host returns
 * to the room already at hand, without a request. Anyone else joins through the server first, and
 * `onEnter` then gets the match from that answer, not the older one from the list.
 */
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Tag } from '~/foundation/kit/marks/Tag'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useDisplayName } from '~/foundation/people/names'
import type { GomokuMatch } from '../records'
import { joinMatch } from '../service'
import { GomokuStone } from './GomokuStone'

interface GomokuRoomCardProps {
  room: GomokuMatch
  ownTag: string
  onEnter(match: GomokuMatch): void
}

export function GomokuRoomCard({ room, ownTag, onEnter }: GomokuRoomCardProps) {
  // The host is looked up by colour, so this relies on the host playing black, as the stone beside
  // the name also shows.
  const host = room.players.find(({ color }) => color === 'black')
  const name = useDisplayName(host?.user_tag, host?.display_name)
  // Somebody else may have been quicker; the next look at the rooms shows it.
  const join = useAction(async () => onEnter(await joinMatch(room.id)), { inline: true })
  // Compared by tag, since two people may have the same display name.
  const isOwn = room.host_tag === ownTag
  return (
    <div className="flex h-12 items-center gap-2 rounded-8 border border-line pr-2 pl-3 narrow:h-14">
      <span className="size-5 shrink-0">
        <GomokuStone value={1} />
      </span>
      <span title={name} className="truncate font-medium text-ink">
        {name}
      </span>
      {isOwn && <Tag tone="indigo">내 방</Tag>}
      {isOwn ? (
        <Button size="small" className="ml-auto" icon={<Spinner />} onClick={() => onEnter(room)}>
          대기 중
        </Button>
      ) : (
        <Button size="small" className="ml-auto" busy={join.isBusy} onClick={() => void join.run()}>
          입장
        </Button>
      )}
    </div>
  )
}
