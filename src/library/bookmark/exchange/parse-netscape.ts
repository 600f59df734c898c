import { splitAtCommas } from '~/foundation/text/comma-list'

export interface ParsedFolder {
  /** The names from the top level down to this folder. */
  path: string[]
  added_at?: number
}

interface ParsedBookmark {
  url: string
  title: string
  description?: string
  favicon_url?: string
  group_id: null
  tags: string[]
  folder_path: string[]
  added_at?: number
}

export interface ParsedBookmarkFile {
  bookmarks: ParsedBookmark[]
  folders: ParsedFolder[]
}

const childNamed = (parent: Element, name: string) => [...parent.children].find((child) => child.localName === name)
const textIn = (element: Element) => element.textContent.trim()

function addedAt(element: Element): number | undefined {
  const seconds = element.getAttribute('add_date') ?? ''
  return /^\d{1,12}$/.test(seconds) ? Number(seconds) * 1000 : undefined
}

/** The first list among the elements that follow, or inside one of them, before the next item. */
function listAfter(start: Element): Element | undefined {
  for (let next = start.nextElementSibling; next && next.localName !== 'dt'; next = next.nextElementSibling) {
    const list = next.localName === 'dl' ? next : next.querySelector('dl')
    if (list) return list
  }
  return undefined
}

function readLink(item: Element, folder_path: string[]): ParsedBookmark | undefined {
  const anchor = childNamed(item, 'a')
  const url = anchor?.getAttribute('href') ?? ''
  if (!anchor || !/^https?:/i.test(url)) return undefined
  const next = item.nextElementSibling
  return {
    url,
    title: textIn(anchor) || url,
    description: (next?.localName === 'dd' && textIn(next)) || undefined,
    favicon_url: anchor.getAttribute('icon') ?? undefined,
    group_id: null,
    tags: splitAtCommas(anchor.getAttribute('tags') ?? ''),
    folder_path,
    added_at: addedAt(anchor),
  }
}

/** Reads the bookmark file of a browser. Its document belongs to no window, so nothing in it runs or loads. */
export function parseNetscapeBookmarks(text: string): ParsedBookmarkFile {
  const file: ParsedBookmarkFile = { bookmarks: [], folders: [] }

  function readFolder(item: Element, heading: Element, parentPath: string[]): void {
    const name = textIn(heading)
    if (!name) return
    const path = [...parentPath, name]
    file.folders.push({ path, added_at: addedAt(heading) })
    // Items are left open, so the list stands inside this one, or inside the description that follows it.
    readList(listAfter(heading) ?? listAfter(item), path)
  }

  function readList(list: Element | null | undefined, path: string[]): void {
    for (const item of [...(list?.children ?? [])].filter(({ localName }) => localName === 'dt')) {
      const heading = childNamed(item, 'h3')
      const link = heading ? undefined : readLink(item, path)
      if (heading) readFolder(item, heading, path)
      if (link) file.bookmarks.push(link)
    }
  }

  const first = new DOMParser().parseFromString(text, 'text/html').querySelector('dl')
  // Safari puts no list around its top folders.
  readList(first?.closest('dt')?.parentElement ?? first, [])
  return file
}
