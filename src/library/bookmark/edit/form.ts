import type { BookmarkDraft } from '../actions'
import type { BookmarkRecord } from '../store/records'
import { defaultFaviconUrl, identifyPage } from '../store/urls'
import type { BookmarkMetadata } from './metadata'

/** The fields as they are typed. */
export interface BookmarkForm extends Omit<BookmarkDraft, 'url_hash'> {
  description: string
  /** What the form itself has filled in, and for which address. */
  filled?: BookmarkMetadata
}

type FilledField = 'title' | 'description' | 'favicon_url'

/** Nobody has typed it. */
const isOwnText = ({ filled, ...form }: BookmarkForm, field: FilledField) => !form[field] || form[field] === filled?.[field]

/** Whether the page may describe the bookmark. */
export const isUndescribed = (form: BookmarkForm) => form.id === null && isOwnText(form, 'title') && isOwnText(form, 'description')

export function initialForm(edited: BookmarkRecord | null, defaultGroupId: string | null): BookmarkForm {
  if (!edited)
    return { id: null, url: '', title: '', description: '', favicon_url: null, group_id: defaultGroupId, tags: [], pinned: false }
  const { id, url, title, description, favicon_url, group_id, tags, pinned } = edited
  return { id, url, title, description: description ?? '', favicon_url, group_id, tags, pinned: pinned === 1 }
}

/** Fills what nobody has typed; what was filled in for a half-typed address gives way to that of the whole one. */
export const withMetadata = (form: BookmarkForm, metadata: BookmarkMetadata): BookmarkForm => ({
  ...form,
  title: isOwnText(form, 'title') ? (metadata.title ?? '') : form.title,
  description: isOwnText(form, 'description') ? (metadata.description ?? '') : form.description,
  favicon_url: isOwnText(form, 'favicon_url') ? metadata.favicon_url : form.favicon_url,
  filled: metadata,
})

export async function draftOf({ filled, ...form }: BookmarkForm): Promise<BookmarkDraft> {
  const page = await identifyPage(form.url)
  if (!page.url) throw new Error('URL 을 입력하세요')
  // No field shows the icon, which may be that of an address typed before.
  const icon = filled && filled.url !== page.url ? null : form.favicon_url
  return {
    ...form,
    ...page,
    title: form.title.trim() || page.url,
    description: form.description.trim() || null,
    favicon_url: icon || defaultFaviconUrl(page.url),
  }
}
