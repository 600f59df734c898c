/*
 * Presents a failed update: the error message, the changes of the version concerned and ways to
 * install it by hand. The caller owns the open flag and the state, while the dialog looks up the
 * manual download itself. Version and notes come from the best source at hand, from the host's
 * state down to the bundled release notes, so the dialog stays useful when the host tells little.
 */
import { CircleAlert, Download } from 'lucide-react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import type { UpdateState } from '~/platform/bridge/namespaces/desktop/updates'
import { ReleaseNoteText } from '~/shell/release-notes/ReleaseNoteText'
import { findReleaseNote, releaseNotes } from '~/shell/release-notes/release-notes'
import { directDownloadUrl, findManualDownload, installerName, openReleasePage } from './manual-download'

interface UpdateDialogProps {
  open: boolean
  state: UpdateState | null
  onClose(): void
}

/**
 * Counted in characters; a longer message is cut without an ellipsis.
 */
const messageLimit = 200

/** Explains why an update failed, and offers the installer by hand. */
export function UpdateDialog({ open, state, onClose }: UpdateDialogProps) {
  // The load key is "download" only while the dialog is open, and null otherwise.
  const { data: download } = useLoad(open ? 'download' : null, () => findManualDownload(), { keepPrevious: true })

  const message = state?.kind === 'error' ? state.message : undefined
  // Not every state carries a version, so its presence is tested and not the kind. The same check
  // gives access to the host's release notes.
  const offered = state && 'version' in state ? state : undefined
  // Using `||` skips empty strings as well as missing values. With an error state that has no
  // version and a download whose `latest_version` is "99.0.0", the heading reads v99.0.0; without
  // a download it takes the first bundled note's version.
  const version = offered?.version || download?.latest_version || releaseNotes[0]?.version
  // Undefined while loading, after a failed lookup or when no file is named; the download section
  // is then left out.
  const installer = download && directDownloadUrl(download)
  return (
    <Modal
      open={open}
      onClose={onClose}
      size="lg"
      variant="danger"
      icon={<CircleAlert size={18} />}
      title="업데이트 오류"
      description={message?.slice(0, messageLimit) || '알 수 없는 오류'}
      footer={
        <>
          <Button variant="plain" onClick={() => openReleasePage(download)}>
            다운로드 페이지
          </Button>
          <Button onClick={onClose}>나중에</Button>
        </>
      }
    >
      <h3 className="mb-2 font-semibold text-ink">변경사항 {version && `· v${version}`}</h3>
      <div className="max-h-70 overflow-y-auto rounded-8 border border-line p-3">
        <Changes releaseNotes={offered?.releaseNotes} version={version} />
      </div>
      {installer && (
        <div className="mt-4 flex flex-col items-start gap-2">
          <p className="text-small text-soft">자동 설치가 실패하면 아래에서 직접 다운로드해 설치할 수 있습니다.</p>
          <Button variant="primary" onClick={() => void api.openExternal(installer)}>
            <Download size={14} />
            {[installerName(download.platform), '다운로드'].filter(Boolean).join(' ')}
          </Button>
        </div>
      )}
    </Modal>
  )
}

/** The host's own notes, else what this application knows of the version. */
function Changes({ releaseNotes: ownNotes, version }: { releaseNotes?: string; version?: string }) {
  // Notes of nothing but whitespace trim to an empty string and count as missing, so the bundled
  // note gets its turn.
  const text = ownNotes?.trim()
  if (text) return <div className="whitespace-pre-wrap">{text}</div>
  const note = version ? findReleaseNote(version) : undefined
  return note ? <ReleaseNoteText note={note} /> : <p className="text-muted">변경사항 정보 없음</p>
}
