/*
 * Shows a grid of live cameras in a window of its own. The location hash gives the grid's id and
 * column count, the camera service turns the id into a list of cells, and a cell component plays
 * each of them. A short notice takes the grid's place when the list is empty or the host has no
 * plugin services.
 */
import { useEffect, useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { useLoad } from '~/foundation/async/use-load'
import { Loading } from '~/foundation/kit/states/Loading'
import { hasPluginServices } from '~/platform/bridge/host-part'
import { cameraService } from '../../cameras/camera-service'
import { CameraGridCell } from './grid/CameraGridCell'
import { readGridParams } from './player/player-params'

/** Several cameras side by side, as the host has opened them. */
export function CameraGridWindow() {
  // The initializer reads the hash once, so a later change of the hash does not move an open
  // window to another grid.
  const [{ grid_id, cols }] = useState(() => readGridParams(location.hash))
  const hasService = hasPluginServices()
  const cells = useLoad(hasService ? { grid_id } : null, () => cameraService.getGrid(grid_id))
  useEffect(() => {
    document.title = 'Parlora — Grid'
  }, [])

  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on each render.
  if (!hasService) return <GridNotice text="그리드 보기를 사용하려면 앱을 최신 버전으로 업데이트해 주세요." />
  return (
    <main className="dark-window h-full bg-black!">
      <Loaded load={cells} placeholder={<Loading text="로딩…" />}>
        {(list) =>
          list.length === 0 ? (
            <GridNotice text="카메라가 없습니다." />
          ) : (
            <ul
              className="grid h-full auto-rows-fr gap-px"
              style={{ gridTemplateColumns: `repeat(${cols}, minmax(0, 1fr))` }}
              aria-label="카메라"
            >
              {list.map((cell) => (
                <CameraGridCell key={cell.session_id} cell={cell} />
              ))}
            </ul>
          )
        }
      </Loaded>
    </main>
  )
}

function GridNotice({ text }: { text: string }) {
  return <p className="dark-window grid h-full place-items-center bg-black! p-6 text-center text-reading">{text}</p>
}
