/*
 * Shows an item's content in the way its kind allows: a picture, a player, a link, the text of a
 * note, or a summary of the file. The cases are tried from top to bottom, and each needs its data
 * as well as its kind. An item that lacks them falls through to the general file button, or to the
 * line saying that there is no preview.
 */
import { FileText, Link } from 'lucide-react'
import type { ReactNode } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { AudioPlayer } from '~/foundation/audio/AudioPlayer'
import { useMediaAddress } from '~/foundation/server/media-url'
import { ExternalLink } from '~/foundation/text/ExternalLink'
import type { LibraryItem } from '~/platform/bridge/tool-records/library'
import { EditingTag } from '../../stored-files/EditingTag'
import { formatItemSize } from '../labels'

/**
 * The hooks run before the first return, as React needs them in the same order on every render.
 */
export function ItemPreview({ item }: { item: LibraryItem }) {
  const { kind, title, file, vault } = item
  const address = useMediaAddress()(file?.url)
  const openDocument = useAction(async ({ url, mime, size }: NonNullable<LibraryItem['file']>) => {
    // The window takes the key without the leading folder: '/uploads/a/b.pdf' becomes 'a/b.pdf',
    // and an address without that prefix stays as it is.
    const { ok, error } = await api.openDocumentWindow({ key: url.replace(/^\/uploads\//, ''), name: title, mime, size })
    // A refusal arrives as a reply, so it is thrown to be shown like any other failure.
    if (!ok) throw new Error(error || '미리보기를 열 수 없습니다')
  })

  // Without an address there is nothing to load, so such a picture goes on to the cases below.
  if (kind === 'image' && address) return <img src={address} alt={title} className="max-h-70 w-full rounded-8 bg-sunken object-contain" />
  if (kind === 'recording' && address) return <AudioPlayer src={address} fileName={title} />
  if (kind === 'link' && item.link_url) {
    return (
      <p className="flex gap-2 break-all">
        <Link size={16} className="mt-0.5 shrink-0 text-faint" />
        <ExternalLink href={item.link_url} />
      </p>
    )
  }
  if (kind === 'note') {
    return <p className="max-h-70 overflow-y-auto whitespace-pre-wrap rounded-8 bg-sunken p-3 text-body">{item.body ?? '(빈 메모)'}</p>
  }
  // Must come before the check for a missing file, because a vault file is summed up even when its
  // file details are absent. This summary is not a button.
  if (kind === 'file' && item.vault_file_id) {
    // With current version 3 out of 3 this adds 'v3' and '3개 버전'; without vault details it adds
    // nothing.
    const versions = vault ? [`v${vault.current_version_no}`, `${vault.version_count}개 버전`] : []
    return (
      <div className="rounded-8 border border-line">
        <FileSummary title={title} facts={[file?.mime || '파일', formatItemSize(file?.size), ...versions]}>
          <EditingTag editor={vault?.editing} />
        </FileSummary>
      </div>
    )
  }
  if (!file) return <p className="text-muted">미리보기 없음</p>
  // Any other item with a file, which opens in a window of its own when clicked.
  return (
    <button
      type="button"
      className="rounded-8 border border-line-strong text-left transition-colors hover:bg-hover"
      onClick={() => openDocument.run(file)}
    >
      <FileSummary title={title} facts={[file.mime, formatItemSize(file.size), '미리보기 열기']} />
    </button>
  )
}

/**
 * Built from spans alone because it also sits inside a button, where HTML allows no block elements
 * such as div or p. Empty facts are left out.
 */
function FileSummary({ title, facts, children }: { title: string; facts: string[]; children?: ReactNode }) {
  return (
    <span className="flex items-center gap-3 p-3">
      <span className="grid size-9 shrink-0 place-items-center rounded-6 bg-indigo-50 text-indigo-600">
        <FileText size={18} />
      </span>
      <span className="min-w-0">
        <span className="block truncate font-medium text-ink">{title}</span>
        <span className="block text-muted text-small">{facts.filter(Boolean).join(' · ')}</span>
        {children}
      </span>
    </span>
  )
}
