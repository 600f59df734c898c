/*
 * Lets the user edit the text of one received share, look over its files, choose a target and send
 * it all. The text is a draft under shareTextKey, which the parent ends on closing and hands back
 * when another share takes its place. The files with their upload state live in this component, so
 * each share needs a mount of its own. After a successful send the sheet reports it, closes and
 * opens the conversation; after a failure it stays open with text, files and target for another
 * try.
 */
import { Search, Share2 } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { useDraft } from '~/foundation/drafts/use-draft'
import { clamp } from '~/foundation/geometry/clamp'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { SharedFiles } from './SharedFiles'
import { ShareTargetList } from './ShareTargetList'
import { overallPercent, sendSharedContent, toOutgoing } from './send-shared'
import { keyOfTarget, type ShareTarget } from './share-targets'
import type { SharedContent } from './shared-content'

/** What was typed for the share on screen. */
export const shareTextKey = 'share-text'

interface ShareSheetProps {
  open: boolean
  share: SharedContent
  /**
   * Held by the parent, which takes in no new share while this is true.
   */
  isSending: boolean
  onSending(isSending: boolean): void
  onClose(): void
}

/** Sends one share into a channel or to a person. */
export function ShareSheet({ open, share, isSending, onSending, onClose }: ShareSheetProps) {
  const [text, setText] = useDraft(shareTextKey, share.text)
  // Read from the share on mount only; a later change of the prop would not reach this state.
  const [files, setFiles] = useState(() => share.files.map(toOutgoing))
  const [search, setSearch] = useState('')
  const [target, setTarget] = useState<ShareTarget | null>(null)
  const body = text.trim()
  const percent = overallPercent(files)
  // A file is on its way while it has neither an attachment nor an error. Once no such file is
  // left, the button's label changes from the percentage to '보내는 중…'.
  const isUploading = isSending && files.some((file) => !file.attachment && !file.error)

  const { run, error } = useAction(
    async (target: ShareTarget) => {
      // Each change is merged into the file with the same path, starting from the latest list, so
      // that quick reports in a row do not overwrite each other. Attachments kept this way let a
      // retry upload only what is still missing.
      await sendSharedContent(target, body, files, (path, change) =>
        setFiles((all) => all.map((file) => (file.path === path ? { ...file, ...change } : file))),
      )
      toast(`${target.label}에 보냈습니다.`, 'info', { title: '공유 완료' })
      onClose()
      openConversation(keyOfTarget(target))
    },
    { inline: true, errorText: (failure) => errorMessage(failure, '전송에 실패했습니다.') },
  )
  async function send() {
    // A file without text is enough, and so is text without a file. Text of blanks alone trims to
    // an empty body and needs a file beside it.
    if (isSending || !target || (!body && !files.length)) return
    onSending(true)
    await run(target)
    // Reached after a failure too, as useAction puts that into `error`; this makes the fields and
    // the button usable again.
    onSending(false)
  }

  const sendLabel = isUploading ? `업로드 중 ${percent}%` : '보내는 중…'
  return (
    <Modal
      open={open}
      onClose={() => !isSending && onClose()}
      closeOnBackdrop={false}
      icon={<Share2 size={18} />}
      title="공유 받기"
      description="받은 콘텐츠를 보낼 채널이나 대화를 선택하세요."
      footer={
        <>
          {isUploading && <ProgressBar label="업로드" value={percent} className="flex-1" />}
          <Button disabled={isSending} onClick={onClose}>
            취소
          </Button>
          <Button variant="primary" busy={isSending} disabled={!target || (!body && !files.length)} onClick={() => void send()}>
            {isSending ? sendLabel : '보내기'}
          </Button>
        </>
      }
    >
      <fieldset disabled={isSending} className="grid gap-3">
        <TextArea
          aria-label="함께 보낼 메시지"
          placeholder="함께 보낼 메시지 (선택)"
          rows={clamp(text.split('\n').length, 2, 4)}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
        <SharedFiles files={files} oversize={share.skipped_oversize} overcount={share.skipped_overcount} />
        <TextField
          aria-label="채널·이름 검색"
          placeholder="채널·이름 검색"
          startElement={<Search size={16} />}
          value={search}
          onChange={(event) => {
            setSearch(event.target.value)
            // Nothing goes to somebody whom the list may no longer show.
            setTarget(null)
          }}
        />
        <ShareTargetList search={search} chosen={target} onChoose={setTarget} />
        {error && (
          <p role="alert" className="text-rose-700 text-small">
            {error}
          </p>
        )}
      </fieldset>
    </Modal>
  )
}
