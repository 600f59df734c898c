/*
 * Edits the items of one section as a list of rows, with a button or placeholder to add the first.
 * The items belong to the parent: adding, updating and removing each build a new array and send it
 * whole through onChange with the section's key. The rows are keyed by item id, so a text box
 * keeps its focus and caret while others come and go.
 */
import { CircleCheck, StickyNote, Target, TriangleAlert } from 'lucide-react'
import { useRef } from 'react'
import { flushSync } from 'react-dom'
import { Button } from '~/foundation/kit/buttons/Button'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { isFilled, newReportItemId, type WeeklyReportItem } from '../model/report'
import { type SectionKey, weeklySections } from '../model/sections'
import { ReportItemRow } from './ReportItemRow'

/**
 * Looked up by section key, so a new section needs an entry here too.
 */
const weeklySectionStyles = {
  done: { Icon: CircleCheck, accent: 'text-emerald-600' },
  plans: { Icon: Target, accent: 'text-accent' },
  issues: { Icon: TriangleAlert, accent: 'text-amber-600' },
  notes: { Icon: StickyNote, accent: 'text-indigo-500' },
}

interface ReportSectionEditorProps {
  sectionKey: SectionKey
  items: WeeklyReportItem[]
  /** One function for all sections, so that a key renders only its own. */
  onChange(sectionKey: SectionKey, items: WeeklyReportItem[]): void
}

export function ReportSectionEditor({ sectionKey, items, onChange }: ReportSectionEditorProps) {
  const { label, placeholder, hint } = weeklySections[sectionKey]
  const { Icon, accent } = weeklySectionStyles[sectionKey]
  // Gives addRow a place to search from, so that it finds a row of this section and not of
  // another.
  const section = useRef<HTMLElement>(null)

  // The new row goes to the end, also when Enter is pressed in a row further up. The header button
  // and the placeholder of an empty section use it as well.
  const addRow = () => {
    // At once: the next key belongs in the new row, and a phone opens its keyboard only within the tap.
    flushSync(() => onChange(sectionKey, [...items, { id: newReportItemId(), text: '', source: 'manual' }]))
    // Finds the new row only because the render above has already happened. With an ordinary,
    // later update this would focus the former last row, or nothing in an empty section. It
    // therefore also depends on onChange updating the state synchronously.
    section.current?.querySelector<HTMLElement>('li:last-child textarea')?.focus()
  }

  return (
    <section ref={section} aria-label={label} className="pb-2">
      <header className="flex items-center gap-2 border-line border-b pb-1">
        <Icon size={16} className={accent} />
        <h3 {...tooltip(hint)} className="font-semibold text-ink">
          {label}
        </h3>
        <span className="text-muted text-small">{items.filter(isFilled).length}</span>
        <Button variant="plain" size="small" className="ml-auto" onClick={addRow}>
          + 항목
        </Button>
      </header>
      {items.length === 0 ? (
        <button
          type="button"
          onClick={addRow}
          className="mt-1 w-full rounded-6 py-1.5 pl-7 text-left text-muted text-reading hover:bg-hover narrow:py-2.5"
        >
          {placeholder}
        </button>
      ) : (
        <ul className="mt-1">
          {items.map((item, place) => (
            <ReportItemRow
              key={item.id}
              item={item}
              label={`${label} ${place + 1}`}
              placeholder={placeholder}
              isLast={place === items.length - 1}
              showsStatus={sectionKey === 'plans'}
              onUpdate={(change) =>
                onChange(
                  sectionKey,
                  items.map((other) => (other.id === item.id ? { ...other, ...change } : other)),
                )
              }
              onRemove={() =>
                onChange(
                  sectionKey,
                  items.filter((other) => other.id !== item.id),
                )
              }
              onEnter={addRow}
            />
          ))}
        </ul>
      )}
    </section>
  )
}
