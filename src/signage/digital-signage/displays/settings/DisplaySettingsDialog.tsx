/*
 * Edits one display's settings, or unregisters it. Input goes into a draft stored under the
 * display's id, while the record from the opening stays untouched as the base for comparison.
 * Saving fetches the display again and sends the difference between base, draft and newest record.
 * The draft is ended once the server has accepted the change, or when the user closes the dialog,
 * and then the parent is told. The parent does the closing, the notice and the update of the list.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TagField } from '~/foundation/kit/fields/TagField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { errorMessage } from '~/platform/bridge/errors'
import { AssignmentFields } from '../../pieces/AssignmentFields'
import { NamedOptions } from '../../pieces/NamedOptions'
import { newestOf } from '../../pieces/newest-of'
import type { SignageDisplay } from '../../records'
import { signageApi } from '../../service'
import type { DisplaysData } from '../load-displays'
import { VersionField } from '../versions/VersionField'
import { patchOfDisplay } from './display-edit'
import { OrientationField } from './OrientationField'

interface DisplaySettingsDialogProps {
  display: SignageDisplay
  data: DisplaysData
  onClose(): void
  /**
   * Receives the record that the server returned, not the draft.
   */
  onSaved(display: SignageDisplay): void
  onDeleted(id: string): void
  onError(text: string): void
}

/** Works on what the display and the lists were when it opened; a refresh behind it changes nothing here. */
export function DisplaySettingsDialog({ onClose, onSaved, onDeleted, onError, ...given }: DisplaySettingsDialogProps) {
  // The state has no setter, so the first display and lists stay for the life of the dialog. The
  // callbacks are kept out of it and remain those of the latest render. To edit another display
  // the dialog has to be mounted anew, which the parent brings about by using the id as key.
  const [{ display, data }] = useState(given)
  // The id is part of the key, so a draft for one display cannot turn up in the dialog of another.
  const form = useRecordDraft(`signage-display:${display._id}`, display)
  const { fields: draft, change: set } = form
  // Both actions fail the same way: the parent shows the message, and the dialog stays open.
  const tells = { onFailure: (failure: unknown) => onError(errorMessage(failure)) }

  const save = useAction(async () => {
    // Read right before the update, because the record from the opening may be old by now and a
    // colleague may have saved in between.
    const newest = await newestOf(display, async () => (await signageApi.listDisplays()).items)
    // Say the region was 'A' at opening, the user changed just the name, and a colleague has set
    // the region to 'B'. The patch then carries the name alone, and 'B' stays. Sending the whole
    // draft would put 'A' back.
    const saved = await signageApi.updateDisplay(display._id, patchOfDisplay(display, draft, newest))
    // Comes after the update on purpose. If the request fails, this line is not reached and the
    // typed values are kept for another try.
    form.end()
    onSaved(saved)
  }, tells)
  // Asks before it acts. A declined question returns early, with the display, the draft and the
  // dialog as they were.
  const unregister = useAction(async () => {
    const title = '이 디스플레이 등록을 해제할까요? (기기 자체는 유지)'
    if (!(await askConfirmation({ title, confirmLabel: '등록 해제', variant: 'danger' }))) return
    await signageApi.unregisterDisplay(display._id)
    // The draft belongs to a display that is no longer registered, so it ends here, before the
    // parent removes the card.
    form.end()
    onDeleted(display._id)
  }, tells)
  // Cancelling drops the draft as well, so the next opening starts from the display's own values
  // and not from abandoned input.
  const close = () => {
    form.end()
    onClose()
  }

  return (
    <Modal
      open
      busy={save.isBusy || unregister.isBusy}
      title="디스플레이 설정"
      description={display.name || display.device_id}
      onClose={close}
      bodyClassName="space-y-4"
      footer={
        <>
          <Button variant="plain-danger" className="mr-auto" busy={unregister.isBusy} onClick={() => unregister.run()}>
            등록 해제
          </Button>
          <Button disabled={save.isBusy || unregister.isBusy} onClick={close}>
            취소
          </Button>
          <Button variant="primary" busy={save.isBusy} onClick={() => save.run()}>
            저장
          </Button>
        </>
      }
    >
      <DraftNotice draft={form} />
      <div className="grid grid-cols-2 gap-3">
        <TextField label="이름" value={draft.name} onChange={(event) => set({ name: event.target.value })} />
        <TextField label="위치" value={draft.location} onChange={(event) => set({ location: event.target.value })} />
        <TextField
          label="지역"
          placeholder="예: 수도권"
          list="signage-regions"
          value={draft.region}
          onChange={(event) => set({ region: event.target.value })}
        />
        <datalist id="signage-regions">
          {data.facets.regions.map((region) => (
            <option key={region} value={region} />
          ))}
        </datalist>
        <OrientationField value={draft.orientation} onChange={(orientation) => set({ orientation })} />
      </div>
      <TagField
        label="태그"
        placeholder="태그 입력 후 Enter (예: 로비, 직영)"
        prefix="#"
        value={draft.tags}
        suggest={(typed) => data.facets.tags.filter((tag) => tag.includes(typed.trim()))}
        onChange={(tags) => set({ tags })}
      />
      <SelectField label="그룹" value={draft.group_id ?? ''} onChange={(event) => set({ group_id: event.target.value || null })}>
        <NamedOptions none="(그룹 없음)" items={data.groups} chosen={draft.group_id} />
      </SelectField>
      <FieldGroup label="편성">
        <AssignmentFields
          value={draft.assignment}
          onChange={(assignment) => set({ assignment })}
          playlists={data.playlists}
          schedules={data.schedules}
        />
        {draft.assignment.kind === 'none' && draft.group_id && (
          <p className="mt-1 text-muted text-small">자체 편성이 없으면 소속 그룹 편성을, 활성 캠페인이 있으면 캠페인을 따릅니다.</p>
        )}
      </FieldGroup>
      <FieldGroup label="플레이어 업데이트">
        <div className="grid grid-cols-2 gap-3">
          <SelectField
            label="채널"
            value={draft.channel}
            onChange={(event) => set({ channel: event.target.value === 'canary' ? 'canary' : 'stable' })}
          >
            <option value="stable">stable</option>
            <option value="canary">canary (선도 검증)</option>
          </SelectField>
          <VersionField
            label="버전 고정(핀)"
            none="(채널 따름)"
            versions={data.versions}
            value={draft.pinned_version}
            onChange={(pinned_version) => set({ pinned_version })}
          />
        </div>
        <p className="mt-1 text-muted text-small">
          현재 버전: {display.status?.app_version ?? '미상'}. 핀 설정 시 채널 무시하고 이 버전만 유지(롤백/격리).
        </p>
      </FieldGroup>
    </Modal>
  )
}
