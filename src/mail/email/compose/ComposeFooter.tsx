/*
 * Lays out the buttons below a mail being written and keeps no state of its own. What is busy,
 * disabled or shown follows from the session's state, and clicks go to the session or to the
 * caller's callbacks. Sending is left to `onSend`, while deleting the draft and cancelling also
 * close the window from here.
 */
import { Paperclip, Send } from 'lucide-react'
import { chooseFiles } from '~/foundation/files/choose-files'
import { Button } from '~/foundation/kit/buttons/Button'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { hasContent } from './session/form'
import type { ComposeSession } from './session/session'
import type { ComposeState } from './session/state'

interface ComposeFooterProps {
  session: ComposeSession
  state: ComposeState
  onSend(): void
  onClose(): void
}

export function ComposeFooter({ session, state, onSend, onClose }: ComposeFooterProps) {
  const { form, phase, uploading, draftId } = state
  // Chosen files take the same way into the session as files dropped on the window.
  const attach = async () => session.addFiles(await chooseFiles({ multiple: true }))
  // The window closes after the deletion has gone through; if that rejects, `onClose` isn't
  // reached and the mail stays open.
  const deleteDraft = async () => {
    await session.deleteDraft()
    onClose()
  }
  // The session has to hear of it before the window closes, since closing by itself saves what was
  // changed.
  const cancel = () => {
    session.giveUp()
    onClose()
  }
  // Uploads hold back sending, but not saving or cancelling. Deleting is offered once the mail has
  // a draft id and needs the phase 'writing', whereas cancelling is blocked just while the mail is
  // being sent. An account without a drafts folder gets another tooltip on the save button, as the
  // draft then stays on this device.
  return (
    <footer
      ref={keepClearOfCorner}
      className="sticky bottom-0 flex min-h-14 shrink-0 flex-wrap items-center gap-2 border-line border-t bg-sheet px-4 py-2.5 narrow:gap-1 narrow:px-2 narrow:py-1.5 narrow:*:px-2.5!"
    >
      <Button
        variant="primary"
        icon={<Send size={14} />}
        {...tooltip('보내기 (⌘/Ctrl+Enter)')}
        busy={phase === 'sending'}
        disabled={uploading}
        onClick={onSend}
      >
        보내기
      </Button>
      <Button
        icon={<Paperclip size={14} />}
        {...tooltip('파일 첨부 (10MB 초과는 자동으로 다운로드 링크)')}
        busy={uploading}
        onClick={attach}
      >
        첨부
      </Button>
      <Button
        variant="plain"
        {...tooltip(session.account.special.drafts ? '임시보관함에 저장' : '이 기기에 저장 · ‘새 메일’을 누르면 이어서 쓸 수 있습니다')}
        className="mr-auto"
        disabled={!hasContent(form)}
        onClick={session.saveDraft}
      >
        임시저장
      </Button>
      {draftId && (
        <Button variant="plain-danger" {...tooltip('임시보관 삭제')} disabled={phase !== 'writing'} onClick={deleteDraft}>
          삭제
        </Button>
      )}
      <Button variant="plain" disabled={phase === 'sending'} onClick={cancel}>
        취소
      </Button>
    </footer>
  )
}
