/*
 * Edits the title, the tags and, for images, the default display time of an asset. The fields live
 * in a draft of their own until they are saved or the dialog is closed. Saving fetches the newest
 * record, merges the changes into it and passes the server's answer to onSaved.
 */
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { ConfirmButton } from '~/foundation/kit/dialogs/ConfirmButton'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { errorMessage } from '~/platform/bridge/errors'
import { newestOf } from '../pieces/newest-of'
import type { SignageAsset } from '../records'
import { signageApi } from '../service'
import { dwellOf, formOfAsset, mergeAsset } from './asset-edit'

interface AssetEditDialogProps {
  asset: SignageAsset
  onClose(): void
  onSaved(asset: SignageAsset): void
  onError(text: string): void
}

export function AssetEditDialog({ asset, onClose, onSaved, onError }: AssetEditDialogProps) {
  // The id in the key keeps the drafts of different assets apart.
  const draft = useRecordDraft(`signage-asset:${asset._id}`, formOfAsset(asset))
  const { fields: form, change } = draft
  const save = useAction(
    async () => {
      // Stands before the requests, so that nothing is sent if it throws; onFailure then tells the
      // reason.
      requireReadFields()
      // Someone else may have changed the asset since it was opened. With a title changed there
      // and tags changed here, the merge keeps both.
      const newest = await newestOf(asset, signageApi.listAssets)
      const saved = await signageApi.updateAsset(asset._id, mergeAsset(asset, form, newest))
      // Reached only after the update succeeded; a failed one leaves the draft and the dialog as
      // they are.
      draft.end()
      onSaved(saved)
    },
    { onFailure: (failure) => onError(errorMessage(failure)) },
  )
  // Both the cancel button and the modal's own closing come through here, so either way the draft
  // is given up.
  const close = () => {
    draft.end()
    onClose()
  }
  // An emptied display time stays null, so that a new one can be typed, and the old value is kept
  // on saving. Typed numbers pass dwellOf: 2.7 becomes 2, and 0 falls back to the time before it.
  return (
    <Modal
      open
      busy={save.isBusy}
      title="콘텐츠 편집"
      onClose={close}
      bodyClassName="space-y-3"
      footer={
        <>
          <Button disabled={save.isBusy} onClick={close}>
            취소
          </Button>
          <ConfirmButton variant="primary" busy={save.isBusy} onConfirm={() => save.run()}>
            저장
          </ConfirmButton>
        </>
      }
    >
      <DraftNotice draft={draft} />
      <TextField label="제목" autoFocus value={form.title} onChange={(event) => change({ title: event.target.value })} />
      {asset.type === 'image' && (
        <NumberField
          label="기본 노출시간(초)"
          hint="플레이리스트에 추가할 때의 기본값입니다."
          unit="초"
          decimals={2}
          value={form.dwell}
          onChange={(seconds) => change({ dwell: seconds === null ? null : dwellOf(form.dwell ?? asset.default_dwell_sec, seconds) })}
        />
      )}
      <TextField
        label="태그(쉼표 구분)"
        placeholder="예: 프로모션, 안전, 신제품"
        value={form.tags}
        onChange={(event) => change({ tags: event.target.value })}
      />
    </Modal>
  )
}
