/*
 * Shows the library's assets as cards and lets them be uploaded, edited and archived. The list is
 * loaded and from then on kept current by hand: finished uploads arrive through the upload store,
 * edits and archivings through their own callbacks. As that store lives outside the component,
 * progress shows again when the view is mounted anew.
 */
import { ImagePlus, Images } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { chooseFiles } from '~/foundation/files/choose-files'
import { Button } from '~/foundation/kit/buttons/Button'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { PluginContext } from '~/foundation/plugins/context'
import { CardGrid } from '../pieces/CardGrid'
import { LoadedList } from '../pieces/LoadedList'
import { tellsFailure } from '../pieces/notices'
import { TabHeader } from '../pieces/TabHeader'
import type { SignageAsset } from '../records'
import { isFullAnswer, signageApi } from '../service'
import { AssetCard } from './AssetCard'
import { AssetEditDialog } from './AssetEditDialog'
import { uploadInTurn, useSignageUpload } from './upload-in-turn'

export function ContentLibraryView({ ctx }: { ctx: PluginContext }) {
  const [isFull, setFull] = useState(false)
  // Whether the answer was full is taken from the load alone, so adding or removing a card does
  // not alter it. The count in the header then reads as the latest ones and not as the total.
  const assets = useLoad('assets', signageApi.listAssets, { ...tellsFailure(ctx), onLoaded: (answer) => setFull(isFullAnswer(answer)) })
  const uploading = useSignageUpload((state) => state.current)
  const [edited, edit] = useState<SignageAsset>()
  const count = assets.data?.length ?? 0

  // The failure of a single file is caught and told inside uploadInTurn; tellsFailure is left with
  // what goes wrong outside of that.
  const upload = useAction((files: File[]) => uploadInTurn(files, ctx.notify), tellsFailure(ctx))
  // The store changes with the progress too, while the added asset stays the same object, so the
  // comparison lets only a new arrival through. It is filtered out before it is put in front,
  // because a reload may already have listed it and it would then appear twice.
  useSubscription<SignageAsset>(
    (listener) => useSignageUpload.subscribe(({ added }, before) => added && added !== before.added && listener(added)),
    (added) => assets.update((listed) => [added, ...listed.filter(({ _id }) => _id !== added._id)]),
  )

  // Keyed by id, so that busyKeys names the assets being archived and each card can look for its
  // own.
  const archive = useAction(
    async (id: string) => {
      const { in_use_playlists: uses } = await signageApi.archiveAsset(id)
      // Use in playlists does not stop the archiving; the warning tells of it afterwards.
      if (uses > 0) ctx.notify(`${uses}개 플레이리스트에서 사용 중 — 보관 처리됨`, 'warn')
      // Comes after the awaited request, so a card whose archiving failed stays in the list.
      assets.update((listed) => listed.filter(({ _id }) => _id !== id))
    },
    { keyOf: (id) => id, ...tellsFailure(ctx) },
  )

  // The upload button takes its busy state from the store and not from the action, since the
  // action's own state would be lost when the view is left and opened again during an upload.
  return (
    <>
      <TabHeader title="콘텐츠 라이브러리" note={isFull ? `최근 ${count}개` : `${count}개`}>
        <RefreshButton loading={assets.isLoading} onClick={assets.reload} />
        <Button
          variant="primary"
          icon={<ImagePlus size={14} />}
          busy={uploading !== undefined}
          onClick={async () => upload.run(await chooseFiles({ accept: 'image/*,video/*', multiple: true }))}
        >
          업로드
        </Button>
      </TabHeader>
      {uploading && (
        <p
          role="status"
          className="mx-5 mb-2 flex shrink-0 items-center gap-2 rounded-8 bg-indigo-50 px-3 py-2 text-indigo-700 text-small narrow:mx-4"
        >
          <Spinner />
          <span className="min-w-0 truncate">
            {uploading.name} 업로드 중… {uploading.percent}%
          </span>
        </p>
      )}
      <LoadedList
        load={assets}
        empty={
          <EmptyState
            icon={<Images size={20} />}
            title="등록된 콘텐츠가 없습니다"
            description="이미지나 동영상을 업로드해 플레이리스트에 편성하세요."
          />
        }
      >
        {(listed) => (
          <CardGrid label="콘텐츠 목록" items={listed} itemKey={({ _id }) => _id} minWidth={190}>
            {(asset) => (
              <AssetCard
                asset={asset}
                isBusy={archive.busyKeys.includes(asset._id)}
                onEdit={() => edit(asset)}
                onArchive={() => archive.run(asset._id)}
              />
            )}
          </CardGrid>
        )}
      </LoadedList>
      {edited && (
        <AssetEditDialog
          asset={edited}
          onClose={() => edit(undefined)}
          onSaved={(saved) => {
            // The saved asset keeps its place in the list. Only a successful save gets here; after
            // a failure the dialog stays open with its input.
            assets.update((listed) => listed.map((asset) => (asset._id === saved._id ? saved : asset)))
            edit(undefined)
            ctx.notify('저장됨', 'success')
          }}
          onError={(text) => ctx.notify(text, 'error')}
        />
      )}
    </>
  )
}
