import type { MouseEvent, ReactNode } from 'react'
import { type LinkRule, linkAddress, openLink } from './links'

interface ExternalLinkProps extends LinkRule {
  /** As somebody else wrote it. */
  href: string
  className?: string
  children?: ReactNode
}

/** A link that opens outside this window, or plain text where the address is none that may be opened. */
export function ExternalLink({ href, className = 'break-all text-accent-ink hover:underline', children, ...rule }: ExternalLinkProps) {
  const address = linkAddress(href, rule)
  if (!address) return children ?? href
  const follow = (event: MouseEvent) => {
    event.preventDefault()
    openLink(address, rule)
  }
  return (
    <a href={address} target="_blank" rel="noreferrer" onClick={follow} className={className}>
      {children ?? href}
    </a>
  )
}
