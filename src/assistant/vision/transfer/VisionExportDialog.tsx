/*
 * Offers the roadmap as a JSON or Markdown download and takes a JSON file back in. Both ways run
 * through `useAction`, and while either is busy the buttons are disabled, so an export and an
 * import don't overlap from here. An export ends with a notice; an import also leaves its report
 * in the dialog and calls `onImported`.
 */
import { FileJson, FileText, Upload } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { chooseFiles } from '~/foundation/files/choose-files'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { buildVisionExport, downloadVisionJson, downloadVisionMarkdown } from './export'
import { ImportResult } from './ImportResult'
import { type ImportReport, importVisionData, readJsonFile } from './import'

interface VisionExportDialogProps {
  ctx: PluginContext
  onClose(): void
  /** The roadmap may have changed. */
  onImported(): void
}

/**
 * The keys are the formats that `exportAs` takes, and they appear in its notice as well.
 */
const downloads = { JSON: downloadVisionJson, MARKDOWN: downloadVisionMarkdown }

export function VisionExportDialog({ ctx, onClose, onImported }: VisionExportDialogProps) {
  const [report, setReport] = useState<ImportReport>()

  async function exportAs(format: keyof typeof downloads) {
    // Collected anew for each download; if this fails, no file is made and `onFailure` tells the
    // user.
    const data = await buildVisionExport(ctx)
    downloads[format](data)
    ctx.notify(`${data.projects.length}개 프로젝트 · ${data.items.length}개 항목 ${format} 다운로드`, 'success')
  }
  const exporting = useAction(exportAs, {
    onFailure: (failure) => ctx.notify(`Export 실패: ${errorMessage(failure)}`, 'error'),
  })

  const importing = useAction(
    async (file: File) => {
      // Clears the last report first, so that a file that can't be read doesn't leave old counts
      // beside its error.
      setReport(undefined)
      const result = await importVisionData(ctx, await readJsonFile(file))
      setReport(result)
      ctx.notify(...noticeOf(result))
      // Reached after a partial failure too, since such errors come back in the report and other
      // entries may have gone in. If reading or importing throws, it is skipped.
      onImported()
    },
    { inline: true },
  )
  // The choice is made outside the action, so the dialog isn't busy while the user picks. Without
  // a file nothing runs, and an earlier report stays.
  async function chooseFile() {
    const [file] = await chooseFiles({ accept: 'application/json,.json' })
    if (file) await importing.run(file)
  }

  const isBusy = exporting.isBusy || importing.isBusy
  return (
    <Modal
      open
      busy={isBusy}
      title="Export / Import"
      bodyClassName="flex flex-col gap-5 pt-1"
      onClose={onClose}
      footer={
        <Button disabled={isBusy} onClick={onClose}>
          닫기
        </Button>
      }
    >
      <section className="space-y-2">
        <h3 className="font-semibold text-ink">Export</h3>
        <p className="text-soft">전체 프로젝트와 항목을 다운로드. JSON 은 import 호환, Markdown 은 사람·문서 공유용.</p>
        <div className="flex gap-2">
          <Button icon={<FileJson size={14} />} disabled={isBusy} onClick={() => exporting.run('JSON')}>
            JSON
          </Button>
          <Button icon={<FileText size={14} />} disabled={isBusy} onClick={() => exporting.run('MARKDOWN')}>
            Markdown
          </Button>
        </div>
      </section>
      <section className="space-y-2">
        <h3 className="font-semibold text-ink">Import</h3>
        <p className="text-soft">Export 한 JSON 파일을 선택. 같은 id 는 덮어쓰기 (merge), 새 id 는 추가.</p>
        <p className="text-amber-700 text-small">⚠ 기존 진행 이력은 덮어쓰기로 사라질 수 있습니다.</p>
        <Button icon={<Upload size={14} />} busy={importing.isBusy} disabled={isBusy} onClick={chooseFile}>
          파일 선택
        </Button>
        {importing.error && <NoticeStrip level="error">{importing.error}</NoticeStrip>}
        {report && <ImportResult report={report} />}
      </section>
    </Modal>
  )
}

/**
 * The pair is spread into `notify` as text and level. A single error makes it a warning that gives
 * only the number of errors; otherwise 2 added and 3 updated read "+2/⟳3".
 */
function noticeOf({ projects, items, errors }: ImportReport): [string, 'success' | 'warn'] {
  if (errors.length) return [`Import 일부 실패: ${errors.length}건`, 'warn']
  const count = ({ added, updated }: ImportReport['items']) => `+${added}/⟳${updated}`
  return [`Import 완료 — 프로젝트 ${count(projects)}, 항목 ${count(items)}`, 'success']
}
