/*
 * Shows the operations report in a modal with refresh and close buttons in its footer. The dialog
 * holds no state and fetches nothing itself: the data comes in as props, and refreshing and
 * closing go out through the callbacks. Report takes the levels of the tiles from reportLevels and
 * the facts from the functions in cells, then hands both to the pieces that draw them. A failure
 * is shown above the report and not in place of it, so the last figures stay readable.
 */
import { Activity, Bot, Cpu, DatabaseBackup, RefreshCw, Server } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { SystemStatus } from '~/platform/bridge/tool-records/system-status'
import { statusAreas } from '../areas'
import { reportLevels } from '../levels'
import { backupCells, backupMessages, codingAgentCells, diskCells, lastResponseCells, localModelCells, serviceCells } from './cells'
import { describeReport, formatStatusBytes } from './formats'
import { OpsStatusCells, OpsStatusSection, OpsSummaryTile, OpsUsageBar } from './ReportPieces'

interface OpsStatusDialogProps {
  open: boolean
  onClose(): void
  /** The last one received, also after a failure. */
  report: SystemStatus | undefined
  /** Why the last fetch failed. */
  failure: string | undefined
  /**
   * Makes the refresh button busy and, as long as there is no report, picks the waiting text over
   * the one for no data.
   */
  isLoading: boolean
  onRefresh(): void
}

/**
 * A report is drawn whenever there is one, also during a reload or after a failure. When the very
 * first fetch fails, the notice stands above '상태 정보가 없습니다.'
 */
export function OpsStatusDialog({ open, onClose, report, failure, isLoading, onRefresh }: OpsStatusDialogProps) {
  // Compared with undefined and not tested for truth, so that an empty failure text still counts
  // as a failure.
  const hasFailed = failure !== undefined
  return (
    <Modal
      open={open}
      onClose={onClose}
      size="lg"
      icon={<Activity size={18} />}
      title="운영 상태"
      description={describeReport(report)}
      bodyClassName="space-y-3"
      footer={
        <>
          <Button icon={<RefreshCw size={14} />} busy={isLoading} onClick={onRefresh}>
            새로고침
          </Button>
          <Button variant="primary" onClick={onClose}>
            닫기
          </Button>
        </>
      }
    >
      {hasFailed && <NoticeStrip level="error">상태를 불러오지 못했습니다. {failure}</NoticeStrip>}
      {report ? (
        <Report report={report} hasFailed={hasFailed} />
      ) : (
        <p className="py-8 text-center text-muted">{isLoading ? '상태를 확인하는 중입니다.' : '상태 정보가 없습니다.'}</p>
      )}
    </Modal>
  )
}

/**
 * After a failure the AI tile alone falls back to 'unknown'; the server, backup and disk tiles
 * keep the levels of the last report, and the sections below still print its cells.
 */
function Report({ report, hasFailed }: { report: SystemStatus; hasFailed: boolean }) {
  const { server, resources, backup, ai } = report
  const { cpu, memory, disk } = resources
  // Used for the tiles only. The usage bars take the levels that the report itself carries for
  // cpu, memory and disk.
  const levels = reportLevels(report)
  // One text for two places: the paragraph, which truncate may cut, and its tooltip, which gets it
  // whole.
  const messages = backupMessages(backup)
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the report holds no control, and the keyboard must be able to scroll it
    <div tabIndex={0} className="space-y-3 rounded-8">
      <div className="grid grid-cols-4 gap-2 narrow:gap-1">
        {statusAreas.map(({ area, label, Icon }) => (
          <OpsSummaryTile key={area} Icon={Icon} label={label} level={hasFailed && area === 'ai' ? 'unknown' : levels[area]} />
        ))}
      </div>
      <OpsStatusSection title="서비스" Icon={Server}>
        <OpsStatusCells columns={4} cells={serviceCells(server)} />
      </OpsStatusSection>
      <OpsStatusSection title="리소스" Icon={Cpu}>
        <div className="grid grid-cols-3 gap-3">
          <OpsUsageBar label="CPU" percent={cpu.load_pct} subText={`${cpu.cores ?? '-'} cores`} level={cpu.level} />
          <OpsUsageBar
            label="메모리"
            percent={memory.used_pct}
            subText={`${formatStatusBytes(memory.process_rss)} rss`}
            level={memory.level}
          />
          <OpsUsageBar label="디스크" percent={disk.used_pct} subText={`여유 ${formatStatusBytes(disk.available)}`} level={disk.level} />
        </div>
        <OpsStatusCells columns={3} cells={diskCells(disk)} />
      </OpsStatusSection>
      <OpsStatusSection title="백업" Icon={DatabaseBackup}>
        <OpsStatusCells columns={4} cells={backupCells(backup)} />
        <p className="truncate text-caption text-muted" {...tooltip(messages)}>
          {messages}
        </p>
      </OpsStatusSection>
      <OpsStatusSection title="Claude Code" Icon={Bot}>
        <OpsStatusCells columns={4} cells={codingAgentCells(ai)} />
        <OpsStatusCells columns={2} cells={lastResponseCells(ai)} />
        <p className="text-caption text-muted">한도는 별도 Claude 호출 없이 실제 응답에서 마지막으로 관측된 rate_limits 입니다.</p>
      </OpsStatusSection>
      <OpsStatusSection title="로컬 AI" Icon={Bot}>
        <OpsStatusCells columns={3} cells={localModelCells(ai)} />
      </OpsStatusSection>
    </div>
  )
}
