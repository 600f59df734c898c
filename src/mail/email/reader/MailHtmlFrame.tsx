import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { mailDocument } from '../frame/document'
import type { ImageResolvers } from '../frame/images'
import { createBodyMemory, mountFrame } from '../frame/mount-frame'

interface MailHtmlFrameProps extends ImageResolvers {
  /** The body as the server has cleaned and marked it; may be empty. */
  html: string
  /** The user allowed pictures from elsewhere. */
  showRemote: boolean
}

/** The body of a mail, isolated from the page and as high as its content. Give it a `key` for each mail. */
export function MailHtmlFrame(props: MailHtmlFrameProps) {
  return <Body key={props.html} {...props} />
}

/** Where pictures may come from. What came through our proxy is handed in as a blob, so the frame itself reaches no server. */
function imageSourcesFor(showRemote: boolean, isProxied: boolean): string {
  if (!showRemote) return 'data:'
  return isProxied ? 'data: blob:' : 'data: http: https:'
}

function Body({ html, showRemote, resolveCid, resolveRemoteUrl }: MailHtmlFrameProps) {
  const outer = useRef<HTMLDivElement>(null)
  const middle = useRef<HTMLDivElement>(null)
  const [memory] = useState(createBodyMemory)
  const imageSources = imageSourcesFor(showRemote, resolveRemoteUrl !== undefined)
  const resolvers = useEffectEvent(() => ({ resolveCid, resolveRemoteUrl }))

  useEffect(() => {
    if (!outer.current || !middle.current) return
    const source = mailDocument(html, imageSources)
    return mountFrame(outer.current, middle.current, { source, showRemote, memory, ...resolvers() })
  }, [html, showRemote, imageSources, memory])
  useEffect(() => memory.forget, [memory])

  return (
    <div ref={outer} className="max-w-full touch-pan-x touch-pan-y overflow-x-auto overflow-y-hidden">
      <div ref={middle} className="h-50 overflow-clip" />
    </div>
  )
}
