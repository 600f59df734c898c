import type { BookmarkDraft } from '../actions'
import type { BookmarkRecord } from '../store/records'
import { defaultFaviconUrl, identifyPage } from '../store/urls'
import type { BookmarkMetadata } from './metadata'

/** The fields as they are typed. */
export interface BookmarkForm extends Omit<BookmarkDraft, 'url_hash'> {
  description: string
}

export function initialForm(edited: BookmarkRecord | null, defaultGroupId: string | null): BookmarkForm {
  if (!edited)
    return { id: null, url: '', title: '', description: '', favicon_url: null, group_id: defaultGroupId, tags: [], pinned: false }
  const { id, url, title, description, favicon_url, group_id, tags, pinned } = edited
  return { id, url, title, description: description ?? '', favicon_url, group_id, tags, pinned: pinned === 1 }
}

/** Only what is still empty is filled. */
export const withMetadata = (form: BookmarkForm, metadata: BookmarkMetadata): BookmarkForm => ({
  ...form,
  title: form.title || (metadata.title ?? ''),
  description: form.description || (metadata.description ?? ''),
  favicon_url: form.favicon_url || metadata.favicon_url,
})

export async function draftOf(form: BookmarkForm): Promise<BookmarkDraft> {
  const page = await identifyPage(form.url)
  if (!page.url) throw new Error('URL 을 입력하세요')
  return {
    ...form,
    ...page,
    title: form.title.trim() || page.url,
    description: form.description.trim() || null,
    favicon_url: form.favicon_url || defaultFaviconUrl(page.url),
  }
}
