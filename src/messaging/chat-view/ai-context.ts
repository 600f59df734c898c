import { useEffect } from 'react'
import { setAiContext } from '~/foundation/assistant/context'

/**
 * Tells the assistant of the channel on screen, in whichever view it stands, and again whenever the user comes back to this
 * window. It can't read direct conversations, which have no slug: of them it must not go on about the channel before.
 */
export function useAiContext(slug: string | null, name: string): void {
  useEffect(() => {
    const tell = () => void setAiContext(slug === null ? null : { kind: 'channel', channel: { slug, name } })
    tell()
    window.addEventListener('focus', tell)
    return () => window.removeEventListener('focus', tell)
  }, [slug, name])
}
