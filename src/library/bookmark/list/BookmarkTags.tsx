/*
 * Shows at most the given number of tags, without repeats, which would also clash as React keys.
 */
import { TagIcon } from 'lucide-react'
import { Tag } from '~/foundation/kit/marks/Tag'

export function BookmarkTags({ tags, most }: { tags: readonly string[]; most: number }) {
  return [...new Set(tags)].slice(0, most).map((tag) => (
    <Tag key={tag}>
      <TagIcon size={10} />
      {tag}
    </Tag>
  ))
}
