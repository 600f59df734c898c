/*
 * Shows the files attached to a mail as removable chips and, once one of them is large, the
 * options for download links below. It keeps no state of its own: what is shown comes from `form`,
 * and a change goes back through `edit` as a partial form.
 */
import { Link, Paperclip } from 'lucide-react'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Chip } from '~/foundation/kit/marks/Chip'
import type { ComposeAttachment } from '~/platform/bridge/tool-records/mail-writing'
import type { ComposeForm } from '../session/form'
import type { EditForm } from '../session/session'
import { formatAttachmentSize, isLargeAttachment } from './attachment-size'

interface AttachmentSectionProps {
  form: ComposeForm
  edit: EditForm
}

/**
 * In days. `initialForm` starts at 7, so that number has to stay in the list for the select to
 * have a matching option.
 */
const linkLifetimes = [1, 7, 30]

export function AttachmentSection({ form, edit }: AttachmentSectionProps) {
  const { attachments } = form
  if (attachments.length === 0) return null
  // Removal goes by position, so of two files with the same name only the clicked one leaves.
  // `toSpliced` gives a copy, and the form's own array stays as it was.
  return (
    <section aria-label="첨부" className="flex flex-col gap-2 py-2">
      <div className="flex flex-wrap gap-1.5">
        {attachments.map((attachment, place) => (
          <AttachmentChip key={place} attachment={attachment} onRemove={() => edit({ attachments: attachments.toSpliced(place, 1) })} />
        ))}
      </div>
      {attachments.some(isLargeAttachment) && <LinkOptions form={form} edit={edit} />}
    </section>
  )
}

function AttachmentChip({ attachment, onRemove }: { attachment: ComposeAttachment; onRemove(): void }) {
  // The limit itself is not large: 10,485,760 bytes still show a paperclip, one byte more a link.
  const isLink = isLargeAttachment(attachment)
  return (
    <Chip
      text={attachment.name}
      hint={isLink ? '큰 파일 — 다운로드 링크로 전송됩니다' : attachment.name}
      colors={isLink ? 'bg-amber-50 text-amber-800' : 'bg-well text-ink'}
      startElement={isLink ? <Link size={13} /> : <Paperclip size={13} />}
      endElement={<span className="shrink-0 text-muted">{formatAttachmentSize(attachment.size)}</span>}
      removeLabel="제거"
      onRemove={onRemove}
    />
  )
}

/**
 * The values remain in the form when the last large file is removed, and `shareOptions` then
 * leaves them out of the request. The password is stored as typed and trimmed only there.
 */
function LinkOptions({ form, edit }: AttachmentSectionProps) {
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1.5 text-small text-soft">
      10MB 초과 = 보안 다운로드 링크:
      <TextField
        autoComplete="off"
        aria-label="링크 비밀번호"
        placeholder="비밀번호(선택)"
        className="w-44"
        value={form.sharePassword}
        onChange={(event) => edit({ sharePassword: event.target.value })}
      />
      <div className="flex items-center gap-2">
        만료
        <SelectField aria-label="만료" value={form.shareTtlDays} onChange={(event) => edit({ shareTtlDays: Number(event.target.value) })}>
          {linkLifetimes.map((days) => (
            <option key={days} value={days}>
              {days}일
            </option>
          ))}
        </SelectField>
      </div>
      <Checkbox label="1회용(받으면 만료)" checked={form.shareOnce} onChange={(shareOnce) => edit({ shareOnce })} />
    </div>
  )
}
