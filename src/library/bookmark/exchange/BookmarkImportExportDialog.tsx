/*
 * Reads bookmarks from a chosen HTML file into the store and writes the bookmarks it was given to
 * a file. An import goes from the file text through the parser to importBookmarks, and the caller
 * then reloads through onImported. Both directions report in the same status line.
 */
import { Download, Upload } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { chooseFiles } from '~/foundation/files/choose-files'
import { saveTextFile } from '~/foundation/files/save-file'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import type { BookmarkGroup, BookmarkRecord } from '../store/records'
import { exportFileStamp, writeJsonBookmarks, writeNetscapeBookmarks } from './export'
import { importBookmarks } from './import'
import { parseNetscapeBookmarks } from './parse-netscape'

/**
 * Each row makes one button. The write functions share a signature, so another format needs only
 * another row.
 */
const exportFormats = [
  { name: 'HTML', label: 'Netscape HTML', extension: 'html', type: 'text/html', write: writeNetscapeBookmarks },
  { name: 'JSON', label: 'JSON', extension: 'json', type: 'application/json', write: writeJsonBookmarks },
]

interface BookmarkImportExportDialogProps {
  context: PluginContext
  open: boolean
  /**
   * What an export contains: the dialog doesn't query the store, so the caller has to pass the
   * complete list.
   */
  bookmarks: readonly BookmarkRecord[]
  groups: readonly BookmarkGroup[]
  onClose(): void
  /** Also after an import that stopped halfway. */
  onImported(): Promise<void>
}

export function BookmarkImportExportDialog({ context, open, bookmarks, groups, onClose, onImported }: BookmarkImportExportDialogProps) {
  const [status, setStatus] = useState('')

  const importing = useAction(
    async (file: File) => {
      // Clears the result of an earlier run, which could be taken for that of this one.
      setStatus('')
      const parsed = parseNetscapeBookmarks(await file.text())
      const { added, duplicates } = await importBookmarks(parsed)
      // The folder number counts those in the file, including folders that already existed, while
      // the other two count bookmarks.
      setStatus(`✓ ${added} 추가, ${duplicates} 중복 스킵, 폴더 ${parsed.folders.length}개`)
      context.notify(`북마크 import 완료 — ${added}건 추가`, 'success')
    },
    {
      onFailure(failure) {
        // Replaces the status but undoes nothing: bookmarks added before the failure stay.
        setStatus(`✗ import 실패: ${errorMessage(failure)}`)
        context.log.error('import failed', failure)
      },
    },
  )

  async function chooseAndImport() {
    const [file] = await chooseFiles({ accept: '.html,.htm,text/html' })
    // Without a file the last status stays and nothing is reloaded.
    if (!file) return
    await importing.run(file)
    // Stands outside the action so that it also follows a failed import, whose first rows may
    // already be stored.
    await onImported()
  }

  // Works on the props as they are now, which is why the export buttons are disabled while an
  // import runs.
  function exportAs({ name, extension, type, write }: (typeof exportFormats)[number]) {
    saveTextFile(`parlora-bookmarks-${exportFileStamp()}.${extension}`, write(bookmarks, groups), type)
    setStatus(`✓ ${name} export — ${bookmarks.length}건`)
  }

  return (
    <Modal open={open} onClose={onClose} size="lg" title="가져오기 / 내보내기" bodyClassName="flex flex-col gap-4">
      <ImportExportSection title="가져오기" subtitle="Chrome / Firefox / Safari 의 북마크 HTML 파일">
        <Button variant="secondary" icon={<Upload size={14} />} busy={importing.isBusy} onClick={() => void chooseAndImport()}>
          HTML 파일 선택
        </Button>
      </ImportExportSection>
      <ImportExportSection title="내보내기" subtitle="현재 모든 북마크 + 폴더 구조">
        {exportFormats.map((format) => (
          <Button
            key={format.name}
            variant="secondary"
            icon={<Download size={14} />}
            disabled={importing.isBusy}
            onClick={() => exportAs(format)}
          >
            {format.label}
          </Button>
        ))}
      </ImportExportSection>
      <p role="status" className="min-h-4.5 text-small text-soft">
        {status}
      </p>
    </Modal>
  )
}

/**
 * Only lays out a heading and a row of buttons, the same for both directions.
 */
function ImportExportSection({ title, subtitle, children }: { title: string; subtitle: string; children: ReactNode }) {
  return (
    <section>
      <div className="mb-2 flex flex-wrap items-baseline gap-x-2">
        <h3 className="font-semibold text-ink">{title}</h3>
        <span className="text-muted text-small">{subtitle}</span>
      </div>
      <div className="flex gap-2">{children}</div>
    </section>
  )
}
