/*
 * Shows one stored file as a row with its facts and the controls that suit where it lies.
 * Downloading, restoring and deleting run in the row itself, and while one of them is busy a
 * spinner replaces all controls, so no second action can be started from the row. Editing, sharing
 * and the version history are only requested through `onOpen`, and the parent shows the dialog.
 * After a restore or a deletion the row doesn't alter its own data but asks the parent to list
 * anew.
 */
import { Download, FileText, History, Pencil, RotateCcw, Share2, Trash2 } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { downloadVaultFile } from '~/foundation/files/vault-file-actions'
import { formatLibraryDate } from '~/foundation/format/time'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { Tag } from '~/foundation/kit/marks/Tag'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { entryOf } from '~/foundation/store/entry-of'
import { errorMessage } from '~/platform/bridge/errors'
import type { FileVaultFile } from '~/platform/bridge/tool-records/library'
import { EditingTag } from '../stored-files/EditingTag'
import { purgeFile, trashFile, untrashFile } from './actions'
import { fileSourceLabels, formatFileBoxSize, isTextEditableFile } from './labels'

/**
 * The dialogs a row can ask for. The parent compares its open dialog with these names, so a new
 * one needs a branch there too.
 */
export type FileDialog = 'edit' | 'share' | 'versions'

interface FileBoxRowProps {
  file: FileVaultFile
  /**
   * Describes the whole list, not this file. It decides both which controls are offered and
   * whether deleting is final.
   */
  inTrash: boolean
  onOpen(dialog: FileDialog): void
  /** Lists anew. */
  onChanged(): Promise<void>
}

export function FileBoxRow({ file, inTrash, onOpen, onChanged }: FileBoxRowProps) {
  // Changes nothing in the list, hence no `onChanged` here, unlike the two actions below.
  const download = useAction(() => downloadVaultFile({ file_id: file.id, name: file.name }))
  // The reload is part of the action, so the spinner stays until the list is fresh, and a failed
  // restore skips it.
  const untrash = useAction(() => untrashFile(file).then(onChanged), { errorText: (failure) => errorMessage(failure, '복원 실패') })
  // One button with two meanings: outside the trash it moves the file there without asking, inside
  // it deletes for good.
  const remove = useAction(
    async () => {
      // `purgeFile` gives false when the user declines to withdraw the shares. Nothing has changed
      // then, so the reload is skipped.
      if (!inTrash) await trashFile(file)
      else if (!(await purgeFile(file))) return
      // Awaited, so the controls don't come back on a row that is about to leave the list.
      await onChanged()
    },
    { errorText: (failure) => errorMessage(failure, '삭제 실패') },
  )
  // A source without a label is shown by its raw name: 'mail' reads "메일", while an unlisted 'scan'
  // would stay "scan".
  const facts = [formatFileBoxSize(file.size), entryOf(fileSourceLabels, file.source) ?? file.source, formatLibraryDate(file.updated_at)]

  return (
    <fieldset
      aria-label={file.name}
      className="has-row-controls flex min-h-14 min-w-0 items-center gap-3 border-well border-b px-5 py-1.5 hover:bg-sunken narrow:px-4"
    >
      <FileText size={18} className="shrink-0 text-faint" />
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium text-ink">{file.name}</p>
        <p className="flex flex-wrap items-center gap-x-2 text-muted text-small">
          {facts.join(' · ')}
          {file.share_count > 0 && <Tag tone="indigo">{file.share_count}개 채널 공유 중</Tag>}
          <EditingTag editor={file.editing} />
        </p>
      </div>
      {download.isBusy || untrash.isBusy || remove.isBusy ? (
        <Spinner />
      ) : (
        <RowControls>
          {inTrash ? (
            <IconButton size="small" label="복원" onClick={() => untrash.run()}>
              <RotateCcw />
            </IconButton>
          ) : (
            <>
              {isTextEditableFile(file) && (
                <IconButton size="small" label="편집" onClick={() => onOpen('edit')}>
                  <Pencil />
                </IconButton>
              )}
              <IconButton size="small" label="다운로드" onClick={() => download.run()}>
                <Download />
              </IconButton>
              <IconButton size="small" label="채널에 공유" onClick={() => onOpen('share')}>
                <Share2 />
              </IconButton>
              <IconButton size="small" label="버전 이력" onClick={() => onOpen('versions')}>
                <History />
              </IconButton>
            </>
          )}
          <IconButton size="small" label={inTrash ? '영구 삭제' : '삭제(휴지통)'} onClick={() => remove.run()}>
            <Trash2 className="text-rose-700" />
          </IconButton>
        </RowControls>
      )}
    </fieldset>
  )
}
