/*
 * Shows one archived mail: its sender and date, the folders it was filed in, its attachments and
 * its HTML body. The entry arrives complete from the caller, so nothing has to be loaded before it
 * can be shown. A click on an attachment goes to the archive service, which saves the file or
 * reports through `notify`. The component's own state is the choice to show remote images, which
 * it hands down to the frame that renders the body.
 */
import { Image, Paperclip } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { MailArchiveEntry } from '~/platform/bridge/tool-records/mail-archive'
import type { Notify } from '../notify'
import { MailHtmlFrame } from '../reader/MailHtmlFrame'
import { DeletedOnServerBadge } from './DeletedOnServerBadge'
import { archiveFolderName, formatArchiveBytes, formatArchiveDate } from './formats'
import { downloadArchivedAttachment } from './service'

/** Lies over the archive's list. */
export function ArchivedMail({ entry, notify }: { entry: MailArchiveEntry; notify: Notify }) {
  // Starts at false for each opened mail, because the caller keys this component by the entry's
  // id; a choice made for one mail doesn't carry over to the next.
  const [showRemote, setShowRemote] = useState(false)
  // The attachment's index, as a string, names each run, so a button finds its own download in
  // `busyKeys`: fetching index 2 marks the button that looks for '2' and leaves the others usable.
  const download = useAction((index: number) => downloadArchivedAttachment(entry.id, index, notify), { keyOf: String })
  const { from, folders, attachments } = entry

  // A sender without a name has the address in the name's place, and then not a second time beside
  // it. Attachments without a filename are counted from one, so index 0 reads '첨부 1'. A size of 0
  // is still shown; just an undefined one is left out. The folder and attachment paragraphs need
  // no length check, since `empty:hidden` takes them out of the layout when their lists are empty.
  return (
    <article className="absolute inset-0 overflow-y-auto">
      <header className="flex flex-col items-start gap-2 border-line border-b px-5 py-3 narrow:px-4">
        <p className="flex flex-wrap items-center gap-x-2 text-muted text-small">
          <span className="font-semibold text-ink text-reading">{from?.name || from?.addr || '(발신자 없음)'}</span>
          {from?.name && <span>{from.addr}</span>}
          <span>{formatArchiveDate(entry.date)}</span>
          {entry.origin_deleted && <DeletedOnServerBadge />}
        </p>
        <p className="flex flex-wrap gap-1 empty:hidden">
          {folders.map(({ folder, uid, deleted }) => (
            <Tag
              key={`${folder} ${uid}`}
              tone={deleted ? 'rose' : 'slate'}
              {...tooltip(deleted ? '이 폴더에서는 지워졌습니다' : '메일 서버의 이 폴더에 있습니다')}
            >
              {archiveFolderName(folder)}
              {deleted && ' · 삭제됨'}
            </Tag>
          ))}
        </p>
        <p className="flex max-w-full flex-wrap gap-1.5 empty:hidden">
          {attachments.map(({ index, filename, size }) => (
            <Button
              key={index}
              size="small"
              className="max-w-full"
              icon={<Paperclip size={14} className="shrink-0" />}
              busy={download.busyKeys.includes(String(index))}
              onClick={() => void download.run(index)}
            >
              <span className="truncate">{filename || `첨부 ${index + 1}`}</span>
              {size !== undefined && <span className="font-normal text-muted">{formatArchiveBytes(size)}</span>}
            </Button>
          ))}
        </p>
        {entry.has_remote_images && !showRemote && (
          <Button size="small" icon={<Image size={14} />} onClick={() => setShowRemote(true)}>
            원격 이미지 표시
          </Button>
        )}
      </header>
      <div className="p-4 narrow:p-3">
        <MailHtmlFrame html={entry.html} showRemote={showRemote} />
      </div>
    </article>
  )
}
