import { Tag } from '~/foundation/kit/marks/Tag'

/** Says who holds a file's edit lock, if anybody does. */
export function EditingTag({ editor }: { editor: { name: string } | null | undefined }) {
  return editor ? <Tag tone="amber">{editor.name} 편집 중</Tag> : null
}
