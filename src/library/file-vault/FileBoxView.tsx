/*
 * Lists the user's stored files or their trash, with search, upload and the dialogs for a single
 * file. The trash switch and the query together form the key of the load, so changing either asks
 * the host for another list. Rows report back in two ways: they name a dialog to open, which is
 * kept here along with its file, or they ask for a reload after changing something. Uploads,
 * edits, version changes and shares end in that same reload, so the list comes from the host and
 * is never patched locally.
 */
import { FolderLock, SearchX, Trash2, Upload } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { chooseFiles } from '~/foundation/files/choose-files'
import { Button } from '~/foundation/kit/buttons/Button'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { LongList } from '~/foundation/kit/lists/LongList'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { Toolbar } from '~/foundation/kit/page/Toolbar'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { TargetPickerDialog } from '~/foundation/pickers/target-picker/TargetPickerDialog'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import { listOf } from '~/platform/bridge/json-fields'
import { type FileVaultFile, readFileVaultFile } from '~/platform/bridge/tool-records/library'
import { VaultTextCoEditor } from '../stored-files/VaultTextCoEditor'
import { VaultVersionHistory } from '../stored-files/VaultVersionHistory'
import { shareFile, storeFiles } from './actions'
import { FileBoxRow, type FileDialog } from './FileBoxRow'
import { formatFileBoxSize } from './labels'

/**
 * Used for both the page's error state and the toast, so the two give the same text.
 */
const loadFailure = (failure: unknown) => errorMessage(failure, '파일함 로드 실패')

/** The user's stored files and their trash. */
export function FileBoxView() {
  const [inTrash, setInTrash] = useState(false)
  const [query, setQuery] = useState('')
  // Dialog and file are one value, so at most one dialog is open and it can't be without its file.
  const [open, setOpen] = useState<{ dialog: FileDialog; file: FileVaultFile }>()
  // The loader takes its arguments from the key it is given, not from the state around it, so each
  // answer belongs to the key it was asked for. An empty query goes out as undefined, which means
  // no search term instead of a blank one.
  const files = useLoad(
    { inTrash, query },
    async (key) => listOf(readFileVaultFile)(await hostPart('vault').list(key.inTrash, key.query || undefined)),
    {
      errorText: loadFailure,
      // The error state is drawn only while there is no list. With an older list still on the
      // page, a toast is the only way to tell of a failure.
      onFailure: (failure) => toast(loadFailure(failure), 'error'),
    },
  )
  // Reloads after a failure too, because the files before the failing one are already stored: if
  // the third of five fails, the first two should show up.
  const upload = useAction((chosen: File[]) => storeFiles(chosen).finally(files.reload), {
    errorText: (failure) => errorMessage(failure, '업로드 실패'),
  })
  async function chooseUploads() {
    const chosen = await chooseFiles({ multiple: true })
    // Closing the chooser gives an empty list. Without this check the upload would run on nothing
    // and report 0 files added.
    if (chosen.length > 0) await upload.run(chosen)
  }
  const close = () => setOpen(undefined)

  return (
    <Page>
      <Toolbar
        className="px-5 py-3 narrow:px-4"
        search={<SearchField placeholder="파일 검색" value={query} onSearch={setQuery} />}
        actions={
          !inTrash && (
            <Button variant="primary" icon={<Upload size={14} />} busy={upload.isBusy} onClick={chooseUploads}>
              업로드
            </Button>
          )
        }
      >
        <ToggleButton pressed={inTrash} onClick={() => setInTrash(!inTrash)}>
          <Trash2 size={14} />
          휴지통
        </ToggleButton>
      </Toolbar>
      <PageBody padded={false}>
        {!files.data && (files.error ? <ErrorState title={files.error} onRetry={files.reload} /> : <Loading />)}
        {files.data?.length === 0 && <NoFiles inTrash={inTrash} isSearching={query.trim() !== ''} />}
        {files.data && files.data.length > 0 && (
          <LongList label="파일 목록" items={files.data} itemKey={(file) => file.id}>
            {(file) => <FileBoxRow file={file} inTrash={inTrash} onOpen={(dialog) => setOpen({ dialog, file })} onChanged={files.reload} />}
          </LongList>
        )}
      </PageBody>
      {open?.dialog === 'edit' && (
        <VaultTextCoEditor fileId={open.file.id} fileName={open.file.name} onClose={close} onChanged={files.reload} />
      )}
      {open?.dialog === 'versions' && (
        <VaultVersionHistory
          fileId={open.file.id}
          fileName={open.file.name}
          formatSize={formatFileBoxSize}
          onClose={close}
          onChanged={files.reload}
        />
      )}
      {open?.dialog === 'share' && (
        <TargetPickerDialog
          title="채널에 공유"
          subject={`file:${open.file.id}`}
          confirmLabel="공유"
          defaultBody={open.file.name}
          onCancel={close}
          onConfirm={async (slug, memo) => {
            // Awaited first, so the reload sees the new share count and a failed share throws to
            // the dialog without reloading. The reload itself isn't waited for, as the share is
            // already done.
            await shareFile(open.file, slug, memo)
            void files.reload()
          }}
        />
      )}
    </Page>
  )
}

/**
 * Rendered only for a loaded list of length 0, never while loading or after a failed first load.
 */
function NoFiles({ inTrash, isSearching }: { inTrash: boolean; isSearching: boolean }) {
  // Comes before the trash check: a search without matches in the trash doesn't mean that the
  // trash is empty.
  if (isSearching) return <EmptyState icon={<SearchX />} title="검색 결과가 없습니다" />
  if (inTrash) return <EmptyState icon={<Trash2 />} title="휴지통이 비어 있습니다" />
  return <EmptyState icon={<FolderLock />} title="파일함이 비어 있습니다 — 업로드하거나 메일 첨부를 저장하세요" />
}
