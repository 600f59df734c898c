/*
 * Picks the player view for one camera from the parameters in the location hash, which are read
 * once when the window mounts. The fit mode is held here and handed down together with its setter,
 * so the views themselves keep no copy of it.
 */
import { useEffect, useState } from 'react'
import type { FitMode } from './player/fit'
import { NativeStreamView } from './player/NativeStreamView'
import { readPlayerParams } from './player/player-params'
import { WebCodecsStreamView } from './player/WebCodecsStreamView'
import { WhepStreamView } from './player/WhepStreamView'

/** A window for one camera, opened by the host with what it needs in the location hash. */
export function CameraPlayerWindow() {
  const [params] = useState(() => readPlayerParams(location.hash))
  const [fit, setFit] = useState<FitMode>('fit')
  const { mode, src, name } = params
  useEffect(() => {
    document.title = name ? `${name} · Parlora` : 'Parlora — Player'
  }, [name])

  if (mode === 'whep') return <WhepStreamView src={src} name={name} fit={fit} onFitChange={setFit} />
  if (mode === 'native') return <NativeStreamView src={src} name={name} fit={fit} onFitChange={setFit} />
  // The fallback for each mode other than whep and native. It takes all parameters, since it needs
  // the socket, codec and session besides the name.
  return <WebCodecsStreamView {...params} fit={fit} onFitChange={setFit} />
}
