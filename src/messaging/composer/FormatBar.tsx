/*
 * Offers formatting by mouse or touch for the field whose ref it is given. It keeps no state and
 * never sees the text: each button hands the text area itself to the editing helpers. The markers
 * come from the table in field-keys, so they are defined in one place.
 */
import { Bold, Code, Italic, Link, Strikethrough } from 'lucide-react'
import type { ReactNode, RefObject } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { insertLink, wrapSelection } from './field-editing'
import { formatMarkers } from './field-keys'

/** Buttons that put markdown around what is selected in the field. */
export function FormatBar({ field }: { field: RefObject<HTMLTextAreaElement | null> }) {
  // Takes the marker now and returns the click handler. The ref is read inside that handler, at
  // the click, because it may still be null while rendering; in that case the click does nothing.
  const wrapIn = (marker: string) => () => {
    if (field.current) wrapSelection(field.current, marker)
  }
  return (
    <div role="toolbar" aria-label="서식" className="flex items-center gap-0.5 border-line border-b px-1.5 py-1">
      <FormatBarButton icon={<Bold />} title="굵게 (⌘B)" onClick={wrapIn(formatMarkers.bold)} />
      <FormatBarButton icon={<Italic />} title="기울임 (⌘I)" onClick={wrapIn(formatMarkers.italic)} />
      <FormatBarButton icon={<Strikethrough />} title="취소선 (⌘⇧X)" onClick={wrapIn(formatMarkers.strike)} />
      <span className="mx-1 h-4 w-px bg-line" />
      <FormatBarButton icon={<Code />} title="인라인 코드 (⌘E)" onClick={wrapIn(formatMarkers.code)} />
      <FormatBarButton icon={<Link />} title="링크" onClick={() => field.current && insertLink(field.current)} />
    </div>
  )
}

function FormatBarButton({ icon, title, onClick }: { icon: ReactNode; title: string; onClick(): void }) {
  return (
    <IconButton label={title} size="small" className="size-7" onClick={onClick}>
      {icon}
    </IconButton>
  )
}
