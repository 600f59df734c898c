import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useDraftInMemory } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { Field } from '~/foundation/kit/fields/Field'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import type { PortalDraft, PortalTestResult } from '../gantt-chart/records'
import { createReportPortal, testReportPortalDraft } from '../gantt-chart/service'
import { useNotifiedAction } from '../gantt-chart/use-notified-action'

const blank = { name: '', url: '', isBearer: false, token: '', color: '#6366f1' }

export function AddPortalDialog({ ctx, onClose, onAdded }: { ctx: PluginContext; onClose(): void; onAdded(): void }) {
  // The address may hold a token, too.
  const [portal, setPortal, endDraft] = useDraftInMemory('new-report-portal', blank)
  const { name, url, isBearer, token, color } = portal
  const change = (typed: Partial<typeof portal>) => setPortal((current) => ({ ...current, ...typed }))
  const [tested, setTested] = useState<PortalTestResult>()
  const draft: PortalDraft = isBearer ? { url, auth_mode: 'bearer', token } : { url, auth_mode: 'path' }

  const test = useAction(
    async () => {
      setTested(undefined)
      setTested(await testReportPortalDraft(draft))
    },
    { onFailure: (failure) => setTested({ ok: false, error: errorMessage(failure) }) },
  )
  const add = useNotifiedAction(ctx, async () => {
    await createReportPortal({ ...draft, name: name.trim(), url: url.trim(), color })
    ctx.notify('포털을 추가했습니다 — 초기 동기화가 진행됩니다', 'success')
    onAdded()
    close()
  })
  function close() {
    endDraft()
    onClose()
  }
  const cannotAsk = test.isBusy || add.isBusy || !url.trim()

  return (
    <Modal
      open
      title="리포트포털 추가"
      size={440}
      busy={add.isBusy}
      onClose={close}
      footer={
        <>
          <Button variant="secondary" busy={test.isBusy} disabled={cannotAsk} onClick={() => void test.run()}>
            연결 테스트
          </Button>
          <Button variant="primary" busy={add.isBusy} disabled={cannotAsk || !name.trim()} onClick={() => void add.run()}>
            추가
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-3">
        <TextField
          autoFocus
          label="이름"
          placeholder="예: Corvane 리포트포털"
          value={name}
          onChange={(event) => change({ name: event.target.value })}
        />
        <TextField
          label="피드 URL (붙여넣기 — /docs·/schedule 등 포함 가능)"
          placeholder="https://…/api/integrations/gantt/v1/<token>"
          className="[&_input]:font-mono"
          autoComplete="off"
          spellCheck={false}
          value={url}
          onChange={(event) => change({ url: event.target.value })}
        />
        <div className="grid grid-cols-[1fr_auto] gap-3">
          <SelectField label="인증" value={draft.auth_mode} onChange={(event) => change({ isBearer: event.target.value === 'bearer' })}>
            <option value="path">URL 토큰(path)</option>
            <option value="bearer">Bearer 토큰</option>
          </SelectField>
          <Field label="색">
            {(attributes) => (
              <input
                {...attributes}
                type="color"
                className="block h-8 w-14 cursor-pointer rounded-8 border border-line-strong px-1.5 py-0.5 narrow:h-11"
                value={color}
                onChange={(event) => change({ color: event.target.value })}
              />
            )}
          </Field>
        </div>
        {isBearer && (
          <TextField
            label="Bearer 토큰 (서버에서 AES 봉인)"
            type="password"
            autoComplete="new-password"
            placeholder="토큰"
            value={token}
            onChange={(event) => change({ token: event.target.value })}
          />
        )}
        {tested && (
          <NoticeStrip level={tested.ok ? 'success' : 'error'}>
            {tested.ok ? '연결 정상 — 피드에 접근할 수 있습니다' : `연결 실패: ${tested.error}`}
          </NoticeStrip>
        )}
      </div>
    </Modal>
  )
}
