import { type MouseEvent, useLayoutEffect, useRef } from 'react'
import { openLink } from '~/foundation/text/links'
import { showStoredHtml } from './stored-html'
import './stored-html.css'

/** Neither a link nor a form may take the page elsewhere, and the mail being written with it. */
function openOutside(event: MouseEvent) {
  event.preventDefault()
  const address = event.target instanceof Element && event.target.closest('a')?.getAttribute('href')
  if (address) openLink(address)
}

/** A header or signature as it will go out. */
export function BlockPreview({ html, label }: { html: string; label: string }) {
  const host = useRef<HTMLElement>(null)
  useLayoutEffect(() => {
    if (host.current) showStoredHtml(host.current, html)
  }, [html])
  return (
    <section
      ref={host}
      aria-label={label}
      onClickCapture={openOutside}
      className="stored-mail-html mb-2 max-h-40 overflow-auto rounded-8 bg-sunken px-3 py-2"
    />
  )
}
