/*
 * Picks the dialog that the toolbar asked for: upload from a phone, a request for documents, or a
 * request to confirm and sign. The conversation and draft are those of the first render, while the
 * dialog kind and the close callback follow the props.
 */
import { useState } from 'react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { PhoneUploadDialog } from '~/foundation/phone-upload/PhoneUploadDialog'
import type { ComposerDialog } from './ComposerToolbar'
import type { Draft } from './draft'

/**
 * Loaded by dynamic import, so these two stay out of this module's own code, unlike the phone
 * upload.
 */
const AckRequestDialog = onDemand(async () => (await import('~/requests/cards/notices/AckRequestDialog')).AckRequestDialog, 'dialog')
const DocRequestDialog = onDemand(async () => (await import('~/requests/cards/documents/DocRequestDialog')).DocRequestDialog, 'dialog')

interface ComposerDialogsProps {
  open: ComposerDialog
  onClose(): void
  conversationKey: string | null
  draft: Draft
}

export function ComposerDialogs({ open, onClose, ...composer }: ComposerDialogsProps) {
  // A notice can open another conversation below the dialog, which goes on asking the people of this one.
  const [{ conversationKey, draft }] = useState(composer)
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
  // Both requests need a channel to go to. The phone upload needs just the draft, which is why it
  // is handled before this check.
  if (conversationKey === null) return null
  if (open === 'doc-request') return <DocRequestDialog channelSlug={conversationKey} onClose={onClose} />
  // Whatever kind is left lands here, so a new ComposerDialog value needs its own branch above.
  return (
    <AckRequestDialog
      channelSlug={conversationKey}
      initialBody={draft.getState().text}
      onClose={onClose}
      onCreated={() => {
        // The draft's text was offered as the request's body, so it is emptied once the request
        // exists; closing without creating one leaves it alone.
        onClose()
        draft.write('')
      }}
    />
  )
}
