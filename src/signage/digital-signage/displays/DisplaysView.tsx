/*
 * Runs the displays tab: it loads the lists, repeats that on a timer, and shows the displays that
 * pass the filter as cards. Filter, selection and the open dialog are kept here and handed down,
 * while the children report back through callbacks. A finished load raises a counter, which in
 * turn asks for the health shown in the banner. After a save in a dialog the loaded data is
 * corrected in place first, then the dialog closes and a reload fetches what the server has.
 * Dialogs are mounted only while they are open, so their own state starts anew at the next
 * opening.
 */
import { MonitorSmartphone, PackageCheck, SearchX } from 'lucide-react'
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { usePolling } from '~/foundation/async/polling'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { toggled } from '~/foundation/kit/choices/toggled'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { PluginContext } from '~/foundation/plugins/context'
import { CardGrid } from '../pieces/CardGrid'
import { LoadingLine } from '../pieces/LoadingLine'
import { tellsFailure } from '../pieces/notices'
import { TabHeader } from '../pieces/TabHeader'
import type { SignageDisplay } from '../records'
import { signageApi } from '../service'
import { BulkBar } from './BulkBar'
import { DisplayCard } from './DisplayCard'
import { DisplayFilters } from './DisplayFilters'
import { filterDisplays, noFilter, toggleShown } from './display-filter'
import { HealthBanner } from './HealthBanner'
import { loadDisplays } from './load-displays'
import { DisplaySettingsDialog } from './settings/DisplaySettingsDialog'
import { PairDisplayDialog } from './settings/PairDisplayDialog'
import { RolloutDialog } from './versions/RolloutDialog'

/**
 * The time between two automatic reloads, 20 seconds.
 */
const refreshMs = 20_000

export function DisplaysView({ ctx }: { ctx: PluginContext }) {
  const [filter, setFilter] = useState(noFilter)
  // Holds ids rather than displays, so a selection outlasts a reload that brings new objects. Ids
  // hidden by the filter stay in it and still count for the bulk bar.
  const [selected, setSelected] = useState<string[]>([])
  const [dialog, setDialog] = useState<'pairing' | 'rollout'>()
  // The display as it was when its card was opened. Later reloads do not replace this object.
  const [open, setOpen] = useState<SignageDisplay>()
  /** The health is asked for after each load, and nobody waits for it. */
  const [loads, setLoads] = useState(0)
  // Zero becomes null, so nothing is asked before the first list is there. After that each count
  // is a new key and starts a new request: 1, 2, 3 and so on. Keeping the previous result spares
  // the banner from vanishing between two of them.
  const health = useLoad(loads || null, signageApi.getDisplayHealth, { keepPrevious: true })
  // The count is raised from its latest value, not from the one this render saw, so no finished
  // load is lost to an old closure.
  const displays = useLoad('displays', loadDisplays, { ...tellsFailure(ctx), onLoaded: () => setLoads((count) => count + 1) })
  usePolling(displays.reload, refreshMs)

  // Clears both states, so the same function serves whichever dialog is open.
  const close = () => {
    setDialog(undefined)
    setOpen(undefined)
  }
  // The common end of a successful save. The reload is not awaited, so the dialog is gone and the
  // notice is up before the new list arrives.
  const closeSaved = (text: string) => {
    close()
    ctx.notify(text, 'success')
    void displays.reload()
  }
  const tellError = (text: string) => ctx.notify(text, 'error')
  // Before the first load the header reads 0/0. The numbers come from the loaded summary and do
  // not follow the filter.
  const { online = 0, total = 0 } = displays.data?.summary ?? {}

  return (
    <>
      <TabHeader title="디스플레이" note={`${online}/${total} 온라인`}>
        <RefreshButton loading={displays.isLoading} onClick={displays.reload} />
        <Button {...tooltip('플레이어 버전·롤아웃 관리')} icon={<PackageCheck size={14} />} onClick={() => setDialog('rollout')}>
          버전
        </Button>
        <Button variant="primary" icon={<MonitorSmartphone size={14} />} onClick={() => setDialog('pairing')}>
          화면 추가
        </Button>
      </TabHeader>
      <Loaded load={displays}>
        {(data) => {
          // Worked out at each render from the loaded items, so a reload or a changed filter shows
          // at once and there is no second list to keep in step.
          const shown = filterDisplays(data.items, filter)
          return (
            <>
              {health.data && <HealthBanner health={health.data} onShowOffline={() => setFilter({ ...filter, state: 'offline' })} />}
              <DisplayFilters
                data={data}
                filter={filter}
                onFilter={setFilter}
                shown={shown}
                selected={selected}
                onSelectAll={() => setSelected(toggleShown(selected, shown))}
              />
              {selected.length > 0 && (
                <BulkBar ctx={ctx} data={data} selected={selected} onDone={displays.reload} onClear={() => setSelected([])} />
              )}
              <div className="relative flex min-h-0 flex-1 flex-col">
                {displays.isLoading && <LoadingLine />}
                {data.items.length === 0 ? (
                  <EmptyState
                    icon={<MonitorSmartphone size={20} />}
                    title="등록된 디스플레이가 없습니다"
                    description="사이니지 PC에서 설정 > 일반 > 사이니지 모드를 켜면 자동 등록됩니다."
                  />
                ) : shown.length === 0 ? (
                  <EmptyState icon={<SearchX size={20} />} title="조건에 맞는 화면이 없습니다" />
                ) : (
                  <CardGrid label="디스플레이 목록" items={shown} itemKey={({ _id }) => _id} minWidth={230}>
                    {(display) => (
                      <DisplayCard
                        display={display}
                        data={data}
                        isSelected={selected.includes(display._id)}
                        onToggle={() => setSelected((ids) => toggled(ids, display._id))}
                        onOpen={() => setOpen(display)}
                      />
                    )}
                  </CardGrid>
                )}
              </div>
            </>
          )
        }}
      </Loaded>
      {dialog === 'pairing' && (
        <PairDisplayDialog onClose={close} onClaimed={(name) => closeSaved(`'${name}' 화면이 등록되었습니다`)} onError={tellError} />
      )}
      {dialog === 'rollout' && (
        <RolloutDialog
          rollout={displays.data?.rollout}
          versions={displays.data?.versions ?? []}
          onClose={close}
          onSaved={() => {
            // Opened again before the list is there, the dialog would bring the old targets back. Without any it asks for them.
            displays.update((data) => ({ ...data, rollout: undefined }))
            // Its reload brings the rollout back into the data that was just emptied of it.
            closeSaved('롤아웃 적용됨 — 대상 화면이 새벽에 자동 갱신됩니다')
          }}
          onError={tellError}
        />
      )}
      {open && displays.data && (
        <DisplaySettingsDialog
          key={open._id}
          display={open}
          data={displays.data}
          onClose={close}
          onSaved={(saved) => {
            // Puts the saved fields over the listed display, so the card is right before the
            // reload returns. Fields that the answer does not carry keep their listed value.
            displays.update((data) => ({
              ...data,
              items: data.items.map((display) => (display._id === saved._id ? { ...display, ...saved } : display)),
            }))
            closeSaved('저장됨')
          }}
          onDeleted={(id) => {
            // Takes the card out at once. This path starts no reload of its own, so without this
            // line the display would stay listed until the next one.
            displays.update((data) => ({ ...data, items: data.items.filter(({ _id }) => _id !== id) }))
            // The id has to leave the selection as well. Otherwise the bulk bar would go on
            // counting a display that has no card left to untick.
            setSelected((ids) => ids.filter((other) => other !== id))
            close()
            ctx.notify('디스플레이 등록 해제됨', 'success')
          }}
          onError={tellError}
        />
      )}
    </>
  )
}
