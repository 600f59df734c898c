/*
 * Lets a form choose one channel from a searchable drop-down, with general channels above those of
 * projects. The typed query narrows the offered channels, and the two groups are joined into one
 * result list that the keyboard moves through. A pick by mouse or by Enter ends in the same
 * function, which reports the slug, resets the typed text and closes the list. The value itself
 * stays with the parent.
 */
import { Hash, Plus } from 'lucide-react'
import { newChannelName, offeredChannels, type PickableChannel } from './channel-offer'
import { DropDown } from './drop-down/DropDown'
import { ChosenDot, DropDownHeading, DropDownNote, DropDownRow } from './drop-down/DropDownRow'
import { useDropDownList, useKeyedRows } from './drop-down/drop-down-list'

export interface ChannelPickerProps {
  /** The slug of the chosen channel; empty for none. */
  value: string
  onChange(slug: string): void
  channels: readonly PickableChannel[]
  disabled?: boolean
  placeholder?: string
  /** Offers an entry for no channel. */
  showClear?: boolean
  clearLabel?: string
  /** Offers to create a channel with the typed name; which one is chosen then is up to the form. */
  onCreateChannel?(name: string): void
  /** Gets what was typed since the last pick: a channel that is left there was not picked. */
  onType?(text: string): void
  className?: string
}

/** The field of a form that chooses one channel. */
export function ChannelPicker({
  value,
  onChange,
  channels,
  disabled,
  placeholder = '채널을 선택하세요',
  showClear = false,
  clearLabel = '(선택 안 함)',
  onCreateChannel,
  onType,
  className,
}: ChannelPickerProps) {
  const dropDown = useDropDownList({
    onType(text) {
      // Searches with the text just typed, as the query of the current render may still be the one
      // before it.
      const found = Object.values(offeredChannels(channels, text)).flat()
      // Who finds only the channel that is chosen already has nothing left to pick.
      onType?.(found.length === 1 && found[0]?.slug === value ? '' : text)
    },
  })
  const { general, project } = offeredChannels(channels, dropDown.query)
  // The order must match the order in which the rows are drawn, because a row's index is its place
  // in this array.
  const results = [...general, ...project]
  const list = useKeyedRows(
    dropDown,
    results.map(({ slug }) => slug),
  )
  // Empty unless the form can create channels and the typed text is fit for a new one.
  const newName = onCreateChannel && newChannelName(channels, list.query)

  // An archived channel is treated like an unknown one: it gets no name here and falls to the line
  // below.
  const selected = channels.find((channel) => channel.slug === value && !channel.archived)
  // Keeps a value visible that the list can't offer, so that opening the picker doesn't seem to
  // lose it. An empty value gives an empty text, and the placeholder shows.
  const foreign = value && !selected ? `#${value} (현재 — 멤버 아님)` : ''

  const choose = (slug: string) => {
    onChange(slug)
    // The pick settles what was typed, so the form no longer sees a channel left unpicked.
    onType?.('')
    list.close()
  }
  // Does not call onChange: the form gets the name and sets the value itself.
  const create = () => {
    if (!newName) return
    onCreateChannel?.(newName)
    onType?.('')
    list.close()
  }
  const onEnter = () => {
    const channel = results[list.highlighted]
    // A found channel goes before a new one. Only when no result is highlighted does Enter create,
    // and without a valid name nothing happens.
    if (channel) choose(channel.slug)
    else create()
  }
  // With 2 general channels the first project row gets index 0 + 2 = 2, its place in results. A
  // wrong firstIndex would highlight one row and pick another.
  const rows = (group: PickableChannel[], firstIndex: number) =>
    group.map(({ slug, name }, index) => (
      <DropDownRow
        key={slug}
        list={list}
        index={firstIndex + index}
        isChosen={slug === value}
        icon={<Hash />}
        endElement={slug === value && <ChosenDot />}
        onChoose={() => choose(slug)}
      >
        <span className="block truncate">
          {name} <span className="font-normal text-muted text-small">({slug})</span>
        </span>
      </DropDownRow>
    ))

  // The entries for no channel, for a foreign one and for a new one have no index, so the arrow
  // keys pass them by. The first two show only while nothing is typed. The two notes exclude each
  // other, as one needs a query and the other its absence.
  return (
    <DropDown
      list={list}
      icon={<Hash />}
      label={selected?.name || foreign || placeholder}
      isEmpty={!value}
      searchPlaceholder="채널 이름 또는 ID 검색..."
      count={results.length}
      onEnter={onEnter}
      disabled={disabled}
      className={className}
    >
      {showClear && !list.query && (
        <DropDownRow list={list} isChosen={!value} onChoose={() => choose('')}>
          {clearLabel}
        </DropDownRow>
      )}
      {foreign && !list.query && (
        <DropDownRow list={list} isChosen icon={<Hash />} onChoose={() => choose(value)}>
          {foreign}
        </DropDownRow>
      )}
      {general.length > 0 && <DropDownHeading>일반 채널 ({general.length})</DropDownHeading>}
      {rows(general, 0)}
      {project.length > 0 && <DropDownHeading>프로젝트 채널 ({project.length})</DropDownHeading>}
      {rows(project, general.length)}
      {newName && (
        <DropDownRow list={list} icon={<Plus />} onChoose={create}>
          "{newName}" 채널 추가/등록하기
        </DropDownRow>
      )}
      {results.length === 0 && list.query && !newName && <DropDownNote>검색 결과 없음</DropDownNote>}
      {results.length === 0 && !list.query && !showClear && !foreign && <DropDownNote>사용 가능한 채널이 없습니다.</DropDownNote>}
    </DropDown>
  )
}
