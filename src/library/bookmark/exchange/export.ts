import { formatHm, toYmd } from '~/foundation/dates/local-days'
import { groupPathNames, groupsById } from '../store/group-paths'
import type { BookmarkGroup, BookmarkRecord } from '../store/records'

const fileHead = [
  '<!DOCTYPE NETSCAPE-Bookmark-file-1>',
  '<!-- This is an automatically generated file.',
  '     It will be read and overwritten.',
  '     DO NOT EDIT! -->',
  '<META HTTP-EQUIV="Content-Type" CONTENT="text/html; charset=UTF-8">',
  '<TITLE>Bookmarks</TITLE>',
  '<H1>Bookmarks</H1>',
]

interface Folder {
  bookmarks: BookmarkRecord[]
  folders: Map<string, Folder>
}

const emptyFolder = (): Folder => ({ bookmarks: [], folders: new Map() })
const indented = (line: string) => `    ${line}`

const escapeBookmarkHtml = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('"', '&quot;').replaceAll("'", '&#39;')

function linkLines({ url, title, description, favicon_url, tags, created_at }: BookmarkRecord): string[] {
  const attributes = Object.entries({
    HREF: url,
    ADD_DATE: `${Math.floor(created_at / 1000)}`,
    ICON_URI: favicon_url,
    TAGS: tags.join(','),
  })
    .map(([name, value]) => (value ? ` ${name}="${escapeBookmarkHtml(value)}"` : ''))
    .join('')
  const link = `<DT><A${attributes}>${escapeBookmarkHtml(title)}</A>`
  return description ? [link, `<DD>${escapeBookmarkHtml(description)}`] : [link]
}

function listLines({ bookmarks, folders }: Folder): string[] {
  const subfolders = [...folders].flatMap(([name, folder]) => [`<DT><H3>${escapeBookmarkHtml(name)}</H3>`, ...listLines(folder)])
  return ['<DL><p>', ...[...bookmarks.flatMap(linkLines), ...subfolders].map(indented), '</DL><p>']
}

/** Groups of one name under one parent share a folder, and those without bookmarks are left out. */
export function writeNetscapeBookmarks(bookmarks: readonly BookmarkRecord[], groups: readonly BookmarkGroup[]): string {
  const byId = groupsById(groups)
  const top = emptyFolder()
  for (const bookmark of bookmarks) {
    let folder = top
    for (const name of groupPathNames(byId.get(bookmark.group_id), byId)) {
      const inner = folder.folders.get(name) ?? emptyFolder()
      folder.folders.set(name, inner)
      folder = inner
    }
    folder.bookmarks.push(bookmark)
  }
  return [...fileHead, ...listLines(top)].join('\n')
}

/** Visits and who shares a bookmark stay on this machine. */
function exportedColumns(bookmark: BookmarkRecord) {
  const { id, url, url_hash, title, description, favicon_url, group_id, tags, pinned, created_at, updated_at, shared } = bookmark
  return { id, url, url_hash, title, description, favicon_url, group_id, tags, pinned, created_at, updated_at, shared }
}

interface BookmarkJsonExport {
  version: 1
  exported_at: string
  groups: readonly BookmarkGroup[]
  bookmarks: ReturnType<typeof exportedColumns>[]
}

export function writeJsonBookmarks(bookmarks: readonly BookmarkRecord[], groups: readonly BookmarkGroup[]): string {
  const file: BookmarkJsonExport = { version: 1, exported_at: new Date().toISOString(), groups, bookmarks: bookmarks.map(exportedColumns) }
  return JSON.stringify(file, null, 2)
}

/** "20260305-0905" */
export function exportFileStamp(): string {
  const now = new Date()
  return `${toYmd(now).replaceAll('-', '')}-${formatHm(now).replace(':', '')}`
}
