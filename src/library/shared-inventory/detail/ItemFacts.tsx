/*
 * Lists what is known about an item as rows of label and value. Rows for the file, the shares and
 * the source appear only when the item has them, while owner, age and visibility are always shown.
 */
import { libraryFieldLabels } from '~/foundation/format/library-items'
import { formatTimeAgo } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { LabelValueRow } from '~/foundation/kit/lists/LabelValueRow'
import { useDisplayName } from '~/foundation/people/names'
import { entryOf } from '~/foundation/store/entry-of'
import type { LibraryItem } from '~/platform/bridge/tool-records/library'
import { formatItemSize } from '../labels'

export function ItemFacts({ item }: { item: LibraryItem }) {
  const { file, shares, source } = item
  const owner = useDisplayName(item.owner_user_tag)
  const age = useTimeText(() => formatTimeAgo(item.created_at))
  // An empty type or size is dropped before joining, so that no lone dot remains. Metadata may
  // hold keys without a known label, and those show the key itself. Shares are counted by kind:
  // two channels and three users read "2개 채널 · 3명".
  return (
    <dl>
      <LabelValueRow label="소유자">{owner}</LabelValueRow>
      <LabelValueRow label="등록">{age}</LabelValueRow>
      {file && <LabelValueRow label="크기">{[file.mime, formatItemSize(file.size)].filter(Boolean).join(' · ')}</LabelValueRow>}
      {Object.entries(item.metadata ?? {}).map(([key, value]) => (
        <LabelValueRow key={key} label={entryOf(libraryFieldLabels, key) ?? key}>
          {value}
        </LabelValueRow>
      ))}
      <LabelValueRow label="공개">
        {item.visibility === 'org' ? <span className="font-semibold text-accent-ink">회사 공용</span> : '비공개(나만)'}
      </LabelValueRow>
      {shares.count > 0 && (
        <LabelValueRow label="공유">
          {shares.channels.length}개 채널 · {shares.users.length}명
        </LabelValueRow>
      )}
      {source && <LabelValueRow label="출처">{source.plugin}</LabelValueRow>}
    </dl>
  )
}
