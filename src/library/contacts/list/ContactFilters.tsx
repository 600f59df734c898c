/*
 * Renders the choice of a contact filter in two shapes, a sidebar with tags and a scrolling row of
 * chips. Both are controlled: the filter in force comes in as a prop, and a click hands another
 * one to onFilter. Counts are worked out from the contacts passed in, whichever filter is chosen.
 */
import { Building2, Contact, IdCard, MailPlus, Star, User } from 'lucide-react'
import type { ReactNode } from 'react'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { type ContactFilter, countCollected, countTags, type FixedFilterKind, filterKey } from './filters'

interface FilterChoice {
  filter: ContactFilter
  onFilter(filter: ContactFilter): void
}

type ContactFiltersProps = FilterChoice & { contacts: ContactRecord[] }

interface ContactFilterButtonProps extends FilterChoice {
  /**
   * The filter a click on this button chooses, while `filter` is the one in force.
   */
  sets: ContactFilter
  icon?: ReactNode
  label: string
  count?: number
}

/**
 * A count of 0, which is also the default, reaches the row as false instead of a number, so that
 * no "0" stands beside the label.
 */
function ContactFilterButton({ sets, icon, label, count = 0, filter, onFilter }: ContactFilterButtonProps) {
  // Compares keys, not objects: the sidebar writes its filters as new literals on each render, so
  // a comparison by reference would fail even for the chosen one.
  const isActive = filterKey(sets) === filterKey(filter)
  return (
    <ListRow
      active={isActive}
      aria-current={isActive}
      startElement={icon}
      title={label}
      metaElements={[count > 0 && count]}
      onClick={() => onFilter(sets)}
    />
  )
}

/**
 * `choice` holds filter and onFilter, which go to the buttons unchanged.
 */
export function ContactFilterSidebar({ contacts, ...choice }: ContactFiltersProps) {
  // Already sorted by use, so the buttons below keep this order. With no tags the heading is left
  // out too.
  const tags = countTags(contacts)
  return (
    <nav aria-label="연락처 필터" className="w-44 shrink-0 overflow-y-auto border-line border-r py-2">
      <ContactFilterButton {...choice} sets={{ kind: 'all' }} icon={<Contact size={16} />} label="전체 연락처" />
      <ContactFilterButton {...choice} sets={{ kind: 'favorite' }} icon={<Star size={16} />} label="즐겨찾기" />
      <ContactFilterButton
        {...choice}
        sets={{ kind: 'auto' }}
        icon={<MailPlus size={16} />}
        label="자동 수집됨"
        count={countCollected(contacts)}
      />
      <div className="h-3" />
      <ContactFilterButton {...choice} sets={{ kind: 'personal' }} icon={<User size={16} />} label="개인 주소록" />
      <ContactFilterButton {...choice} sets={{ kind: 'shared' }} icon={<Building2 size={16} />} label="공용 주소록" />
      <ContactFilterButton {...choice} sets={{ kind: 'directory' }} icon={<IdCard size={16} />} label="직원 디렉터리" />
      {tags.length > 0 && <h2 className="px-3.5 pt-4 pb-1 font-semibold text-caption text-muted">태그</h2>}
      {tags.map(([tag, count]) => (
        <ContactFilterButton key={tag} {...choice} sets={{ kind: 'tag', tag }} label={`#${tag}`} count={count} />
      ))}
    </nav>
  )
}

/** Takes the sidebar's place where there is no room for it. */
export function ContactFilterChips({ contacts, filter, onFilter }: ContactFiltersProps) {
  const collected = countCollected(contacts)
  // There is no chip for 'personal' or for a tag. While such a filter is in force, no chip is
  // pressed. Comparing the kind alone is enough here, since the chips hold fixed kinds and these
  // carry no further data.
  const chips: [FixedFilterKind, string][] = [
    ['all', '전체'],
    ['favorite', '즐겨찾기'],
    ['auto', collected > 0 ? `자동 수집됨 ${collected}` : '자동 수집됨'],
    ['shared', '공용'],
    ['directory', '직원'],
  ]
  return (
    <nav aria-label="연락처 필터" className="flex shrink-0 gap-1.5 overflow-x-auto px-4 py-2 [scrollbar-width:none]">
      {chips.map(([kind, label]) => (
        <ToggleButton key={kind} pressed={filter.kind === kind} onClick={() => onFilter({ kind })}>
          {label}
        </ToggleButton>
      ))}
    </nav>
  )
}
