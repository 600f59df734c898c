/*
 * Marks a mail that is gone from the mail server but still held in the archive, with a rose tag
 * whose tooltip says so.
 */
import { Trash2 } from 'lucide-react'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'

/** `inline` sets it within running text. */
export function DeletedOnServerBadge({ inline = false }: { inline?: boolean }) {
  return (
    <Tag
      tone="rose"
      className={inline ? 'mx-0.5 align-middle' : undefined}
      {...tooltip('메일 서버에서는 사라졌지만 보관함에 원본이 남아 있습니다')}
    >
      <Trash2 size={12} />
      삭제됨
    </Tag>
  )
}
