/*
 * Takes a signature for one notice, but only for the wording that the reader has scrolled through.
 * Each press of the button reads the notice again: if what the signer sees is unchanged, the
 * signature is sent, otherwise the new version is shown and must be read to its end first. The
 * versions list, versionsRead and the typed text together decide whether a signature exists, and
 * without one the button is disabled.
 */
import { FilePen, PenLine } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { isSame } from '~/foundation/edits/changed-fields'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { TextField } from '~/foundation/kit/fields/TextField'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { AckRequestDetail } from '~/platform/bridge/tool-records/request-cards'
import { getAckRequest, noticeChanged } from '../service'
import { NoticeText } from './NoticeText'
import { signErrorText } from './sign-error-text'
import { signatureOf } from './signature'

interface SignNoticeDialogProps {
  detail: AckRequestDetail
  onClose(): void
  /** Leaves the closing to the caller. */
  onSigned(): void
}

/** A failure counts as no PIN: the server decides what becomes of the one that is sent. */
const askHasPin = () =>
  api.ackRequests.pinStatus().then(
    (answer) => Boolean(answer?.has_pin),
    () => false,
  )

/** Why there is nothing to sign any more. */
function endOf({ status, my_ack }: AckRequestDetail): string | undefined {
  // Signed is tested before closed, so a closed notice that the user has signed reads as signed.
  // An acknowledgement whose content_valid is false doesn't count, which leaves a notice open to a
  // second signature after its content has changed.
  if (my_ack?.content_valid) return '이미 서명한 공지입니다.'
  if (status === 'closed') return '마감된 공지입니다.'
}

/** What a signer sees and answers to. */
const shownOf = (notice: AckRequestDetail) => [notice.title, notice.body, notice.signature_mode, endOf(notice)]

/** Shows a notice in full and, once it has been read to its end, takes the reader's signature. */
export function SignNoticeDialog({ detail, onClose, onSigned }: SignNoticeDialogProps) {
  // As it was opened, and as it was found at each press since.
  const [versions, setVersions] = useState([detail])
  // The number of versions there were when the text last reported its end. With one version read
  // this is 1; when a second arrives, versions.length is 2, the two differ, and isRead is false
  // until the new text reports its own end.
  const [versionsRead, setVersionsRead] = useState(0)
  const notice = versions.at(-1) ?? detail
  const mode = notice.signature_mode
  const end = endOf(notice)
  const isRead = versionsRead === versions.length && !end
  const [typed, setTyped] = useState('')
  const [error, setError] = useState<string>()
  const hasPin = useLoad(mode === 'pin' ? 'signing PIN' : null, askHasPin)
  // Undefined while the text is unread, the notice has ended or the typed PIN or name won't do.
  // The button and sign both go by this one value.
  const signature = isRead ? signatureOf(mode, typed) : undefined

  const sign = useAction(
    async () => {
      // Enter in the field runs this even while the button is disabled, so a PIN of three digits
      // has to be stopped here.
      if (!signature) return
      setError(undefined)
      const current = await getAckRequest(notice.id)
      // Compares title, body, mode and ending, not the whole record, so a change to other fields
      // doesn't send the reader back. A notice that was signed elsewhere meanwhile differs in its
      // ending: it is shown with that news and not signed again.
      if (isSame(shownOf(current), shownOf(notice))) {
        await api.ackRequests.sign(notice.id, signature)
        onSigned()
      } else {
        // The new length is also the key of NoticeText, which therefore mounts afresh, scrolled to
        // the top and with its end not yet seen. A text short enough to need no scrolling reports
        // its end on mounting.
        setVersions([...versions, current])
        // Text typed as a PIN must not turn up in the unmasked name field. Under the same mode it
        // is kept, ready for when the new version has been read.
        if (current.signature_mode !== mode) setTyped('')
      }
      // Reached after a signature as well as after a found change, since the list is out of date
      // in both cases. A failed read or signature throws before this and sends nothing.
      noticeChanged.send(notice.id)
    },
    { onFailure: (failure) => setError(signErrorText(failure)) },
  )
  const resetPin = useAction(
    async () => {
      // Before the answer, by which time the new PIN may be typed.
      setTyped('')
      await api.ackRequests.resetPin()
      // Turns the label to the first-time wording and removes the reset button, without another
      // call to pinStatus.
      hasPin.setData(false)
      setError(undefined)
    },
    { onFailure: (failure) => setError(signErrorText(failure, 'PIN 재설정에 실패했습니다.')) },
  )

  // An ending outranks the news of a change, as there is no point in asking for another reading of
  // what can't be signed. With a single version and no ending this is false, and no strip is
  // shown.
  const news = end ?? (versions.length > 1 && '그사이 공지가 바뀌었습니다. 끝까지 다시 읽은 뒤 서명하세요.')
  const field: ComponentProps<typeof TextField> = {
    autoFocus: true,
    autoComplete: 'off',
    value: typed,
    onChange: (event) => setTyped(event.target.value),
    onKeyDown: (event) => {
      if (isEnter(event)) void sign.run()
    },
  }
  return (
    <Modal
      open
      size="lg"
      busy={sign.isBusy}
      onClose={onClose}
      icon={<FilePen size={18} />}
      title={notice.title}
      bodyClassName="flex flex-col gap-3"
      footer={
        <Button variant="primary" icon={<PenLine size={14} />} busy={sign.isBusy} disabled={!signature} onClick={() => void sign.run()}>
          확인했습니다 · 서명
        </Button>
      }
    >
      {news && <NoticeStrip level="warn">{news}</NoticeStrip>}
      <NoticeText key={versions.length} text={notice.body} onReadToEnd={() => setVersionsRead(versions.length)} />
      <div className="flex shrink-0 flex-col gap-2">
        {!isRead && !end && <NoticeStrip>아래까지 모두 읽으면 서명할 수 있습니다.</NoticeStrip>}
        {isRead && mode === 'pin' && (
          <div className="flex items-end gap-2">
            <TextField
              {...field}
              type="password"
              inputMode="numeric"
              label={hasPin.data === false ? '서명 PIN (최초 — 입력한 PIN이 서명 PIN으로 등록됩니다)' : '서명 PIN'}
              placeholder="4자리 이상"
              className="min-w-0 flex-1"
            />
            {hasPin.data && (
              <Button variant="plain" busy={resetPin.isBusy} onClick={() => void resetPin.run()}>
                PIN을 잊으셨나요?
              </Button>
            )}
          </div>
        )}
        {isRead && mode === 'name' && <TextField {...field} aria-label="서명할 이름" placeholder="서명할 이름을 입력" />}
        {error && <ErrorStrip text={error} />}
        <p className="text-muted text-small">서명은 이 공지 내용에 봉인됩니다. 서명 후 내용이 바뀌면 다시 서명해야 합니다.</p>
      </div>
    </Modal>
  )
}
