import { type RefObject, useEffect } from 'react'
import { watchResize } from '~/foundation/window/watch-resize'
import type { CanvasEngine } from './canvas-engine'

/** Starts the game in the size of its field, and follows that. */
export function runInField(engine: CanvasEngine, field: HTMLElement): () => void {
  const fit = () => engine.resize(field.clientWidth, field.clientHeight)
  fit()
  engine.start()
  const stopWatching = watchResize(field, fit)
  return () => {
    stopWatching()
    engine.stop()
  }
}

/** The game rests while it is not active or nobody can see it. */
export function useRest(engine: RefObject<CanvasEngine | null>, active: boolean): void {
  useEffect(() => {
    const follow = () => {
      if (active && !document.hidden) engine.current?.resume()
      else engine.current?.pause()
    }
    follow()
    document.addEventListener('visibilitychange', follow)
    return () => document.removeEventListener('visibilitychange', follow)
  }, [engine, active])
}
