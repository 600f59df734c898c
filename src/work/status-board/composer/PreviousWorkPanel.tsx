/*
 * Finds the user's latest written entry before a given day and offers its texts for the entry
 * being composed. It changes nothing itself: onAppend hands over the text of one section and
 * onFillEmpty the whole entry, and the caller decides what becomes of them. The history comes
 * through useLoad, and the panel shows its loading, its failure, the absence of an entry or the
 * sections that have text.
 */
import { History } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Loading } from '~/foundation/kit/states/Loading'
import { useAppStore } from '~/foundation/store/app-store'
import { type EntryTexts, type SectionKey, writtenSections } from '../sections'
import { formatDayLabelKo, shiftSeoulDate } from '../seoul-day'
import { fetchHistory } from '../service'
import { previousEntry } from './entry-draft'

interface PreviousWorkPanelProps {
  /**
   * The day being composed; only entries before it count as previous.
   */
  date: string
  /**
   * When false, the buttons are left out altogether, whereas disabled keeps them in view.
   */
  editable: boolean
  /** Its buttons show, but can't be pressed. */
  disabled: boolean
  /**
   * 'side' makes the panel stick to the top and scroll by itself.
   */
  layout: 'stack' | 'side'
  /**
   * Gets the text trimmed, just as the panel displays it.
   */
  onAppend(key: SectionKey, text: string): void
  onFillEmpty(previous: EntryTexts): void
}

/** The user's last entry before the date, to carry on from. */
export function PreviousWorkPanel({ date, editable, disabled, layout, onAppend, onFillEmpty }: PreviousWorkPanelProps) {
  // Undefined until the settings are in the store.
  const me = useAppStore((state) => state.settings?.user_tag)
  // An undefined and an empty tag both become null, so the load has one key for having no user.
  const history = useLoad(me || null, fetchHistory)
  // An entry without text is passed over. For 2026-03-09, with a blank entry on the 8th and a
  // written one on the 6th, the 6th is taken. The empty list stands in until the history is there.
  const previous = previousEntry(history.data ?? [], date)
  // The yesterday tag needs the day directly before: for the 9th that is the 8th, so an entry of
  // the 6th shows its date only. The notice that nothing was written waits for loaded data, so it
  // can't appear beside a failure.
  return (
    <section
      aria-label="지난 업무"
      className={classes('space-y-2 rounded-8 bg-sunken p-3', layout === 'side' && 'sticky top-0 max-h-vh-60 overflow-y-auto')}
    >
      <div className="flex items-center gap-1.5 whitespace-nowrap text-small">
        <History size={14} className="text-faint" />
        <h3 className="font-semibold text-ink">지난 업무</h3>
        {previous?.date === shiftSeoulDate(date, -1) && <Tag>어제</Tag>}
        {previous && <span className="truncate text-muted">{formatDayLabelKo(previous.date)}</span>}
        {previous && editable && (
          <Button
            size="small"
            className="ml-auto"
            disabled={disabled}
            {...tooltip('비어 있는 항목을 지난 업무로 채웁니다')}
            onClick={() => onFillEmpty(previous)}
          >
            불러오기
          </Button>
        )}
      </div>
      {history.isLoading && <Loading />}
      <LoadFailure load={history} />
      {!history.isLoading && history.data && !previous && (
        <p className="py-4 text-center text-muted text-small">
          최근에 작성한 업무가 없어요.
          <br />
          오늘 업무를 남기면 다음에 이어서 볼 수 있어요.
        </p>
      )}
      {previous &&
        writtenSections(previous).map(({ key, shortLabel, Icon, iconColor }) => (
          <div key={key} className="has-row-controls">
            <div className="flex min-h-6.5 items-center gap-1.5 font-medium text-small text-soft">
              <Icon size={14} className={iconColor} />
              {shortLabel}
              {editable && (
                <span className="row-control ml-auto">
                  <Button
                    variant="plain"
                    size="small"
                    disabled={disabled}
                    {...tooltip(`오늘 '${shortLabel}'에 이어 붙입니다`)}
                    onClick={() => onAppend(key, previous[key].trim())}
                  >
                    이어쓰기
                  </Button>
                </span>
              )}
            </div>
            <p className="whitespace-pre-wrap pl-5">{previous[key].trim()}</p>
          </div>
        ))}
    </section>
  )
}
