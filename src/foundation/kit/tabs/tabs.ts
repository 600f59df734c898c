import type { KeyboardEvent, ReactNode } from 'react'

export interface TabItem<Key extends string = string> {
  key: Key
  label: string
  icon?: ReactNode
  /** Shown when above 0. */
  count?: number
  /** Says more than the label has room for. */
  tooltip?: string
  /** Something waits there: an underlined tab is amber while another one is selected. */
  attention?: boolean
}

export interface TabsProps<Key extends string = string> {
  items: readonly TabItem<Key>[]
  /** Null while none of them is shown, as during a search over all. */
  selected: Key | null
  onSelect(key: NoInfer<Key>): void
  /** What the tabs choose between, for those who don't see them. */
  label?: string
  className?: string
}

/** One tab takes part in Tab: the selected one, else the first. */
export function tabStop(isSelected: boolean, place: number, selected: string | null): 0 | -1 {
  return isSelected || (selected === null && place === 0) ? 0 : -1
}

/** The `ref` of the selected tab: in a row that has no room for all, it stands in sight. */
export function revealTab(tab: HTMLElement | null) {
  const row = tab?.parentElement
  if (!row || row.scrollWidth <= row.clientWidth) return
  row.scrollLeft = tab.offsetLeft - row.offsetLeft - (row.clientWidth - tab.offsetWidth) / 2
}

/** Arrow keys, Home and End move within a row or column of tabs and select. */
export function moveBetweenTabs(event: KeyboardEvent<HTMLElement>) {
  const tabs = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]')]
  const current = tabs.indexOf(event.target as HTMLElement)
  if (current < 0) return
  const last = tabs.length - 1
  const isColumn = event.currentTarget.getAttribute('aria-orientation') === 'vertical'
  const [onward, back] = isColumn ? ['ArrowDown', 'ArrowUp'] : ['ArrowRight', 'ArrowLeft']
  const next = { [onward]: current === last ? 0 : current + 1, [back]: current === 0 ? last : current - 1, Home: 0, End: last }[event.key]
  if (next === undefined) return
  event.preventDefault()
  tabs[next]?.focus()
  tabs[next]?.click()
}
