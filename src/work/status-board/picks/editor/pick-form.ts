/*
 * Turns a pick into the editor's fields and the fields back into the body to save, and decides
 * which files may be the photo. The fields hold empty strings where the pick has null, and the
 * body turns a blank link or a missing photo into null again.
 */
import { splitAtCommas } from '~/foundation/text/comma-list'
import type { AttachmentRecord } from '~/platform/bridge/records'
import type { RestPick, RestPickBody, RestPickCategory } from '~/platform/bridge/tool-records/rest-picks'

const mostTags = 8
const largestPhotoBytes = 15 * 1024 * 1024

export type PickPhotoFile = Pick<AttachmentRecord, 'url' | 'thumbUrl' | 'blurDataUri'>

/** A pick as it stands in the editor's fields. */
interface PickForm {
  category: RestPickCategory
  title: string
  area: string
  description: string
  link: string
  tags: string
  photo: PickPhotoFile | null
}

export function formOf(pick: RestPick | null): PickForm {
  if (!pick) return { category: 'food', title: '', area: '', description: '', link: '', tags: '', photo: null }
  const { category, title, area, description, link, tags, image_url, image_thumb_url, image_blur } = pick
  // `image_url` alone decides whether there is a photo; a thumbnail without it is ignored.
  const photo = image_url ? { url: image_url, thumbUrl: image_thumb_url ?? undefined, blurDataUri: image_blur ?? undefined } : null
  return { category, title, area, description, link: link ?? '', tags: tags.join(', '), photo }
}

/**
 * For `#a, b,, #` the tags are `a` and `b`: one leading # is cut from each, and what is then empty
 * falls out. Empty ones go before the cut to eight, so they use up no place.
 */
export function bodyOf({ category, title, area, description, link, tags, photo }: PickForm): RestPickBody {
  return {
    category,
    title: title.trim(),
    area: area.trim(),
    description: description.trim(),
    link: link.trim() || null,
    image_url: photo?.url ?? null,
    image_thumb_url: photo?.thumbUrl ?? null,
    image_blur: photo?.blurDataUri ?? null,
    tags: splitAtCommas(tags)
      .map((tag) => tag.replace(/^#/, ''))
      .filter(Boolean)
      .slice(0, mostTags),
  }
}

export const isImageType = (mime: string): boolean => mime.startsWith('image/')

/** Why the file can't be the photo, if it can't. */
export function photoRefusal({ type, size }: Pick<File, 'type' | 'size'>): string | undefined {
  // The type is asked first, so a PDF that is also too large is refused for its type.
  if (!isImageType(type)) return '이미지 파일만 첨부할 수 있어요.'
  return size > largestPhotoBytes ? '사진이 너무 커요 (최대 15MB).' : undefined
}
