import { Plus, Trash2 } from 'lucide-react'
import { Loaded } from '~/foundation/async/Loaded'
import type { Load } from '~/foundation/async/use-load'
import { toYmd } from '~/foundation/dates/local-days'
import { formatTimeHHmm, nearDayName } from '~/foundation/format/time'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { ScanSelection } from '../session/scanner-session'
import type { ScanRecord } from '../store/records'

/** "오늘", "어제" or "2026-03-12" */
const scanDayLabel = (time: number) => nearDayName(new Date(time), Date.now()) ?? toYmd(new Date(time))

function groupByDay(scans: ScanRecord[]): { day: string; scans: ScanRecord[] }[] {
  const days: { day: string; scans: ScanRecord[] }[] = []
  for (const scan of scans) {
    const day = scanDayLabel(scan.started_at)
    const latest = days.at(-1)
    if (latest?.day === day) latest.scans.push(scan)
    else days.push({ day, scans: [scan] })
  }
  return days
}

interface ScanHistorySidebarProps {
  load: Load<unknown>
  scans: ScanRecord[]
  selection: ScanSelection
  isScanning: boolean
  onSelect(selection: ScanSelection): void
  onDelete(id: number): Promise<void>
}

export function ScanHistorySidebar({ load, scans, selection, isScanning, onSelect, onDelete }: ScanHistorySidebarProps) {
  return (
    <aside aria-label="스캔 기록" className="flex w-45 shrink-0 flex-col border-line border-r">
      <header className="flex h-10 shrink-0 items-center justify-between border-line border-b pr-2 pl-4">
        <h2 className="font-semibold text-ink text-reading">스캔 기록</h2>
        <IconButton size="small" label="새 스캔" onClick={() => onSelect('new')}>
          <Plus />
        </IconButton>
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto pb-3">
        {isScanning && (
          <p role="status" className="flex items-center gap-2 px-4 py-1 text-muted text-small">
            <Spinner />
            스캔 진행 중…
          </p>
        )}
        <Loaded load={load}>
          {() =>
            scans.length === 0 ? (
              <p className="px-4 py-2 text-muted text-small">
                스캔 기록이 없습니다.
                <br />
                상단 [새 스캔 시작] 으로 첫 스캔을 진행하세요.
              </p>
            ) : (
              groupByDay(scans).map(({ day, scans: scansOfDay }) => (
                <section key={day} aria-label={day}>
                  <h3 className="px-4 pt-2 pb-1 font-medium text-muted text-small">{day}</h3>
                  <ul>
                    {scansOfDay.map((scan) => (
                      <ScanEntry
                        key={scan.id}
                        scan={scan}
                        isSelected={scan.id === selection}
                        onSelect={() => onSelect(scan.id)}
                        onDelete={() => onDelete(scan.id)}
                      />
                    ))}
                  </ul>
                </section>
              ))
            )
          }
        </Loaded>
      </div>
    </aside>
  )
}

interface ScanEntryProps {
  scan: ScanRecord
  isSelected: boolean
  onSelect(): void
  onDelete(): Promise<void>
}

function ScanEntry({ scan: { prefix, started_at, host_count }, isSelected, onSelect, onDelete }: ScanEntryProps) {
  const time = formatTimeHHmm(started_at)
  const range = `${prefix}.0/24`
  return (
    <li className="has-row-controls relative">
      <ListRow
        twoLines
        active={isSelected}
        aria-current={isSelected || undefined}
        onClick={onSelect}
        className="h-12! px-2.5!"
        title={`${time} · ${host_count}개`}
        metaElements={[range]}
      />
      <ConfirmPopover
        placement="bottom-start"
        title="스캔 기록 삭제"
        description={`${range} · ${time} · ${host_count}개 호스트의 raw 결과 삭제. 메모/모니터링은 유지.`}
        onConfirm={onDelete}
      >
        <IconButton size="small" label="삭제" className="row-control absolute! top-1 right-2">
          <Trash2 />
        </IconButton>
      </ConfirmPopover>
    </li>
  )
}
