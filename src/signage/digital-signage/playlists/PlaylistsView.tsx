/*
 * Shows the playlists in a column with the selected one open beside it, and lets the user create
 * and archive them. The loaded list is the shared state: creating, saving and archiving each patch
 * it in place with `playlists.update` instead of loading it again. The selection is only an id,
 * and it is also the key of the open playlist, so choosing another one mounts a fresh editor.
 */
import { ListVideo } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { endDraft } from '~/foundation/drafts/drafts'
import { NamePromptDialog } from '~/foundation/kit/dialogs/NamePromptDialog'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { PluginContext } from '~/foundation/plugins/context'
import { useIsNarrow } from '~/foundation/window/viewport'
import { forgetOnceGone } from '../pieces/forget-once-gone'
import { tellsFailure } from '../pieces/notices'
import { RecordColumn } from '../pieces/RecordColumn'
import type { SignagePlaylist } from '../records'
import { signageApi } from '../service'
import { countOf, playlistDraftKey } from './items'
import { OpenPlaylist } from './OpenPlaylist'

export function PlaylistsView({ ctx }: { ctx: PluginContext }) {
  const isNarrow = useIsNarrow()
  const [selectedId, select] = useState<string>()
  const [isNaming, setIsNaming] = useState(false)
  // The first playlist is opened only when none is selected yet, and an empty list leaves the
  // selection undefined.
  const playlists = useLoad('playlists', signageApi.listPlaylists, {
    ...tellsFailure(ctx),
    // In the narrow layout it would cover the list.
    onLoaded: (listed) => !isNarrow && select((id) => id ?? listed[0]?._id),
  })

  // `selectedId` is the selection from when the creation was started, while `id` is the one at its
  // end. With A open at the start and B chosen while waiting, B stays open; with A still open, the
  // new playlist replaces it.
  const create = useAction(async (name: string) => {
    const created = await signageApi.createPlaylist(name)
    playlists.update((listed) => [created, ...listed])
    // Whoever has gone on to another one may be editing it by now.
    select((id) => (selectedId && id && id !== selectedId ? id : created._id))
  }, tellsFailure(ctx))

  // Removes every trace of a playlist that is gone: its unsaved draft, its row and, if it is still
  // the open one, the selection. The selection is checked when it is set, because the user may
  // have opened another playlist while the request was under way.
  const forget = (id: string) => {
    endDraft(playlistDraftKey(id))
    playlists.update((listed) => listed.filter(({ _id }) => _id !== id))
    select((selected) => (selected === id ? undefined : selected))
  }
  // Declining the question ends it before anything is sent. `forgetOnceGone` throws the failure on
  // even when the playlist had gone already, so the row disappears and the user is told as well.
  const archive = useAction(async ({ _id, name }: SignagePlaylist) => {
    if (!(await askConfirmation({ title: `'${name}' 플레이리스트를 보관할까요?`, confirmLabel: '보관' }))) return
    await forgetOnceGone(signageApi.archivePlaylist(_id), () => forget(_id))
  }, tellsFailure(ctx))

  return (
    <>
      <ListDetail
        sideWidth={240}
        onClose={() => select(undefined)}
        list={
          <RecordColumn
            title="플레이리스트"
            addLabel="새 플레이리스트"
            onAdd={() => setIsNaming(true)}
            load={playlists}
            itemsOf={(listed) => listed}
            emptyText="플레이리스트를 만들어 보세요."
            detailOf={(playlist) => `${countOf(playlist)}개 항목`}
            selectedId={selectedId}
            onSelect={select}
          />
        }
        detail={
          selectedId && (
            <OpenPlaylist
              key={selectedId}
              id={selectedId}
              ctx={ctx}
              isArchiving={archive.isBusy}
              onArchive={archive.run}
              onSaved={(saved) =>
                playlists.update((listed) => listed.map((entry) => (entry._id === saved._id ? { ...entry, ...saved } : entry)))
              }
            />
          )
        }
        placeholder={<EmptyState icon={<ListVideo size={20} />} title="플레이리스트를 선택하세요" />}
      />
      <NamePromptDialog
        open={isNaming}
        title="새 플레이리스트"
        label="이름"
        placeholder="예: 로비 주간 편성"
        onClose={() => setIsNaming(false)}
        onConfirm={(name) => {
          // The dialog closes before the request is sent; a failure is told by a notice, not in
          // the dialog.
          setIsNaming(false)
          void create.run(name)
        }}
      />
    </>
  )
}
