/*
 * Collects the title, audience, due time and file rules of a document request and posts it to one
 * conversation. The form lives in a draft keyed by that conversation, and each field merges its
 * change into it. Posting checks the fields and the people search first, then sends what
 * docRequestOf makes of the form, ends the draft, tells the caller and closes. A failure on the
 * way leaves the dialog open.
 */
import { FileUp } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { RadioGroup } from '~/foundation/kit/choices/RadioGroup'
import { toggled } from '~/foundation/kit/choices/toggled'
import { DateTimeField } from '~/foundation/kit/date-fields/DateTimeField'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { createSearches, unpickedWarning } from '~/foundation/pickers/unpicked'
import { toast } from '~/foundation/toast/toast'
import { fieldOf } from '~/platform/bridge/json-fields'
import { type DocRequestDetail, readDocRequestDetail } from '~/platform/bridge/tool-records/request-cards'
import { RosterCandidateList } from '../roster/RosterCandidateList'
import { useAckRosterPreview } from '../roster/use-ack-roster-preview'
import { canPost, type DocRequestForm, docRequestOf, emptyDocRequestForm, mostFiles } from './doc-request-form'

/**
 * The values are the request's modes as the form stores them; the constant assertion keeps them as
 * literals, so the radio group's value fits the form's type.
 */
const modes = [
  { value: 'assigned', label: '지정 대상자' },
  { value: 'open', label: '채널 전원(자유 제출)' },
] as const

/**
 * The created request sits under "request" in the answer.
 */
const readCreated = fieldOf('request', readDocRequestDetail)

interface DocRequestDialogProps {
  /** The conversation that is asked: a slug, or "dm:" and the peer's tag. */
  channelSlug: string
  /**
   * Called after a successful post, on cancel and when the modal itself is closed.
   */
  onClose(): void
  /**
   * Called before onClose. The request may be undefined, so a caller can't count on having its
   * details.
   */
  onCreated?(request: DocRequestDetail | undefined): void
}

/** Asks the people of a conversation to hand in documents. Closes itself after success; the server posts the card. */
export function DocRequestDialog({ channelSlug, onClose, onCreated }: DocRequestDialogProps) {
  // Loaded in both modes, so the candidates need no new load when the user switches back to
  // assigned people.
  const roster = useAckRosterPreview(channelSlug)
  // The conversation is part of the key, so an unfinished request for one channel doesn't turn up
  // in another.
  const [form, setForm, endForm, notice] = useDraft(`doc-request:${channelSlug}`, emptyDocRequestForm)
  // Merges into the form as held at that moment and not as last rendered, so two changes in a row
  // don't undo each other.
  const change = (changes: Partial<DocRequestForm>) => setForm((held) => ({ ...held, ...changes }))
  // Passing the function itself makes React call it on the first render only, so the same record
  // of searches serves the dialog as long as it is open.
  const [searches] = useState(createSearches)
  const post = useAction(
    async () => {
      // The result isn't looked at, so this check can stop the post only by throwing. It has to
      // come before the request is sent.
      requireReadFields()
      // Text typed into the people search without picking somebody would otherwise be lost
      // silently. With a warning the action returns here, and the form and dialog stay as they
      // are.
      const warning = unpickedWarning(searches.unpicked())
      if (warning) return toast(warning, 'warn')
      const answer = await api.docRequests.create(docRequestOf(channelSlug, form))
      // Comes after the awaited call, so a failed post keeps what was typed. Ending the draft
      // earlier would lose the form on an error.
      endForm()
      toast('문서 제출 요청을 게시했습니다', 'success', { title: '문서 요청' })
      // The caller hears of the request while the dialog is still there; closing comes last.
      onCreated?.(readCreated(answer))
      onClose()
    },
    { errorTitle: '요청 생성 실패' },
  )

  return (
    <Modal
      open
      size="lg"
      closeOnBackdrop={false}
      busy={post.isBusy}
      onClose={onClose}
      icon={<FileUp size={18} />}
      title="문서 제출 요청"
      description="대상자에게 문서를 제출받는 카드를 채널에 올립니다."
      footer={
        <>
          <Button
            disabled={post.isBusy}
            onClick={() => {
              // Cancel gives up the draft. Closing the modal by its own control calls onClose
              // alone and doesn't end the draft here.
              endForm()
              onClose()
            }}
          >
            취소
          </Button>
          <Button variant="primary" busy={post.isBusy} disabled={!canPost(form)} onClick={() => void post.run()}>
            요청 게시
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-3">
        <DraftNotice draft={notice} />
        <TextField
          autoFocus
          label="제목"
          placeholder="예: 2026년 1분기 경비 정산서"
          maxLength={300}
          value={form.title}
          onChange={(event) => change({ title: event.target.value })}
        />
        <TextArea
          label="설명 / 지침 (선택)"
          placeholder="제출 방법·형식 안내를 적어주세요."
          rows={2}
          maxLength={4000}
          value={form.description}
          onChange={(event) => change({ description: event.target.value })}
        />
        <RadioGroup
          inline
          label="제출 대상"
          options={modes}
          value={form.mode}
          onChange={(mode) => {
            // The search goes with the list.
            searches.note('assignee', '')
            // The picked assignees stay in the form, so switching to open and back brings them up
            // again. docRequestOf leaves them out of an open request.
            change({ mode })
          }}
        />
        {form.mode === 'assigned' ? (
          <FieldGroup label={`대상자 (${form.assignees.length}명 선택)`}>
            <RosterCandidateList
              {...roster}
              errorText="대상자 목록을 불러오지 못했습니다. 잠시 후 다시 시도하세요."
              emptyText="제출을 요청할 수 있는 직원이 없습니다."
              selected={new Set(form.assignees)}
              onToggle={(tag) => change({ assignees: toggled(form.assignees, tag) })}
              onType={(text) => searches.note('assignee', text)}
            />
          </FieldGroup>
        ) : (
          <NoticeStrip>채널의 재직 직원 누구나 제출할 수 있습니다. 봇·테스트 등 비직원 계정은 제출 대상이 아닙니다.</NoticeStrip>
        )}
        <div className="grid grid-cols-[3fr_2fr] gap-3 *:min-w-0">
          <DateTimeField label="마감일 (선택)" defaultTime="18:00" value={form.due} onChange={(due) => change({ due })} />
          <NumberField label="1인 최대 파일 수" max={mostFiles} value={form.maxFiles} onChange={(maxFiles) => change({ maxFiles })} />
        </div>
        <TextField
          label="허용 형식 (선택, 쉼표로 구분 — 예: pdf, hwp, xlsx)"
          placeholder="비워두면 모든 첨부 형식 허용"
          value={form.kinds}
          onChange={(event) => change({ kinds: event.target.value })}
        />
        <Checkbox label="1인당 여러 파일 제출 허용" checked={form.allowMultiple} onChange={(allowMultiple) => change({ allowMultiple })} />
      </div>
    </Modal>
  )
}
