/*
 * Switches between the lobby and the board of a single match, which is held here as state. The
 * lobby hands a match in through `enter`, and the board gives it up through `leave`. Both need the
 * user's tag, so neither appears before it is loaded.
 */
import { ChevronLeft } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Loading } from '~/foundation/kit/states/Loading'
import type { GomokuMatch } from '../records'
import { getMyUserTag } from '../service'
import { GomokuBoard } from './GomokuBoard'
import { GomokuLobby } from './GomokuLobby'

export function GomokuScreen({ onBack }: { onBack(): void }) {
  // A failure is turned into a string, so `undefined` below stands for a request still under way.
  const { data: ownTag } = useLoad('own tag', () => getMyUserTag().catch(() => ''))
  const [match, setMatch] = useState<GomokuMatch>()
  if (ownTag === undefined) return <Loading />
  // A room may be made, entered or cancelled only after the player has gone on to another match, which then stays.
  const leave = () => setMatch((open) => (open === match ? undefined : open))
  // A late answer calls the `enter` of an older render, whose own `match` is out of date; the
  // updater's `open` is the current one.
  const enter = (entered: GomokuMatch) => setMatch((open) => open ?? entered)

  if (match) return <GomokuBoard initialMatch={match} ownTag={ownTag} onBack={leave} />
  return (
    <div className="flex flex-col gap-4">
      <Button variant="plain" icon={<ChevronLeft size={16} />} onClick={onBack} className="-ml-3 self-start">
        아케이드
      </Button>
      <GomokuLobby ownTag={ownTag} onEnter={enter} />
    </div>
  )
}
