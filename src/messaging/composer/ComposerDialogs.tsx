import { PhoneUploadDialog } from '~/foundation/phone-upload/PhoneUploadDialog'
import { AckRequestDialog } from '~/requests/AckRequestDialog'
import { DocRequestDialog } from '~/requests/DocRequestDialog'
import type { ComposerDialog } from './ComposerToolbar'
import type { Draft } from './draft'

interface ComposerDialogsProps {
  open: ComposerDialog
  onClose(): void
  channelSlug: string | null
  text: string
  draft: Draft
}

export function ComposerDialogs({ open, onClose, channelSlug, text, draft }: ComposerDialogsProps) {
  if (open === 'phone-upload') {
    return (
      <PhoneUploadDialog
        open
        onClose={onClose}
        onFile={draft.tray.receive}
        mode="any"
        label="메시지 첨부"
        title="모바일에서 첨부 추가"
        description="휴대폰으로 QR 코드를 스캔하여 사진·파일을 업로드하세요"
      />
    )
  }
  if (channelSlug === null) return null
  if (open === 'doc-request') return <DocRequestDialog channelSlug={channelSlug} onClose={onClose} />
  return (
    <AckRequestDialog
      channelSlug={channelSlug}
      initialBody={text}
      onClose={onClose}
      onCreated={() => {
        onClose()
        draft.write('')
      }}
    />
  )
}
