import { useState } from 'react'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { LongList } from '~/foundation/kit/lists/LongList'
import { Tag } from '~/foundation/kit/marks/Tag'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { PluginContext } from '~/foundation/plugins/context'
import type { RecordStats } from '~/platform/bridge/namespaces/desktop/ssh'
import type { SshHostRecord } from '../hosts/host-table'
import { SshExecBar } from './SshExecBar'
import { SshRecordDetail } from './SshRecordDetail'
import { SshRecordRow } from './SshRecordRow'
import { mostRecords, useCommandRecords } from './use-command-records'

const switches = [
  ['recordingEnabled', '기록'],
  ['autoAnalyze', '자동분석'],
  ['blockDangerous', '위험차단'],
] as const

/** The commands that ran on a saved host, and a line to run another. */
export function SshCommandRecords({ ctx, host }: { ctx: PluginContext; host: SshHostRecord }) {
  const records = useCommandRecords(ctx, host)
  const [selectedId, setSelectedId] = useState<string | null>(null)
  const { found, shown, config, analyze } = records
  const selected = shown?.records.find(({ id }) => id === selectedId)
  return (
    <div className="@container flex h-full min-h-0 flex-col">
      <header className="flex shrink-0 flex-wrap items-center gap-2 px-5 pt-4">
        <h2 className="mr-1 truncate font-semibold text-ink text-reading">{host.name} · 기록</h2>
        {shown && <StatTags stats={shown.stats} />}
        <span className="ml-auto flex items-center gap-1.5">
          {config &&
            switches.map(([key, label]) => (
              <ToggleButton key={key} pressed={config[key]} onClick={() => void records.changeConfig({ [key]: !config[key] })}>
                {label}
              </ToggleButton>
            ))}
          <RefreshButton loading={found.isLoading} onClick={() => void found.reload()} />
        </span>
      </header>
      <div className="flex shrink-0 flex-col gap-2 px-5 py-3">
        <div className="flex gap-2">
          <SearchField
            className="flex-1"
            placeholder="명령/출력 검색…"
            value={records.search}
            onSearch={records.setSearch}
            onKeyDown={(event) => isEnter(event) && void found.reload()}
          />
          <ToggleButton pressed={records.onlyFailures} onClick={() => records.setOnlyFailures(!records.onlyFailures)}>
            실패만
          </ToggleButton>
        </div>
        <SshExecBar
          // A command that was held back is confirmed for the host it was typed for, or not at all.
          key={host.id}
          ctx={ctx}
          sessionId={records.sessionId}
          onFindSession={records.findSessionAgain}
          onDone={found.refresh}
        />
        {shown?.truncatedScan && <NoticeStrip>오래된 일부 기록은 스캔 한도(5000줄)를 넘어 생략되었습니다.</NoticeStrip>}
        {found.error !== undefined && <ErrorStrip text={found.error} onRetry={() => void found.reload()} />}
      </div>
      <div className="flex min-h-0 flex-1 @max-xl:flex-col border-line border-t">
        <div className="flex @max-xl:h-1/2 @max-xl:w-full w-[46%] min-w-70 shrink-0 flex-col @max-xl:border-r-0 border-line border-r @max-xl:border-b py-1.5">
          {shown?.records.length ? (
            <LongList
              label="명령 기록"
              items={shown.records}
              itemKey={({ id }) => id}
              footer={
                shown.records.length >= mostRecords && (
                  <p className="px-4 py-3 text-center text-muted text-small">최근 {mostRecords}건입니다. 이전 기록은 검색해 찾으세요.</p>
                )
              }
            >
              {(record) => <SshRecordRow record={record} isSelected={record.id === selectedId} onSelect={setSelectedId} />}
            </LongList>
          ) : (
            <p className="p-4 text-muted">
              {found.isLoading ? '불러오는 중…' : '기록이 없습니다. 연결 후 명령을 실행하면 자동 기록됩니다.'}
            </p>
          )}
        </div>
        <div className="min-w-0 flex-1 overflow-y-auto p-4">
          {selected ? (
            <SshRecordDetail
              record={selected}
              isAnalyzing={analyze.busyKeys.includes(selected.id)}
              onAnalyze={() => void analyze.run(selected.id)}
            />
          ) : (
            <p className="text-muted">왼쪽에서 명령을 선택하세요.</p>
          )}
        </div>
      </div>
    </div>
  )
}

const StatTags = ({ stats: { total, failures, analyzed, criticalRisks } }: { stats: RecordStats }) => (
  <>
    <Tag>총 {total}</Tag>
    <Tag tone={failures > 0 ? 'rose' : 'slate'}>실패 {failures}</Tag>
    <Tag>분석 {analyzed}</Tag>
    {criticalRisks > 0 && <Tag tone="rose">위험 {criticalRisks}</Tag>}
  </>
)
