/*
 * Puts the list of cameras beside a pane that shows a camera, edits it or takes in a new one. For
 * a listed camera the pane holds just the id, and the record is looked up in the loaded list on
 * each render; a new camera lives as a draft in the pane until it is saved. Saving, searching and
 * removing take time, so each looks at the pane that is open when it ends before it changes it.
 * Playback and recordings come from hooks of their own.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { useOpeningArgument } from '~/foundation/plugins/open-plugin'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { CameraChannelShareDialog } from './detail/CameraChannelShareDialog'
import { CameraDetailView } from './detail/CameraDetailView'
import { CameraEditor } from './editor/CameraEditor'
import { endCameraDraft } from './editor/use-camera-draft'
import { CameraEmptyState } from './list/CameraEmptyState'
import { CameraSidebar } from './list/CameraSidebar'
import { openGrid } from './playing/grid'
import { searchOnvif } from './playing/onvif-search'
import { stopOrphanedRecordings } from './playing/stop-recordings'
import { usePlayback } from './playing/use-playback'
import { useRecordings } from './playing/use-recordings'
import { type CameraRecord, type CameraStreamProfile, newCameraRecord, withOwnStreamId } from './store/records'
import { useCameras } from './use-cameras'

/** What stands beside the list. */
type Pane = { kind: 'nothing' } | { kind: 'view'; id: string } | { kind: 'edit'; id: string } | { kind: 'new'; draft: CameraRecord }

const nothing: Pane = { kind: 'nothing' }

/** A camera that another tool has found, with its address filled in. */
function cameraFromArgument(arg: unknown): CameraRecord | undefined {
  const { ip, name } = fieldsOf(arg)
  const address = textOf(ip)
  // Without an address there is nothing to fill in, and the caller leaves the pane as it is.
  if (!address) return undefined
  const camera = newCameraRecord()
  return {
    ...camera,
    name: textOf(name) ?? address,
    streams: camera.streams.map((stream) => ({ ...stream, url: `rtsp://${address}/` })),
  }
}

export function CameraPlayerView() {
  const cameras = useCameras()
  const playback = usePlayback()
  const recordings = useRecordings()
  const [pane, setPane] = useState<Pane>(nothing)
  // Holds the camera and stream themselves, so the dialog stays as it is when the pane moves on.
  // Its onClose clears the state only if the same pair is still there; a send that ends late
  // cannot close the dialog of another stream.
  const [shared, setShared] = useState<{ camera: CameraRecord; stream: CameraStreamProfile } | null>(null)

  useOpeningArgument('rtsp-player', (arg) => {
    const draft = cameraFromArgument(arg)
    if (draft) setPane({ kind: 'new', draft })
  })

  const list = cameras.load.data ?? []
  // Undefined as well when the id is not in the list, for instance before it has loaded. No detail
  // is drawn then, though the pane keeps the id.
  const selected = 'id' in pane ? list.find(({ id }) => id === pane.id) : undefined
  const show = (id: string) => setPane({ kind: 'view', id })

  // `pane` is the one from the render that made this function. Comparing it by identity shows
  // whether the pane has changed since the save began. A failed outcome leaves the editor open and
  // is returned to it.
  const save = async (camera: CameraRecord) => {
    const outcome = await cameras.save(camera)
    // Gets the streams as they were just saved, whereas a removal passes an empty list. It is not
    // awaited, so the pane changes without waiting for it.
    if (outcome.ok) void stopOrphanedRecordings(camera, camera.streams)
    // Unless another camera was chosen meanwhile.
    if (outcome.ok) setPane((open) => (open === pane ? { kind: 'view', id: camera.id } : open))
    return outcome
  }
  // Unlike save, it asks for an empty pane. When the search saves several cameras, the first one
  // opens, and the later ones find the pane taken.
  const saveFound = async (camera: CameraRecord) => {
    const outcome = await cameras.save(camera)
    // The search takes seconds, and never takes away the camera or editor that is open by then.
    if (outcome.ok) setPane((open) => (open.kind === 'nothing' ? { kind: 'view', id: camera.id } : open))
    return outcome
  }
  const search = useAction(() => searchOnvif(saveFound), { errorTitle: 'ONVIF 검색 실패' })
  const remove = useAction(
    async (id: string) => {
      // Playback of this camera is stopped, and waited for, while the record still exists.
      // Playback of another camera goes on.
      if (playback.playing?.camera_id === id) await playback.stop()
      await cameras.remove(id)
      // Reached only after the removal has worked. If it throws, the draft and the pane stay, and
      // the action reports the failure under its error title.
      endCameraDraft(id)
      void stopOrphanedRecordings({ id }, [])
      setPane((open) => ('id' in open && open.id === id ? nothing : open))
    },
    { errorTitle: '삭제 실패' },
  )

  function detail() {
    if (pane.kind === 'new') {
      // The id is the React key, but the draft is kept under the name. A camera handed over as
      // "Gate" has the draft key "new:Gate", and handing it over again leads to the same key
      // although a new record is made.
      const { id, name } = pane.draft
      return (
        <CameraEditor
          key={id}
          draftKey={`new:${name}`}
          camera={pane.draft}
          onCancel={() => setPane(nothing)}
          onSave={(camera) => save(withOwnStreamId(camera))}
        />
      )
    }
    // Comes after the case of a new camera, which is not in the list and so has no selected
    // record.
    if (!selected) return null
    if (pane.kind === 'edit') {
      const { id } = selected
      return <CameraEditor key={id} draftKey={id} camera={selected} onCancel={() => show(id)} onSave={save} />
    }
    return (
      <CameraDetailView
        key={selected.id}
        camera={selected}
        playing={playback.playing}
        isStarting={playback.play.isBusy}
        recordings={recordings.running}
        onPlay={(stream) => void playback.play.run(selected, stream)}
        onStop={() => void playback.stop()}
        onToggleRecording={(stream) => recordings.toggle(selected, stream)}
        onEdit={() => {
          // The editor opens at once with the record at hand, and the pull runs behind it.
          setPane({ kind: 'edit', id: selected.id })
          // The form lays what is typed over the newest record.
          void cameras.pull()
        }}
        onDelete={() => remove.run(selected.id)}
        onShare={(stream) => setShared({ camera: selected, stream })}
      />
    )
  }

  return (
    <>
      <ListDetail
        sideWidth={240}
        list={
          <CameraSidebar
            cameras={cameras.load}
            selectedId={selected?.id}
            playingCameraId={playback.playing?.camera_id}
            isSearching={search.isBusy}
            onSelect={show}
            onAdd={() => setPane({ kind: 'new', draft: newCameraRecord() })}
            onOpenGrid={(columns) => void openGrid(list, columns)}
            onSearch={() => void search.run()}
          />
        }
        detail={detail()}
        placeholder={<CameraEmptyState />}
        onClose={() => (pane.kind === 'edit' ? show(pane.id) : setPane(nothing))}
      />
      {shared && <CameraChannelShareDialog {...shared} onClose={() => setShared((open) => (open === shared ? null : open))} />}
    </>
  )
}
