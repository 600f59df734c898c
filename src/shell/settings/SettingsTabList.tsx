/*
 * Renders the tabs of the settings and reports which one is chosen; the selection itself belongs
 * to the caller. One table gives the keys, labels and icons, and the markup is the same for both
 * layouts, with the `narrow:` classes turning the column into a row. On the narrow layout an
 * effect also keeps the selected tab in view.
 */
import { Bell, Info, type LucideIcon, Route, Rss, SlidersHorizontal, User, WandSparkles, Webhook } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { classes } from '~/foundation/kit/classes'
import { moveBetweenTabs, tabStop } from '~/foundation/kit/tabs/tabs'
import { useIsNarrow } from '~/foundation/window/viewport'

/**
 * A new tab needs its entry in `settingsTabs` and its case in `SettingsTabPage` as well; the
 * compiler does not notice when the entry is missing from the table.
 */
export type SettingsTab = 'account' | 'notifications' | 'general' | 'webhooks' | 'feeds' | 'routing' | 'skills' | 'about'

/**
 * The order here is the order on screen.
 */
const settingsTabs: readonly { key: SettingsTab; label: string; Icon: LucideIcon }[] = [
  { key: 'account', label: '계정', Icon: User },
  { key: 'notifications', label: '알림', Icon: Bell },
  { key: 'general', label: '일반', Icon: SlidersHorizontal },
  { key: 'webhooks', label: '연동 (Webhooks)', Icon: Webhook },
  { key: 'feeds', label: '채널 피드 연동', Icon: Rss },
  { key: 'routing', label: '부서 라우팅', Icon: Route },
  { key: 'skills', label: '스킬', Icon: WandSparkles },
  { key: 'about', label: '정보', Icon: Info },
]

interface SettingsTabListProps {
  selected: SettingsTab
  onSelect(tab: SettingsTab): void
}

/** A column at the left; a row to scroll sideways on the narrow layout. */
export function SettingsTabList({ selected, onSelect }: SettingsTabListProps) {
  const isNarrow = useIsNarrow()
  const list = useRef<HTMLDivElement>(null)
  // Runs after the render, when the buttons exist, and again when the selection or the layout
  // changes. Without it, a tab at the far end of the row could be selected and still be out of
  // sight.
  useEffect(() => {
    // "nearest" avoids vertical scrolling while the row is in view, and "center" leaves the
    // neighbours on both sides visible where there is room. The key goes into the selector
    // unescaped, so keys must stay plain words.
    if (isNarrow) list.current?.querySelector(`[data-tab="${selected}"]`)?.scrollIntoView({ block: 'nearest', inline: 'center' })
  }, [isNarrow, selected])
  // The announced orientation comes from `isNarrow` and the visible one from the `narrow:`
  // classes, so both have to change at the same width.
  return (
    <div
      ref={list}
      role="tablist"
      aria-label="설정"
      aria-orientation={isNarrow ? 'horizontal' : 'vertical'}
      onKeyDown={moveBetweenTabs}
      className="scrollbar-none flex w-42.5 shrink-0 flex-col gap-0.5 overflow-auto border-line border-r bg-sunken p-2 narrow:w-full narrow:flex-row narrow:border-r-0 narrow:border-b"
    >
      {settingsTabs.map(({ key, label, Icon }, place) => {
        const isSelected = key === selected
        // `data-tab` is what the effect above searches for and must stay equal to the key.
        return (
          <button
            key={key}
            type="button"
            role="tab"
            data-tab={key}
            aria-selected={isSelected}
            tabIndex={tabStop(isSelected, place, selected)}
            onClick={() => onSelect(key)}
            className={classes(
              'flex h-8 shrink-0 items-center gap-2.5 whitespace-nowrap rounded-6 px-2.5 text-left transition-colors narrow:h-10',
              isSelected ? 'bg-accent-tint font-semibold text-accent-ink' : 'text-soft hover:bg-hover active:bg-press',
            )}
          >
            <Icon size={16} />
            {label}
          </button>
        )
      })}
    </div>
  )
}
