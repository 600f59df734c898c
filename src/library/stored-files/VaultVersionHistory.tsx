/*
 * Lists the versions of one stored file and makes another one current, either by restoring an
 * older version or by uploading a file. Both ways end in `announce`, which reports the success,
 * reads the list again and then tells the parent. A failure on the way skips that step and gets an
 * error text of its own. The list is loaded by file id, and the current version is marked and has
 * no restore button.
 */
import { Check, Upload } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { chooseFiles } from '~/foundation/files/choose-files'
import { formatLibraryDate } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { Tag } from '~/foundation/kit/marks/Tag'
import { Loading } from '~/foundation/kit/states/Loading'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import { type FileVaultVersion, readFileVaultVersions } from '~/platform/bridge/tool-records/library'
import { uploadChosenFile } from './upload'

/**
 * `onClose` and `onChanged` are separate: a restored or added version leaves the window open, so
 * the parent refreshes what it shows beneath.
 */
interface VaultVersionHistoryProps {
  fileId: string
  fileName: string
  /** Under which a new version is uploaded. */
  uploadCategory?: string
  /**
   * Gets the size of each version in bytes and gives the text for its row.
   */
  formatSize(bytes: number): string
  onClose(): void
  onChanged(): void
}

/** The versions of a stored file: an older one is restored, a new one uploaded. */
export function VaultVersionHistory({ fileId, fileName, uploadCategory, formatSize, onClose, onChanged }: VaultVersionHistoryProps) {
  // The versions are read out of the host's answer for the file itself. A failed load is told in a
  // toast, besides what `LoadFailure` shows in the list.
  const versions = useLoad(fileId, async (id) => readFileVaultVersions(await hostPart('vault').get(id)), {
    onFailure: (failure) => toast(errorMessage(failure, '버전 로드 실패'), 'error'),
  })

  // Both actions await this, so neither is finished before the list has been asked for again.
  // `onChanged` comes last, after that reload.
  async function announce(text: string) {
    toast(text, 'success')
    await versions.reload()
    onChanged()
  }
  // The host is given the version's `id`. `version_no` serves the message only, as in v3 for the
  // third.
  const restore = useAction(
    async ({ id, version_no }: FileVaultVersion) => {
      await hostPart('vault').restore(fileId, id)
      await announce(`버전 ${version_no}으로 복원했습니다`)
    },
    { errorText: (failure) => errorMessage(failure, '복원 실패') },
  )
  const add = useAction(
    async (file: File) => {
      // The bytes are uploaded first, since a version is made from their url. If the second step
      // fails, the file keeps the versions it had.
      const { url } = await uploadChosenFile(file, uploadCategory)
      // An unknown type goes as null here, although the upload itself names a general binary type
      // for it. The file name becomes the comment, which the row shows in place of the version
      // number.
      await hostPart('vault').addVersion(fileId, { url, mime: file.type || null, comment: file.name.normalize('NFC') })
      await announce('새 버전을 추가했습니다')
    },
    { errorText: (failure) => errorMessage(failure, '버전 추가 실패') },
  )
  // Takes the first chosen file and leaves any others. With none chosen nothing runs.
  async function chooseVersion() {
    const [file] = await chooseFiles()
    if (file) await add.run(file)
  }
  // One flag for both actions: while a version is uploaded no other can be restored, and the other
  // way round.
  const isBusy = restore.isBusy || add.isBusy

  // The spinner stands in only while there is no data yet. On a reload with data at hand, the rows
  // stay where they are.
  return (
    <Modal
      open
      size={440}
      onClose={onClose}
      bodyClassName="max-h-vh-60"
      title={
        <span className="flex items-center justify-between gap-2 pr-2">
          <span className="truncate">버전 이력 · {fileName}</span>
          <Button size="small" icon={<Upload size={14} />} busy={isBusy} onClick={chooseVersion}>
            새 버전
          </Button>
        </span>
      }
    >
      {versions.isLoading && !versions.data ? (
        <Loading />
      ) : (
        <ul>
          <LoadFailure load={versions} />
          {versions.data?.map((version) => (
            <li
              key={version.id}
              className={classes('flex h-14 items-center gap-3 rounded-6 px-2.5', version.is_current && 'bg-accent-row')}
            >
              <Tag tone={version.is_current ? 'indigo' : 'slate'}>v{version.version_no}</Tag>
              <div className="min-w-0 flex-1">
                <p className="truncate text-ink">{version.comment || `버전 ${version.version_no}`}</p>
                <p className="text-muted text-small">
                  {formatSize(version.size)} · {formatLibraryDate(version.created_at)}
                </p>
              </div>
              {version.is_current ? (
                <span className="flex items-center gap-1 font-semibold text-accent-ink text-small">
                  <Check size={14} />
                  현재
                </span>
              ) : (
                <Button variant="plain" size="small" disabled={isBusy} onClick={() => restore.run(version)}>
                  이 버전으로
                </Button>
              )}
            </li>
          ))}
        </ul>
      )}
    </Modal>
  )
}
