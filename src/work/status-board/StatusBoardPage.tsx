/*
 * Holds what the user has chosen on the board (day, filters, open card, overlay) and passes it
 * down, while useBoard delivers the day's data and says which screen fits: work, rest or
 * rest-work. The choice of day drives everything: it decides what is loaded, whether editing is
 * offered and which rest-day choice applies. Drawers and dialogs report back through callbacks,
 * and saving in them reloads the board silently.
 */
import { useDeferredValue, useState } from 'react'
import { seoulToday } from '~/foundation/dates/seoul-today'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Page } from '~/foundation/kit/page/Page'
import { DrawerFrame } from '~/foundation/kit/panels/DrawerFrame'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { useDisplayName } from '~/foundation/people/names'
import { useAppStore } from '~/foundation/store/app-store'
import type { StatusBoardEntry } from '~/platform/bridge/tool-records/status-board'
import { HallOfFamePanel } from './aces/HallOfFamePanel'
import { useHallPlacement } from './aces/placement'
import { StatusComposerDrawer } from './composer/StatusComposerDrawer'
import { MemberDetailDrawer } from './members/MemberDetailDrawer'
import { noFilters } from './members/member-list'
import { TargetMembersDialog } from './members/TargetMembersDialog'
import { BoardActions, BoardFilterFields, BoardHeader } from './page/BoardHeader'
import { StatusBoardSkeleton } from './page/StatusBoardSkeleton'
import { RestDayWorkLog, WorkingDay } from './page/WorkingDay'
import { RestDayScreen } from './rest-day/RestDayScreen'
import { RestDayWorkNotice } from './rest-day/RestDayWorkNotice'
import { useBoard } from './use-board'

/** What everybody did on one day, plans, and is blocked by; on a day off, the rest-day screen. */
export function StatusBoardPage() {
  const me = useAppStore((state) => state.settings?.user_tag ?? '')
  const myName = useDisplayName(me)
  const today = useTimeText(seoulToday)
  // Set from the Seoul date once, when the page mounts. It does not follow today, so a page left
  // open past midnight stays on its day, and isToday turns false when today moves on.
  const [date, setDate] = useState(seoulToday)
  const [filters, setFilters] = useState(noFilters)
  // The days off for which the user asked to see the work log. Kept by date, so that going to
  // another day and back keeps the choice; it is gone once the page unmounts.
  const [restDatesShowingWork, setRestDatesShowingWork] = useState<string[]>([])
  // The entry as it was when its card was clicked. A refresh of the board does not replace it,
  // though the ace handed to the drawer comes from the current board.
  const [openEntry, setOpenEntry] = useState<StatusBoardEntry>()
  // One state for both, so the composer and the members dialog can't be open together.
  const [overlay, setOverlay] = useState<'composer' | 'target-members'>()
  const hall = useHallPlacement()
  const { board, screen, isRefreshing, error, loadBoard } = useBoard(me, date, restDatesShowingWork.includes(date))
  // Typing does not wait for hundreds of cards.
  const appliedFilters = useDeferredValue(filters)

  const isToday = date === today
  // Null also while no board is loaded. Its decided_at serves as the reload key of the hall of
  // fame, so a newly decided ace changes the key.
  const ace = board?.worker_of_day ?? null
  const refresh = () => loadBoard({ silent: true })
  const compose = () => setOverlay('composer')
  const closeOverlay = () => setOverlay(undefined)
  // Shared by the working day and the rest-day log. Without onEdit, on days other than today, the
  // cards get no way to open the composer.
  const cards = { me, onOpen: setOpenEntry, onEdit: isToday ? compose : undefined }

  // The middle column is keyed by date, so another day mounts it anew and drops the state inside.
  // The error shows only while there is no board: if a reload fails with one still held, the board
  // stays in view.
  return (
    <Page>
      <BoardHeader
        date={date}
        isToday={isToday}
        onDate={setDate}
        actions={
          <BoardActions
            isRefreshing={isRefreshing}
            onRefresh={refresh}
            hall={hall}
            onManage={board?.can_manage ? () => setOverlay('target-members') : undefined}
          />
        }
      >
        {screen === 'work' && <BoardFilterFields filters={filters} departments={board?.departments} onChange={setFilters} />}
      </BoardHeader>

      <div className="flex min-h-0 flex-1">
        <div key={date} className="min-w-0 flex-1">
          {!board && (error ? <ErrorState title={error} onRetry={() => loadBoard()} /> : <StatusBoardSkeleton rest={screen === 'rest'} />)}
          {board && screen === 'work' && <WorkingDay board={board} date={date} filters={appliedFilters} {...cards} />}
          {board && screen === 'rest' && (
            <RestDayScreen
              date={date}
              myName={myName || null}
              rest={board.rest_day ?? null}
              onShowWork={() => setRestDatesShowingWork([...restDatesShowingWork, date])}
            />
          )}
          {board && screen === 'rest-work' && (
            <RestDayWorkLog board={board} {...cards}>
              <RestDayWorkNotice
                date={date}
                canLog={isToday}
                onLog={compose}
                onCollapse={() => setRestDatesShowingWork(restDatesShowingWork.filter((other) => other !== date))}
              />
            </RestDayWorkLog>
          )}
        </div>
        {board && screen === 'work' && hall.shownAs === 'rail' && (
          <aside aria-label="에이스 명예의 전당" className="flex w-80 shrink-0 flex-col border-line border-l">
            <HallOfFamePanel reloadKey={ace?.decided_at ?? null} />
          </aside>
        )}
      </div>

      {hall.shownAs === 'drawer' && (
        <DrawerFrame label="에이스 명예의 전당" width={340} onClose={hall.toggle}>
          <HallOfFamePanel reloadKey={ace?.decided_at ?? null} onClose={hall.toggle} />
        </DrawerFrame>
      )}
      {openEntry && (
        <MemberDetailDrawer
          entry={openEntry}
          ace={ace?.user_tag === openEntry.user_tag ? ace : null}
          onClose={() => setOpenEntry(undefined)}
        />
      )}
      {overlay === 'composer' && (
        <StatusComposerDrawer date={date} editable={isToday} reloadKey={board} onClose={closeOverlay} onSaved={refresh} />
      )}
      {overlay === 'target-members' && <TargetMembersDialog onClose={closeOverlay} onSaved={refresh} />}
    </Page>
  )
}
