/*
 * Answers with the title, description and icon address of a page, read from the fixed set in pages
 * instead of the network. An unknown address throws, while a detail that the page lacks becomes
 * null.
 */
import { type DefaultTreeAdapterTypes, parse } from 'parse5'
import type { Service } from '../../process/desktop'
import { pages } from './pages'

type Element = DefaultTreeAdapterTypes.Element

/**
 * Lists each element before its descendants, in document order, so the first match is the first in
 * the page.
 */
function elementsIn(parent: DefaultTreeAdapterTypes.ParentNode): Element[] {
  return parent.childNodes.flatMap((child) => ('tagName' in child ? [child, ...elementsIn(child)] : []))
}

const attribute = (element: Element | undefined, name: string) => element?.attrs.find((given) => given.name === name)?.value

export const service = (): Service => ({
  'fetch-metadata'({ url }: { url: string }) {
    const page = pages.get(url)
    if (page === undefined) throw new Error(`페이지를 불러올 수 없습니다: ${url}`)
    const elements = elementsIn(parse(page))
    const named = (name: string) => elements.filter(({ tagName }) => tagName === name)
    const title = named('title')[0]?.childNodes[0]
    const description = named('meta').find((meta) => attribute(meta, 'name') === 'description')
    // The value of rel is a list of words, so "shortcut icon" counts too.
    const iconLink = named('link').find((link) => attribute(link, 'rel')?.split(' ').includes('icon'))
    const icon = attribute(iconLink, 'href')
    return {
      title: title && 'value' in title ? title.value.trim() : null,
      description: attribute(description, 'content') ?? null,
      favicon_url: icon ? new URL(icon, url).href : null,
    }
  },
})
