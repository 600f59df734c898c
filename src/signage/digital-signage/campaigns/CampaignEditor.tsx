/*
 * Edits a new or an existing campaign in a dialog. The fields write into a draft kept under the
 * campaign's id, and saving checks that draft, sends it to the server and only then ends it and
 * tells the caller. An existing campaign is first merged with its newest state, so that changes
 * made elsewhere meanwhile are not overwritten. Failures on this path go to `onError`, and the
 * dialog stays open.
 */
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { DateTimeField } from '~/foundation/kit/date-fields/DateTimeField'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { errorMessage } from '~/platform/bridge/errors'
import { NamedOptions } from '../pieces/NamedOptions'
import { newestOf } from '../pieces/newest-of'
import type { SignageCampaign } from '../records'
import { signageApi } from '../service'
import { bodyOf, draftOf, mergeCampaign, missingIn } from './campaign-draft'
import type { CampaignsData } from './load-campaigns'
import { TargetFields } from './TargetFields'

interface CampaignEditorProps {
  /** None for a new one. */
  campaign: SignageCampaign | undefined
  data: CampaignsData
  onClose(): void
  /**
   * Called once the server has accepted the campaign; closing the dialog and reloading the list
   * are the caller's part.
   */
  onSaved(): void
  onError(text: string): void
}

export function CampaignEditor({ campaign, data, onClose, onSaved, onError }: CampaignEditorProps) {
  // All new campaigns share the key ending in 'new', while each existing one has its own. A new
  // one starts with the first playlist, or with none chosen if there are no playlists.
  const form = useRecordDraft(`signage-campaign:${campaign?._id ?? 'new'}`, draftOf(campaign, data.playlists[0]?._id))
  const { fields: draft, change: set } = form
  const save = useAction(
    async () => {
      requireReadFields()
      const missing = missingIn(draft)
      // Thrown, so that a missing entry is told the same way as a failed request. A name of blanks
      // only ends here with '이름을 입력하세요', and nothing is sent.
      if (missing) throw new Error(missing)
      if (campaign) {
        // The merge needs three states: the campaign as opened, the draft and the newest. If the
        // priority was changed here and the name elsewhere, both changes are sent.
        const newest = await newestOf(campaign, signageApi.listCampaigns)
        await signageApi.updateCampaign(campaign._id, mergeCampaign(campaign, draft, newest))
      } else await signageApi.createCampaign(bodyOf(draft))
      // Has to follow the request: had it failed, this line would not be reached and the draft
      // would live on.
      form.end()
      onSaved()
    },
    { onFailure: (failure) => onError(errorMessage(failure)) },
  )
  return (
    <Modal
      open
      busy={save.isBusy}
      size="lg"
      title={campaign ? '캠페인 편집' : '새 캠페인'}
      onClose={onClose}
      bodyClassName="space-y-4"
      footer={
        <>
          <Button
            disabled={save.isBusy}
            onClick={() => {
              // Cancelling gives the draft up. The dialog's own `onClose` above calls only the
              // caller's, without ending the draft.
              form.end()
              onClose()
            }}
          >
            취소
          </Button>
          <Button variant="primary" busy={save.isBusy} onClick={() => save.run()}>
            저장
          </Button>
        </>
      }
    >
      <DraftNotice draft={form} />
      <TextField
        label="이름"
        autoFocus
        placeholder="예: 6월 신제품 프로모션"
        value={draft.name}
        onChange={(event) => set({ name: event.target.value })}
      />
      <div className="grid grid-cols-2 gap-3 narrow:grid-cols-1">
        <SelectField label="콘텐츠(플레이리스트)" value={draft.playlistId} onChange={(event) => set({ playlistId: event.target.value })}>
          <NamedOptions none="선택…" items={data.playlists} chosen={draft.playlistId} />
        </SelectField>
        <NumberField label="우선순위 (높을수록 우선)" value={draft.priority} onChange={(priority) => set({ priority })} />
        <DateTimeField label="시작 (비우면 즉시)" value={draft.start} onChange={(start) => set({ start })} />
        <DateTimeField label="종료 (비우면 무기한)" value={draft.end} onChange={(end) => set({ end })} />
      </div>
      <TargetFields draft={draft} data={data} onChange={set} />
      <Checkbox label="활성 (체크 해제 시 집행 중지)" checked={draft.enabled} onChange={(enabled) => set({ enabled })} />
    </Modal>
  )
}
