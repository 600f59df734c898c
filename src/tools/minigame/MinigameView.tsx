/*
 * Shows the lobby, Gomoku or a game from the catalogue, depending on one piece of state. The lobby
 * sets the choice, and going back clears it. The sound switch lies above all three and outlives a
 * change of screen, but its value is passed only to the catalogue games.
 */
import { Volume2, VolumeX } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import type { PluginContext } from '~/foundation/plugins/context'
import { booleanOf } from '~/platform/bridge/json-fields'
import type { GameDescriptor } from './catalog'
import { GomokuScreen } from './gomoku/GomokuScreen'
import { ArcadeLobby } from './lobby/ArcadeLobby'
import { GameScreen } from './scores/GameScreen'

/** The arcade: its lobby, or the game that was chosen there. */
export function MinigameView({ ctx }: { ctx: PluginContext }) {
  // Undefined stands for the lobby. Gomoku is a bare string because it has its own screen and no
  // descriptor.
  const [chosen, setChosen] = useState<GameDescriptor | 'gomoku'>()
  const sound = useLoad('sound', async () => booleanOf(await ctx.storage.kv.get('sound')) ?? true)
  const [isSwitchedOn, setIsSwitchedOn] = useState<boolean>()
  // A switch made since the view was mounted wins over the stored value, so a slow load can't undo
  // it. Until either is known, the sound counts as on.
  const isSoundOn = isSwitchedOn ?? sound.data ?? true

  const switchSound = () => {
    // The button changes at once, without waiting for the store. Both lines use the value of the
    // same render, so they agree on what is set. If saving fails, the choice still holds while the
    // view is mounted, and the failure is only logged.
    setIsSwitchedOn(!isSoundOn)
    ctx.storage.kv.set('sound', !isSoundOn).catch((failure) => ctx.log.warn('sound', failure))
  }
  const leave = () => setChosen(undefined)
  return (
    // Another screen begins at its top.
    <div key={typeof chosen === 'object' ? chosen.id : chosen} className="h-full overflow-y-auto">
      <div className="relative mx-auto max-w-180 px-5 pt-3 pb-8 narrow:px-4">
        <div className="absolute top-3 right-5 z-1 narrow:right-3">
          <IconButton label={isSoundOn ? '효과음 끄기' : '효과음 켜기'} onClick={switchSound}>
            {isSoundOn ? <Volume2 /> : <VolumeX />}
          </IconButton>
        </div>
        {chosen === undefined && <ArcadeLobby onPlay={setChosen} onGomoku={() => setChosen('gomoku')} />}
        {chosen === 'gomoku' && <GomokuScreen onBack={leave} />}
        {typeof chosen === 'object' && <GameScreen context={ctx} game={chosen} soundEnabled={isSoundOn} onBack={leave} />}
      </div>
    </div>
  )
}
