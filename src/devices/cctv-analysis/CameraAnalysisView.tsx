import { Camera, Plus, ScanSearch, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { PageBody } from '~/foundation/kit/page/Page'
import { Loading } from '~/foundation/kit/states/Loading'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import type { PluginContext } from '~/foundation/plugins/context'
import { AnalysisEmptyState } from './AnalysisMarks'
import { AnalysisResultTable } from './AnalysisResultTable'
import { CameraForm, type CameraInput, endCameraForm } from './CameraForm'
import { type CctvCamera, changeCctvCameras, loadCctvCameras } from './camera-list'
import { useAnalysis } from './use-analysis'

export function CameraAnalysisView({ ctx: { notify } }: { ctx: PluginContext }) {
  const list = useLoad('cameras', loadCctvCameras, {
    onLoaded([first]) {
      if (first) setSelectedId((chosen) => chosen ?? first.id)
      else setFormOpen(true)
    },
  })
  const [selectedId, setSelectedId] = useState<string>()
  const [isFormOpen, setFormOpen] = useState(false)
  const analysis = useAnalysis(notify)
  const cameras = list.data ?? []
  const selected = cameras.find(({ id }) => id === selectedId)

  const store = useAction(async (change: (cameras: CctvCamera[]) => CctvCamera[]) => list.setData(await changeCctvCameras(change)), {
    errorText: '저장 실패: ',
    overlapping: true,
  })
  const select = (id: string | undefined) => {
    setSelectedId(id)
    analysis.clear()
  }
  const closeForm = () => {
    endCameraForm()
    setFormOpen(false)
  }
  const add = async ({ name, ip, username, password }: CameraInput) => {
    const address = ip.trim()
    if (!address) return void notify('IP 주소를 입력하세요', 'warn')
    const camera = { id: `cam-${Date.now()}`, name: name.trim() || address, ip: address, username: username.trim(), password }
    if (!(await store.run((all) => [...all, camera]))) return
    select(camera.id)
    closeForm()
  }
  const remove = (id: string) => {
    const without = (all: CctvCamera[]) => all.filter((camera) => camera.id !== id)
    void store.run(without)
    if (id === selectedId) select(without(cameras)[0]?.id)
  }

  return (
    <div className="flex h-full min-h-0 narrow:flex-col">
      <section
        aria-label="카메라"
        className="flex w-72 shrink-0 flex-col border-line border-r narrow:w-full narrow:border-r-0 narrow:border-b"
      >
        <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b pr-2 pl-4">
          <Camera size={16} className="text-faint" />
          <h2 className="mr-auto font-semibold text-ink text-reading">카메라</h2>
          <Button
            variant="plain"
            size="small"
            icon={<Plus size={14} />}
            // A new camera is stored together with the others, which have to be known.
            disabled={!list.data || store.isBusy}
            aria-expanded={isFormOpen}
            // Who presses it to add what they have typed finds that again at the next press.
            onClick={() => setFormOpen(!isFormOpen)}
          >
            추가
          </Button>
        </header>
        {isFormOpen && <CameraForm onCancel={closeForm} onSave={add} />}
        <div className="min-h-0 flex-1 overflow-y-auto py-1.5">
          <Loaded load={list}>
            {(loaded) =>
              loaded.length === 0 ? (
                !isFormOpen && <p className="p-6 text-center text-muted">등록된 카메라가 없습니다</p>
              ) : (
                <ul>
                  {loaded.map((camera) => (
                    <li key={camera.id} className="has-row-controls relative">
                      <ListRow
                        twoLines
                        active={camera.id === selectedId}
                        aria-current={camera.id === selectedId || undefined}
                        onClick={() => select(camera.id)}
                        title={camera.name}
                        metaElements={[
                          <span key="ip" className="font-mono">
                            {camera.ip}
                          </span>,
                        ]}
                        className="pr-10!"
                      />
                      <IconButton
                        size="small"
                        label={`${camera.name} 삭제`}
                        className="row-control absolute! top-1/2 right-4 -translate-y-1/2"
                        onClick={() => remove(camera.id)}
                      >
                        <Trash2 />
                      </IconButton>
                    </li>
                  ))}
                </ul>
              )
            }
          </Loaded>
        </div>
      </section>
      <section aria-label="분석" className="flex min-h-0 min-w-0 flex-1 flex-col">
        <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b pr-3 pl-5">
          <ScanSearch size={16} className="text-accent" />
          <h2 className="font-semibold text-ink text-reading">CCTV 스트림 분석</h2>
          {selected && <p className="truncate text-muted">· {selected.ip}</p>}
          <Button
            variant="primary"
            className="ml-auto"
            disabled={!selected}
            busy={analysis.isRunning}
            onClick={() => selected && void analysis.run(selected)}
          >
            {analysis.isRunning ? '분석 중…' : '분석 실행'}
          </Button>
        </header>
        <AnalysisContent camera={selected} analysis={analysis} />
      </section>
    </div>
  )
}

function AnalysisContent({ camera, analysis }: { camera: CctvCamera | undefined; analysis: ReturnType<typeof useAnalysis> }) {
  const { result, isRunning, profileToken, run } = analysis
  if (!camera) return <AnalysisEmptyState text="왼쪽에서 카메라를 선택하거나 추가하세요." />
  if (!result) {
    if (isRunning) return <Loading text="설정값(ONVIF) 조회 + 실제 스트림 측정 중… (10~20초)" />
    return <AnalysisEmptyState text="'분석 실행' 을 눌러 설정값과 실측값을 비교하세요." />
  }
  return (
    <PageBody>
      {result.needsAuth ? (
        <AnalysisNotice text="카메라 인증에 실패했습니다. 카메라의 사용자/비밀번호를 확인하세요." />
      ) : result.ok ? (
        <AnalysisResultTable
          result={result}
          profileToken={profileToken}
          isRunning={isRunning}
          onChooseProfile={(token) => void run(camera, token)}
        />
      ) : (
        <AnalysisNotice text={result.error || '분석에 실패했습니다.'} />
      )}
    </PageBody>
  )
}

const AnalysisNotice = ({ text }: { text: string }) => <NoticeStrip level="error">{text}</NoticeStrip>
