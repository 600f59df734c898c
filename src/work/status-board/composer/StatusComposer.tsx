/*
 * Lays out the writing surface for one day's entry: a header row, an optional panel with earlier
 * work, one text field per section and a share button. The entry's texts are not held here: they
 * are read from `composer`, and typing, appending and filling go back through its methods, so a
 * change shows once the composer has taken it. Two conditions gate the controls: `editable` tells
 * whether the day may be written at all, `composer.isLoaded` whether the stored entry is known
 * yet. The choice to show earlier work is this component's own state, mirrored in local storage so
 * that it outlives the drawer.
 */
import { Check, History, Send, Sparkles, Terminal } from 'lucide-react'
import { useEffect, useId, useState } from 'react'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { Button } from '~/foundation/kit/buttons/Button'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { classes } from '~/foundation/kit/classes'
import { GrowingTextArea } from '~/foundation/kit/fields/GrowingTextArea'
import { Tag } from '~/foundation/kit/marks/Tag'
import { useNarrowerThan } from '~/foundation/kit/page/element-width'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { useAppStore } from '~/foundation/store/app-store'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { useIsCoarsePointer } from '~/foundation/window/viewport'
import { type StatusSection, statusComposerSections } from '../sections'
import { formatDayLabelKo } from '../seoul-day'
import { AssistantPairingDialog } from './AssistantPairingDialog'
import { PreviousWorkPanel } from './PreviousWorkPanel'
import { type Composer, handBackPastEntries } from './use-composer'

const showPreviousKey = 'status-board.composer-show-prev'
/**
 * Compared with the width of the element that carries `bodyRef`, not with the window: dragging the
 * drawer narrower can stack the layout even on a wide screen.
 */
const composerSideLayoutMinWidth = 640

interface StatusComposerProps {
  composer: Composer
  date: string
  /** Only today's entry can be written. */
  editable: boolean
}

export function StatusComposer({ composer, date, editable }: StatusComposerProps) {
  // The date is taken as today by `handBackPastEntries`, which treats every draft with an earlier
  // key as left over. That holds only while the day is editable, so looking at a past day must not
  // run it. It runs again if the date changes while this stays mounted.
  useEffect(() => {
    if (editable) handBackPastEntries(date)
  }, [date, editable])
  // Read once, on mount. Only a stored '0' hides the panel, so any other value, or none, shows it.
  const [showsPrevious, setShowsPrevious] = useState(() => readLocal(showPreviousKey) !== '0')
  const [bodyRef, isTight] = useNarrowerThan(composerSideLayoutMinWidth)
  // The panel gets its own column only when it is both wanted and has room. If it is wanted but
  // the body is tight, it still shows, in the same single column as the fields and with the
  // 'stack' layout.
  const isSideBySide = showsPrevious && !isTight
  // On a phone the focus would bring up the keyboard, over half of the drawer.
  const isTouch = useIsCoarsePointer()
  const togglePrevious = () => {
    // `showsPrevious` keeps its old value until the next render, so both lines work from the state
    // before the click: a visible panel is set to false and stored as '0', a hidden one is set to
    // true and stored as '1'.
    setShowsPrevious(!showsPrevious)
    writeLocal(showPreviousKey, showsPrevious ? '0' : '1')
  }

  // The fields are mounted before the entry has arrived, because `autoFocus` takes effect on mount
  // only. Hence they are merely read-only during the load and disabled only on a past day. The
  // previous-work panel can be disabled meanwhile, as it doesn't need the focus.
  return (
    <>
      <div className="flex shrink-0 flex-wrap items-center gap-2 border-line border-b px-4 py-2.5">
        <Author isShared={composer.isShared} />
        {editable && <WritingAids composer={composer} />}
        <ToggleButton
          pressed={showsPrevious}
          {...tooltip(showsPrevious ? '지난 업무 숨기기' : '지난 업무 함께 보기')}
          onClick={togglePrevious}
        >
          <History size={14} />
          지난 업무
        </ToggleButton>
      </div>

      <div ref={bodyRef} className="min-h-0 flex-1 space-y-3 overflow-y-auto p-4">
        {!editable && <NoticeStrip>지난 날짜는 열람만 가능합니다. 오늘 날짜에서 작성하세요.</NoticeStrip>}
        <DraftNotice draft={composer.typed} />
        {composer.hasFailed && <ErrorStrip text="작성한 업무를 불러오지 못했습니다." onRetry={composer.retry} />}
        <div className={classes('grid items-start gap-4', isSideBySide ? 'grid-cols-[300px_minmax(0,1fr)]' : 'grid-cols-1')}>
          {showsPrevious && (
            <PreviousWorkPanel
              date={date}
              editable={editable}
              disabled={!composer.isLoaded}
              layout={isSideBySide ? 'side' : 'stack'}
              onAppend={composer.append}
              onFillEmpty={composer.fillEmpty}
            />
          )}
          <div className="space-y-4">
            {isSideBySide && (
              <h3 className="font-semibold text-ink">
                오늘 작성 <span className="ml-1 font-normal text-muted text-small">{formatDayLabelKo(date)}</span>
              </h3>
            )}
            {statusComposerSections.map((section) => (
              <StatusSectionField
                key={section.key}
                section={section}
                autoFocus={section.key === 'today' && !isTouch}
                value={composer.entry[section.key]}
                disabled={!editable}
                readOnly={!composer.isLoaded}
                onChange={(text) => composer.type(section.key, text)}
              />
            ))}
          </div>
        </div>
      </div>

      {editable && <Footer composer={composer} />}
    </>
  )
}

/**
 * `isShared` speaks of the stored entry, so the note stays while newer changes are still being
 * typed.
 */
function Author({ isShared }: { isShared: boolean }) {
  const tag = useAppStore((state) => state.settings?.user_tag)
  const ownName = useAppStore((state) => state.settings?.display_name)
  // `||` rather than `??`, so that an empty name also falls back to the word for "me", as does a
  // missing one while there are no settings.
  const name = useDisplayName(tag, ownName) || '나'
  return (
    <div className="flex min-w-0 grow items-center gap-2 narrow:basis-full">
      <ProfileAvatar tag={tag} display={name} sizeClass="size-8" clickable={false} showPresence={false} />
      <div className="min-w-0">
        <p className="flex items-center gap-1.5">
          <span className="truncate font-semibold text-ink">{name}</span>
          <Tag tone="indigo">내 현황</Tag>
        </p>
        {isShared && <p className="text-muted text-small">오늘 이미 공유함 · 언제든 수정할 수 있어요</p>}
      </div>
    </div>
  )
}

/**
 * The draft button waits for the load because a draft is laid over the current entry: texts it
 * leaves empty keep what is there, which must be known first. The pairing dialog depends on no
 * entry and can be opened at once.
 */
function WritingAids({ composer: { aiDraft, isLoaded } }: { composer: Composer }) {
  // The dialog is mounted only while this is true, so it keeps no state of its own from one
  // opening to the next.
  const [isPairing, setPairing] = useState(false)
  return (
    <>
      <Button
        variant="plain"
        size="small"
        icon={<Terminal size={14} />}
        {...tooltip('Claude Code 로 이 계정의 오늘의 업무에 자동 등록하도록 연동')}
        onClick={() => setPairing(true)}
      >
        Claude 연동
      </Button>
      <Button size="small" icon={<Sparkles size={14} />} busy={aiDraft.isBusy} disabled={!isLoaded} onClick={() => aiDraft.run()}>
        AI 초안
      </Button>
      <span aria-hidden="true" className="h-4 w-px bg-line-strong" />
      {isPairing && <AssistantPairingDialog onClose={() => setPairing(false)} />}
    </>
  )
}

interface StatusSectionFieldProps {
  section: StatusSection
  autoFocus: boolean
  value: string
  /**
   * Separate from `disabled`, which stands for a day that can't be written at all.
   */
  disabled: boolean
  /** While the entry loads. A field that is disabled then would lose the focus. */
  readOnly: boolean
  /**
   * Gets the whole new text of the field, not the event.
   */
  onChange(text: string): void
}

/**
 * `field` carries `autoFocus`, `value`, `disabled` and `readOnly` straight to the text area, so a
 * prop added to the interface ends up there too unless it is taken out here. `onChange` is taken
 * out because the text area hands over an event.
 */
function StatusSectionField({ section, onChange, ...field }: StatusSectionFieldProps) {
  // Several of these fields are on the page at once, so each needs its own id to tie its label to
  // its text area.
  const id = useId()
  // The minimum height follows the section's `rows`: with 3 rows it is `calc(3lh + 14px)`, so an
  // empty field already has its intended size.
  return (
    <div className="space-y-1.5">
      <label htmlFor={id} className="flex items-center gap-1.5 font-medium text-small text-soft">
        <section.Icon size={14} className={section.iconColor} />
        {section.label}
        {section.isOptional && <Tag>선택</Tag>}
      </label>
      <GrowingTextArea
        {...field}
        id={id}
        placeholder={section.placeholder}
        className="field field-tall max-h-65 read-only:opacity-50 placeholder:text-muted"
        style={{ minHeight: `calc(${section.rows}lh + 14px)` }}
        onChange={(event) => onChange(event.target.value)}
      />
    </div>
  )
}

function Footer({ composer: { share, isLoaded, isShared, isDirty } }: { composer: Composer }) {
  // Never shared: false, and the button offers a first share. Shared and untouched: true, so the
  // saved mark shows and the button is off. Shared and then edited: false again, and the button
  // offers to share the change. An entry without text doesn't disable the button; `share` itself
  // answers that with a warning.
  const isUpToDate = isShared && !isDirty
  return (
    <footer ref={keepClearOfCorner} className="flex min-h-14 shrink-0 items-center justify-end gap-3 border-line border-t px-4">
      {isUpToDate && (
        <span className="flex items-center gap-1 text-emerald-700 text-small">
          <Check size={14} />
          저장됨
        </span>
      )}
      <Button
        variant="primary"
        icon={<Send size={14} />}
        busy={share.isBusy}
        disabled={!isLoaded || isUpToDate}
        onClick={() => share.run()}
      >
        {isShared ? '수정 공유' : '공유하기'}
      </Button>
    </footer>
  )
}
