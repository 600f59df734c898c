/*
 * Draws the suggestions for the marked word at the caret. All state comes from the parent, and the
 * pointer only reports row indexes back through the two callbacks. Keys are not handled here,
 * because the text field keeps the focus while the popup is open; the selected row is merely
 * painted and scrolled into view.
 */
import { Calendar, Hash, type LucideIcon, User } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { windowSize } from '~/foundation/geometry/measure'
import { classes } from '~/foundation/kit/classes'
import { Overlay } from '~/foundation/kit/layers/Overlay'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { popupPosition, suggestMaxRows, suggestPopupWidth, suggestRowHeight } from './popup-position'
import type { Trigger } from './trigger-token'
import type { AutocompleteState } from './use-composer-autocomplete'

/**
 * Typed as a Record over Trigger, so a new trigger does not compile until it has an icon and a
 * label here.
 */
const kinds: Record<Trigger, { icon: LucideIcon; label: string }> = {
  '@': { icon: User, label: '사용자' },
  '#': { icon: Hash, label: '채널' },
  '^': { icon: Calendar, label: '마감' },
}

interface AutocompletePopupProps {
  state: AutocompleteState
  /** Accessible id of the list; each row's is this and its index. */
  listId: string
  /**
   * Moves the selection without changing the text, as the arrow keys do.
   */
  onSelectIndex(index: number): void
  /**
   * Completes the word with this row, as Enter does.
   */
  onSelect(index: number): void
}

export function AutocompletePopup({ state, listId, onSelectIndex, onSelect }: AutocompletePopupProps) {
  const { active, trigger, query, items, selectedIndex, caretRect, loading } = state
  const list = useRef<HTMLDivElement>(null)
  // The listbox holds nothing but the rows, so a child's index is the item's index. With 'nearest'
  // the list moves only if the row is not fully in view. While the popup is not drawn the ref is
  // null and nothing happens.
  useEffect(() => {
    if (active) list.current?.children[selectedIndex]?.scrollIntoView({ block: 'nearest' })
  }, [active, selectedIndex])
  // The rectangle is null until the field has been measured, so an active state alone is not
  // enough to place the popup. Hooks must stay above this return, since React needs the same ones
  // at every render.
  if (!active || !trigger || !caretRect) return null

  const { icon: Icon, label } = kinds[trigger]
  // The position is reckoned anew from the number of items, so the popup can change sides as
  // answers arrive. Ten items count as six rows: 6 × 36 + 32 = 248 px, which fits above the line
  // only if the caret's top is at 260 px or lower down the window; the other four rows are reached
  // by scrolling. Row ids are the list's id and the index, and the field's aria-activedescendant
  // has to be built the same way.
  return (
    <Overlay>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: pressing it must not take the focus from the field */}
      <div
        onMouseDown={(event) => event.preventDefault()}
        className="fixed z-floating flex flex-col overflow-hidden rounded-8 bg-sheet text-small shadow-2"
        style={{
          ...popupPosition(caretRect, items.length, windowSize()),
          width: suggestPopupWidth,
        }}
      >
        <header className="flex h-7 shrink-0 items-center gap-1.5 px-2.5 text-muted">
          <Icon size={14} />
          <span className="font-semibold">{label}</span>
          {query && <span className="truncate">"{query}"</span>}
          {loading && <Spinner size={12} />}
        </header>
        {loading && items.length === 0 && <p className="px-2.5 pb-2 text-muted">검색 중…</p>}
        <div
          ref={list}
          id={listId}
          role="listbox"
          aria-label={label}
          className="overflow-y-auto"
          style={{ maxHeight: suggestMaxRows * suggestRowHeight }}
        >
          {items.map((item, index) => (
            // biome-ignore lint/a11y/useKeyWithClickEvents lint/a11y/useFocusableInteractive: the keys belong to the field, which keeps the focus
            <div
              key={item.key}
              id={`${listId}${index}`}
              role="option"
              aria-selected={index === selectedIndex}
              onPointerMove={() => index !== selectedIndex && onSelectIndex(index)}
              onClick={() => onSelect(index)}
              className={classes('flex cursor-pointer items-center gap-2 px-2.5', index === selectedIndex && 'bg-accent-tint')}
              style={{ height: suggestRowHeight }}
            >
              <Icon size={16} className="text-faint" />
              <span className="min-w-0 leading-4">
                <span className="block truncate text-base text-ink leading-4">{item.label}</span>
                {item.sublabel && <span className="block truncate text-caption text-muted leading-3.5">{item.sublabel}</span>}
              </span>
            </div>
          ))}
        </div>
        <footer className="border-line border-t px-2.5 py-1 text-caption text-muted">↑↓ 선택 · Enter/Tab 확정 · Esc 닫기</footer>
      </div>
    </Overlay>
  )
}
