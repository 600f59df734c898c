/*
 * Holds the one current image request, set by a window event and cleared by closing or logging
 * out, and renders the viewer while there is one.
 */
import { useEffect, useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { ImageWindowRequest } from '~/platform/bridge/core'

/**
 * The viewer's module is imported separately, so the page can start without it.
 */
const WebImageViewer = onDemand(async () => (await import('./WebImageViewer')).WebImageViewer, 'dialog')

/** Shows pictures over the page where no host opens a window for them. */
export function WebImageViewerHost() {
  const [request, setRequest] = useState<ImageWindowRequest | null>(null)
  useEffect(() => {
    const open = (event: Event) => {
      // A newer request replaces the open one without closing the viewer, which then starts again
      // at that request's first picture.
      if (event instanceof CustomEvent) setRequest(event.detail)
    }
    window.addEventListener('parlora:web-image-viewer', open)
    return () => window.removeEventListener('parlora:web-image-viewer', open)
  }, [])
  useSubscription(api.onLoggedOut, () => setRequest(null))
  return request && <WebImageViewer request={request} onClose={() => setRequest(null)} />
}
