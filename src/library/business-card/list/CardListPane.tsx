/*
 * Lays out the contact list with its add buttons, a notice, a search field and the cards grouped
 * by company. The cards and the selection come from the caller, and only the search text is state
 * of this pane. On each render the cards are filtered, then grouped, then drawn as rows, and a
 * click on a row goes back to the caller through `onSelect`.
 */
import { Building2, ClipboardPaste, IdCard, ImagePlus, Plus, SearchX, Smartphone, Type } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { GroupedLongList } from '~/foundation/kit/lists/GroupedLongList'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { CardToolbarButton } from '../CardToolbarButton'
import type { BusinessCard } from '../storage/card'
import { CardListItem } from './CardListItem'
import { filterCards, groupByCompany } from './card-list'

/**
 * Handlers without arguments or results, so whoever supplies them must also report their failures.
 * The empty state takes the same set.
 */
export interface WaysToAdd {
  fromText(): void
  fromFiles(): void
  fromClipboard(): void
  fromPhone(): void
}

interface CardGroupsProps {
  cards: BusinessCard[]
  /**
   * Undefined when nothing is selected, and then no row is marked active.
   */
  selectedId: number | undefined
  onSelect(card: BusinessCard): void
}

interface CardListPaneProps extends CardGroupsProps {
  add: WaysToAdd
  /**
   * Stands between the add buttons and the search field, and takes its height from the list.
   */
  notice: ReactNode
}

export function CardListPane({ cards, selectedId, onSelect, add, notice }: CardListPaneProps) {
  // Searching does not touch the selection: a selected card that is filtered out stays selected.
  // The text is lost when the pane is unmounted.
  const [search, setSearch] = useState('')
  const shown = filterCards(cards, search)
  // The heading counts all the cards, not just those found. `min-h-0` lets the list's box shrink
  // below its content, so it takes the height that is left and does not push the pane longer.
  return (
    <>
      <div className="flex h-11 shrink-0 items-center gap-2 pr-3 pl-5">
        <IdCard size={16} className="text-accent" />
        <h2 className="flex-1 font-semibold text-ink">연락처 ({cards.length})</h2>
        <CardToolbarButton look="primary" label="새 연락처 등록 (텍스트 붙여넣기)" icon={<Plus />} onClick={add.fromText} />
      </div>
      <div className="grid shrink-0 auto-cols-fr grid-flow-col gap-0.5 px-3">
        <CardActionButton primary icon={<Type size={12} />} label="텍스트" onClick={add.fromText} />
        <CardActionButton icon={<ImagePlus size={12} />} label="이미지" onClick={add.fromFiles} />
        <CardActionButton icon={<ClipboardPaste size={12} />} label="붙여넣기" onClick={add.fromClipboard} />
        <CardActionButton icon={<Smartphone size={12} />} label="모바일" onClick={add.fromPhone} />
      </div>
      {notice}
      <SearchField className="shrink-0 px-3 py-2" placeholder="이름 / 회사 / 이메일…" value={search} onSearch={setSearch} />
      <div className="min-h-0 flex-1">
        {shown.length > 0 ? <CardGroups cards={shown} selectedId={selectedId} onSelect={onSelect} /> : <NoCards search={search} />}
      </div>
    </>
  )
}

interface CardActionButtonProps {
  icon: ReactNode
  label: string
  primary?: boolean
  onClick(): void
}

/**
 * The trailing `!` in the class names makes them win over the button's own gap and padding, so
 * that four labels fit in one row.
 */
function CardActionButton({ icon, label, primary = false, onClick }: CardActionButtonProps) {
  return (
    <Button size="small" variant={primary ? 'primary' : 'plain'} icon={icon} onClick={onClick} className="gap-1! px-0!">
      {label}
    </Button>
  )
}

function NoCards({ search }: { search: string }) {
  // An empty search filters nothing out, so past this line there are no cards at all.
  if (search) return <EmptyState icon={<SearchX size={20} />} title={`"${search}" 검색 결과 없음`} />
  return <EmptyState icon={<IdCard size={20} />} title="연락처가 없습니다." description="상단 + 버튼으로 등록하세요." />
}

function CardGroups({ cards, selectedId, onSelect }: CardGroupsProps) {
  // The groups are built from the filtered cards, so during a search a header counts only the
  // matches: 2 for a company with 8 cards of which 2 fit. The selection is compared by id because
  // a refresh replaces the card objects.
  return (
    <GroupedLongList
      label="명함 목록"
      groups={groupByCompany(cards)}
      itemsOf={(group) => group.cards}
      header={(group) => (
        <h3 className="flex h-7 items-center gap-1.5 bg-sheet px-5 font-medium text-muted text-small">
          <Building2 size={14} className="shrink-0" />
          <span title={group.company} className="min-w-0 flex-1 truncate">
            {group.company}
          </span>
          {group.cards.length}
        </h3>
      )}
    >
      {(card) => <CardListItem card={card} active={card.id === selectedId} onSelect={onSelect} />}
    </GroupedLongList>
  )
}
