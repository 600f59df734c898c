/*
 * Lets somebody write a notice, choose how and by whom it is to be signed, and send the request.
 * The whole input is one form object held by `useDraft`, and the chosen signers, the fault and the
 * request sent are derived from it together with the loaded roster. Sending goes through a fixed
 * order: check for a fault, create the request, end the draft, tell the caller. A failure stops
 * that order where it happens.
 */
import { FilePen, Send } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { draftKeys, readDraft } from '~/foundation/drafts/drafts'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { RadioGroup } from '~/foundation/kit/choices/RadioGroup'
import { toggled } from '~/foundation/kit/choices/toggled'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { RosterCandidateList } from '../roster/RosterCandidateList'
import { useAckRosterPreview } from '../roster/use-ack-roster-preview'
import { type AckRequestForm, ackRequestFormOf, ackRequestOf, faultOf, signersOf } from './ack-request-form'

/**
 * The values go to the server as `signature_mode`. A new form begins with `pin`.
 */
const modes = [
  { value: 'pin', label: 'PIN 서명' },
  { value: 'name', label: '이름 서명' },
  { value: 'simple', label: '간단 확인' },
] as const

interface AckRequestDialogProps {
  /** The conversation that is asked: a slug, or "dm:" and the peer's tag. */
  channelSlug: string
  /** Becomes the notice to be signed, its first line the title. */
  initialBody?: string
  onClose(): void
  /** Leaves the closing to the caller. */
  onCreated(): void
}

/** A text finds the form again that was begun with it; without one, the conversation's newest kept form goes on. */
function draftKeyOf(channelSlug: string, { openedWith }: AckRequestForm): string {
  // One conversation can hold several drafts, whose keys differ in the time at the end.
  const keyStart = `ack-request:${channelSlug}:`
  // Without an opening text any draft of the conversation will do. With one, the draft must have
  // begun with the same text, so a half-written notice isn't offered for another message.
  const isMeant = (key: string) => !openedWith || fieldsOf(readDraft(key)).openedWith === openedWith
  // The times have the same number of digits, so sorting the keys as text also sorts them by age,
  // and `findLast` takes the newest that fits. If none fits, the present time makes a new key.
  return draftKeys(keyStart).sort().findLast(isMeant) ?? keyStart + Date.now()
}

/** Asks the people of a conversation to read a notice and sign it. The server posts the card. */
export function AckRequestDialog({ channelSlug, initialBody, onClose, onCreated }: AckRequestDialogProps) {
  const roster = useAckRosterPreview(channelSlug)
  // Worked out on the first render and then kept: another `initialBody` given to the open dialog
  // doesn't replace what has been typed.
  const [begun] = useState(() => ackRequestFormOf(initialBody))
  // Kept in state because a new key contains the time. Worked out on each render, it could change
  // under the form and part it from its draft.
  const [draftKey] = useState(() => draftKeyOf(channelSlug, begun))
  const [form, setForm, endForm, notice] = useDraft(draftKey, begun)
  // Merges into the form as held at that moment, so two changes in quick succession don't undo one
  // another.
  const change = (changes: Partial<AckRequestForm>) => setForm((held) => ({ ...held, ...changes }))
  // While `form.signers` is null this is everybody eligible. The first tick starts from this list:
  // taking b out of a, b and c stores a and c, and from then on the stored choice counts.
  const signers = signersOf(form, roster.candidates)
  // A roster that is missing is no fault as long as nobody has been chosen by hand, so the request
  // can be sent even if the preview failed. The title is needed in either case.
  const fault = faultOf(form, roster.candidates)
  const send = useAction(
    async () => {
      // The send button is disabled while there is a fault. This holds the same rule for the
      // action itself and puts the reason in the strip above the buttons.
      if (fault) throw new Error(fault)
      await api.ackRequests.create(ackRequestOf(channelSlug, form, roster.candidates))
      // Comes after the server has accepted the request. If the creation is refused, this isn't
      // reached and the form remains for another try.
      endForm()
      toast('확인·서명 요청을 보냈습니다', 'success')
      onCreated()
    },
    { inline: true, errorText: (failure) => errorMessage(failure, '요청 생성에 실패했습니다.') },
  )

  return (
    <Modal
      open
      size="lg"
      busy={send.isBusy}
      onClose={onClose}
      icon={<FilePen size={18} />}
      title="필독 확인·서명 요청"
      footer={
        <div className="flex min-w-0 flex-1 flex-col gap-2">
          {send.error && <ErrorStrip text={send.error} />}
          <div className="flex justify-end gap-2">
            <Button
              disabled={send.isBusy}
              onClick={() => {
                // Cancelling gives the draft up. Closing by way of the modal calls `onClose` alone
                // and doesn't end it.
                endForm()
                onClose()
              }}
            >
              취소
            </Button>
            <Button
              variant="primary"
              icon={<Send size={14} />}
              busy={send.isBusy}
              disabled={fault !== undefined}
              onClick={() => void send.run()}
            >
              확인·서명 요청 보내기
            </Button>
          </div>
        </div>
      }
    >
      <div className="flex flex-col gap-3">
        <DraftNotice draft={notice} />
        <TextField
          autoFocus
          label="제목"
          placeholder="예: 보안 서약서 / 사내 규정 변경 공지"
          value={form.title}
          onChange={(event) => change({ title: event.target.value })}
        />
        <TextArea
          label="본문(읽고 서명할 내용)"
          placeholder="확인·서명받을 내용을 입력하세요."
          rows={6}
          value={form.body}
          onChange={(event) => change({ body: event.target.value })}
        />
        <RadioGroup inline label="서명 방식" options={modes} value={form.mode} onChange={(mode) => change({ mode })} />
        <FieldGroup label={roster.candidates || form.signers ? `서명 대상 · ${signers.length}명 선택` : '서명 대상'}>
          <RosterCandidateList
            {...roster}
            errorText={`대상자 미리보기를 못 불러와 ${form.signers ? '앞서 선택한 대상에게' : '채널 직원 전원에게'} 보냅니다.`}
            emptyText="서명 가능한 직원이 없습니다."
            selected={new Set(signers)}
            onToggle={(tag) => change({ signers: toggled(signers, tag) })}
            reasons={new Map(Object.entries(form.reasons))}
            onReasonChange={(tag, reason) => change({ reasons: { ...form.reasons, [tag]: reason } })}
          />
          <p className="mt-1 text-muted text-small">각자 전문을 읽고 서명해야 본인 목록에서 사라집니다.</p>
        </FieldGroup>
      </div>
    </Modal>
  )
}
