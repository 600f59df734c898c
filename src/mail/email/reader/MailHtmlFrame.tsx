import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { serverBaseUrl } from '~/platform/bridge/host'
import { mailDocument } from '../frame/document'
import type { ImageResolvers } from '../frame/images'
import { type BodyMemory, mountFrame } from '../frame/mount-frame'

export interface MailHtmlFrameProps extends ImageResolvers {
  /** The body as the server has cleaned and marked it; may be empty. */
  html: string
  /** The user allowed pictures from elsewhere. */
  showRemote: boolean
}

/** The body of a mail, isolated from the page and as high as its content. Give it a `key` for each mail. */
export function MailHtmlFrame(props: MailHtmlFrameProps) {
  return <Body key={props.html} {...props} />
}

const serverOrigin = async () => new URL((await api.getSettings()).server_url || serverBaseUrl).origin

/**
 * Where remote pictures may load from. Proxied addresses carry the client token, which a style rule of the mail could
 * spell out to its sender if it might load from anywhere.
 */
function useImageSources(showRemote: boolean, isProxied: boolean): string | null {
  const { data: origin } = useLoad(showRemote && isProxied ? 'server' : null, serverOrigin)
  if (!showRemote) return null
  return isProxied ? (origin ?? null) : 'http: https:'
}

function Body({ html, showRemote, resolveCid, resolveRemoteUrl }: MailHtmlFrameProps) {
  const outer = useRef<HTMLDivElement>(null)
  const middle = useRef<HTMLDivElement>(null)
  const [memory] = useState<BodyMemory>(() => ({ cache: new Map(), zoom: { factor: null } }))
  const imageSources = useImageSources(showRemote, resolveRemoteUrl !== undefined)
  const resolvers = useEffectEvent(() => ({ resolveCid, resolveRemoteUrl }))

  useEffect(() => {
    if (!outer.current || !middle.current) return
    const source = mailDocument(html, imageSources)
    return mountFrame(outer.current, middle.current, { source, showRemote: imageSources !== null, memory, ...resolvers() })
  }, [html, imageSources, memory])

  return (
    <div ref={outer} className="max-w-full touch-pan-x touch-pan-y overflow-x-auto overflow-y-hidden">
      <div ref={middle} className="h-50 overflow-clip" />
    </div>
  )
}
