import { Plus, Wand } from 'lucide-react'
import { useState } from 'react'
import { Refusal, useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { Button } from '~/foundation/kit/buttons/Button'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { useEscape } from '~/foundation/kit/layers/keys'
import { DetailPanel, DetailSection } from '~/foundation/kit/page/DetailPanel'
import { toast } from '~/foundation/toast/toast'
import type { SaveOutcome } from '../store/cameras'
import { type CameraRecord, randomShortId } from '../store/records'
import { CameraTextField } from './CameraTextField'
import { StreamListEditor } from './StreamListEditor'
import { useCameraDraft } from './use-camera-draft'
import { VendorPresetPanel } from './VendorPresetPanel'

interface CameraEditorProps {
  /** What is typed reaches the store only when it is saved. */
  camera: CameraRecord
  /** The camera's id, or what a new one was opened with. */
  draftKey: string
  onCancel(): void
  onSave(camera: CameraRecord): Promise<SaveOutcome>
}

export function CameraEditor({ camera, draftKey, onCancel, onSave }: CameraEditorProps) {
  const draft = useCameraDraft(draftKey, camera)
  const { change, changeStreams, isChanged } = draft
  const [isPresetOpen, setPresetOpen] = useState(false)
  const cancel = () => {
    draft.end()
    onCancel()
  }

  const save = useAction(
    async () => {
      requireReadFields()
      const outcome = await onSave(draft.camera)
      if (!outcome.ok) throw new Refusal(outcome.errors.join('\n') || '저장 실패', '저장하지 못했습니다')
      draft.endSaved()
      toast(`'${draft.camera.name}' 저장됨`, 'success')
    },
    { errorTitle: '저장 중 오류' },
  )
  const leave = useAction(async () => {
    if (save.isBusy) return
    if (!isChanged || (await askConfirmation({ title: '저장하지 않은 변경이 있습니다. 닫을까요?' }))) cancel()
  })
  useEscape(isChanged, () => void leave.run())
  const addStream = () =>
    changeStreams((streams) => [
      ...streams,
      { id: randomShortId(), label: `Stream ${streams.length + 1}`, protocol: 'rtsp', url: '', transport: 'tcp' },
    ])

  const { name, vendor, location, note, username, password, streams } = draft.camera
  return (
    <DetailPanel
      label={camera.name ? `${camera.name} 편집` : '새 카메라'}
      onClose={() => void leave.run()}
      // Not in the footer, where the notice of what is missing would cover them.
      actions={
        <>
          <Button className="mr-1.5" disabled={save.isBusy} onClick={cancel}>
            취소
          </Button>
          <Button variant="primary" className="mr-1" busy={save.isBusy} onClick={() => void save.run()}>
            {save.isBusy ? '저장 중…' : '저장'}
          </Button>
        </>
      }
    >
      <DraftNotice draft={draft.notice} className="m-4 mb-0" />
      <DetailSection title="기본 정보">
        <div className="grid grid-cols-[repeat(auto-fit,minmax(220px,1fr))] gap-3">
          <CameraTextField
            caption="이름"
            required
            placeholder="예: 정문 카메라"
            value={name}
            onChange={(value) => change({ name: value })}
          />
          <CameraTextField
            caption="제조사"
            placeholder="Axis / Hikvision / Dahua …"
            value={vendor}
            onChange={(value) => change({ vendor: value })}
          />
          <CameraTextField
            caption="위치"
            placeholder="회의실 / 정문 / 옥상 …"
            value={location}
            onChange={(value) => change({ location: value })}
          />
          <CameraTextField caption="메모" placeholder="설치 메모, 운영 정보…" value={note} onChange={(value) => change({ note: value })} />
        </div>
      </DetailSection>
      <DetailSection title="인증 (카메라 RTSP/HTTP 로그인)">
        <div className="grid grid-cols-[repeat(auto-fit,minmax(220px,1fr))] gap-3">
          <CameraTextField caption="사용자" placeholder="admin / root" value={username} onChange={(value) => change({ username: value })} />
          <CameraTextField
            caption="비밀번호"
            type="password"
            autoComplete="new-password"
            placeholder="••••••••"
            value={password}
            onChange={draft.changePassword}
          />
        </div>
        <p className="mt-2 text-muted text-small">stream URL 에 자동 적용됩니다. URL 안에 이미 user:pass@ 가 있으면 그대로 사용합니다.</p>
        <Button
          variant="plain"
          className="-ml-3 mt-2"
          icon={<Wand size={14} />}
          aria-expanded={isPresetOpen}
          onClick={() => setPresetOpen(!isPresetOpen)}
        >
          벤더 프리셋으로 stream URL 자동 생성
        </Button>
        {isPresetOpen && (
          <VendorPresetPanel
            onApply={(presetVendor, presetStreams) => {
              change({ vendor: presetVendor })
              changeStreams(() => presetStreams)
              setPresetOpen(false)
            }}
          />
        )}
      </DetailSection>
      <DetailSection
        title={`스트림 프로파일 (${streams.length})`}
        action={
          <Button size="small" icon={<Plus size={14} />} onClick={addStream}>
            스트림 추가
          </Button>
        }
      >
        <ul aria-label="스트림 프로파일" className="space-y-3">
          {streams.map((stream) => (
            <li key={stream.id}>
              <StreamListEditor
                stream={stream}
                username={username}
                password={password}
                onChange={(changes) =>
                  changeStreams((all) => all.map((other) => (other.id === stream.id ? { ...other, ...changes } : other)))
                }
                onRemove={streams.length > 1 ? () => changeStreams((all) => all.filter(({ id }) => id !== stream.id)) : undefined}
              />
            </li>
          ))}
        </ul>
      </DetailSection>
    </DetailPanel>
  )
}
