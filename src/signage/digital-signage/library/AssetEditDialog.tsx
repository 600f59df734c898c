import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { ConfirmButton } from '~/foundation/kit/dialogs/ConfirmButton'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextField } from '~/foundation/kit/fields/TextField'
import { errorMessage } from '~/platform/bridge/errors'
import { newestOf } from '../pieces/newest-of'
import type { SignageAsset } from '../records'
import { signageApi } from '../service'
import { mergeAsset, textsOfAsset } from './asset-edit'

interface AssetEditDialogProps {
  asset: SignageAsset
  onClose(): void
  onSaved(asset: SignageAsset): void
  onError(text: string): void
}

export function AssetEditDialog({ asset, onClose, onSaved, onError }: AssetEditDialogProps) {
  const form = useRecordDraft(`signage-asset:${asset._id}`, textsOfAsset(asset))
  const { fields: texts, change: type } = form
  const save = useAction(
    async () => {
      const newest = await newestOf(asset, signageApi.listAssets)
      const saved = await signageApi.updateAsset(asset._id, mergeAsset(asset, texts, newest))
      form.end()
      onSaved(saved)
    },
    { onFailure: (failure) => onError(errorMessage(failure)) },
  )
  const close = () => {
    form.end()
    onClose()
  }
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
      <DraftNotice draft={form} />
      <TextField label="제목" autoFocus value={texts.title} onChange={(event) => type({ title: event.target.value })} />
      {asset.type === 'image' && (
        <TextField
          label="기본 노출시간(초)"
          hint="플레이리스트에 추가할 때의 기본값입니다."
          type="text"
          inputMode="numeric"
          value={texts.dwell}
          onChange={(event) => type({ dwell: event.target.value })}
        />
      )}
      <TextField
        label="태그(쉼표 구분)"
        placeholder="예: 프로모션, 안전, 신제품"
        value={texts.tags}
        onChange={(event) => type({ tags: event.target.value })}
      />
    </Modal>
  )
}
