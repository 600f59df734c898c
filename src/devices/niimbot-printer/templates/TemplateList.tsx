/*
 * Draws the templates in the order given, each as a row with a large button that selects it and
 * small controls to edit, duplicate and delete it. The list decides nothing itself: the selected
 * id comes from the caller, and the callbacks are passed through to the rows. Deleting is the one
 * action that asks for confirmation first.
 */
import { Copy, Pencil, Trash2 } from 'lucide-react'
import { dayMs } from '~/foundation/dates/durations'
import { toYmd } from '~/foundation/dates/local-days'
import { formatRelativeTime } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import type { LabelTemplate } from '../../labels/store/templates'
import { LabelThumbnail } from './LabelThumbnail'

/** "5분 전" within a week, then "2026-03-05". */
const timeAgoOrDate = (ms: number): string => (Date.now() - ms < 7 * dayMs ? formatRelativeTime(ms) : toYmd(new Date(ms)))

/**
 * Selecting and editing need just the id, while duplicating and deleting hand over the whole
 * template as the row has it.
 */
interface TemplateActions {
  onSelect(id: number): void
  onEdit(id: number): void
  onDuplicate(template: LabelTemplate): void
  /**
   * The result is passed on to ConfirmPopover, so a promise returned here reaches it.
   */
  onDelete(template: LabelTemplate): unknown
}

interface TemplateListProps extends TemplateActions {
  templates: LabelTemplate[]
  selectedId: number | undefined
}

export function TemplateList({ templates, selectedId, ...actions }: TemplateListProps) {
  // Without templates the list element is left out too, so that no empty list with a label stands
  // in the page.
  if (templates.length === 0) return null
  return (
    <ul aria-label="라벨" className="min-h-0 flex-1 overflow-y-auto p-1.5">
      {templates.map((template) => (
        <RowBoundary key={template.id} as="li" record={template}>
          <TemplateRow template={template} isSelected={template.id === selectedId} {...actions} />
        </RowBoundary>
      ))}
    </ul>
  )
}

interface TemplateRowProps extends TemplateActions {
  template: LabelTemplate
  isSelected: boolean
}

/**
 * The controls are siblings of the selecting button, not children: HTML allows no button inside a
 * button, and a press on a control does not select the row as well.
 */
function TemplateRow({ template, isSelected, onSelect, onEdit, onDuplicate, onDelete }: TemplateRowProps) {
  // The thumbnail may be missing, in which case LabelThumbnail draws an icon in the same room.
  const { id, name, width_mm, height_mm, updated_at, thumbnail_png } = template
  // Passed as a function because the text depends on the clock. A label changed six days ago shows
  // a relative time, one changed eight days ago its date, and at exactly seven days it is the date
  // already.
  const age = useTimeText(() => timeAgoOrDate(updated_at))
  return (
    <li
      className={classes(
        'has-row-controls relative rounded-6 transition-colors',
        isSelected ? 'bg-accent-tint' : 'hover:bg-hover active:bg-press',
      )}
    >
      <button
        type="button"
        aria-current={isSelected || undefined}
        onClick={() => onSelect(id)}
        className="flex h-14 w-full items-center gap-2.5 rounded-6 px-2 text-left -outline-offset-2"
      >
        <LabelThumbnail picture={thumbnail_png} />
        <span className="min-w-0 flex-1">
          <span className={classes('block truncate', isSelected ? 'font-semibold text-accent-ink' : 'text-body')}>{name}</span>
          <span className="block truncate font-mono text-caption text-muted">
            {width_mm}×{height_mm}mm · {age}
          </span>
        </span>
      </button>
      <RowControls className="absolute right-1.5 bottom-1 rounded-6 bg-sheet shadow-2">
        <IconButton size="small" label="수정 (별도 윈도우)" onClick={() => onEdit(id)}>
          <Pencil />
        </IconButton>
        <IconButton size="small" label="복제" onClick={() => onDuplicate(template)}>
          <Copy />
        </IconButton>
        <ConfirmPopover
          title="라벨 삭제"
          description={`'${name}' 라벨을 삭제합니다. 인쇄 기록은 유지됨.`}
          placement="bottom-start"
          onConfirm={() => onDelete(template)}
        >
          <IconButton size="small" label="삭제">
            <Trash2 />
          </IconButton>
        </ConfirmPopover>
      </RowControls>
    </li>
  )
}
