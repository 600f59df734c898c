import { SearchX, User, Users } from 'lucide-react'
import { useState } from 'react'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { LongList } from '~/foundation/kit/lists/LongList'
import { Toolbar } from '~/foundation/kit/page/Toolbar'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { shortUserTag } from '~/foundation/people/user-tag'
import { FilterChip } from '../hosts/FilterChip'
import type { Devices } from '../session/host-changes'
import { SharedDeviceRow } from './SharedDeviceRow'
import { authorsOf, filterShared, sharedDevicesOf } from './shared-list'

/** More authors than this have no chip. */
const mostChips = 6

interface SharedInventoryListProps {
  devices: Devices
  onOpen(ip: string): void
  onUnshare(ip: string): Promise<void>
}

export function SharedInventoryList({ devices, onOpen, onUnshare }: SharedInventoryListProps) {
  const [search, setSearch] = useState('')
  const [chosenAuthor, setChosenAuthor] = useState<string | null>(null)
  const shared = sharedDevicesOf(devices)
  const authors = authorsOf(shared)
  const author = authors.some(({ tag }) => tag === chosenAuthor) ? chosenAuthor : null
  const shown = filterShared(shared, author, search)
  return (
    <div className="flex h-full min-h-0 flex-col gap-3 pt-4">
      <header className="flex items-baseline gap-2 px-5">
        <h2 className="font-semibold text-ink text-title">조직 공유 장비</h2>
        <p className="text-muted text-small">
          {shared.length}건 · 작성자 {authors.length}명
        </p>
      </header>
      <Toolbar className="px-5">
        <SearchField className="w-64" placeholder="IP / 호스트 / 메모 / 작성자 검색" value={search} onSearch={setSearch} />
        <FilterChip label="전체" count={shared.length} active={author === null} onSelect={() => setChosenAuthor(null)} />
        {authors.slice(0, mostChips).map(({ tag, count }) => (
          <FilterChip
            key={tag}
            icon={<User size={14} />}
            label={shortUserTag(tag)}
            count={count}
            active={author === tag}
            onSelect={() => setChosenAuthor(tag)}
          />
        ))}
      </Toolbar>
      {shared.length === 0 && (
        <EmptyState icon={<Users size={20} />} title="아직 공유된 장비가 없습니다." description="서브넷 스캔 탭에서 호스트를 공유하세요." />
      )}
      {shared.length > 0 && shown.length === 0 && <EmptyState icon={<SearchX size={20} />} title="조건에 맞는 장비가 없습니다." />}
      {shown.length > 0 && (
        <LongList label="조직 공유 장비" items={shown} itemKey={({ ip }) => ip} className="min-h-0 flex-1">
          {(device) => (
            <RowBoundary as="div" record={device}>
              <SharedDeviceRow device={device} onOpen={() => onOpen(device.ip)} onUnshare={() => onUnshare(device.ip)} />
            </RowBoundary>
          )}
        </LongList>
      )}
    </div>
  )
}
