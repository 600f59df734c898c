/*
 * Edits the items of one playlist: their order, times, transitions and whether they are switched
 * on. Every change goes through `setItems` into the kept edit, which holds it as a draft until
 * saving. Saving fetches the playlist again, merges the changes into it and sends the whole list.
 * The preview and the dialog for adding content open on top, both fed from the edited items and
 * not from the saved ones.
 */
import { Archive, ListVideo, Play, Plus } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useEscape } from '~/foundation/kit/layers/keys'
import { DetailPanel } from '~/foundation/kit/page/DetailPanel'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import type { PluginContext } from '~/foundation/plugins/context'
import { formatSeconds } from '../formats'
import { tellsFailure } from '../pieces/notices'
import { useKeptEdit } from '../pieces/use-kept-edit'
import type { SignagePlaylist } from '../records'
import { signageApi } from '../service'
import { AddContentDialog } from './AddContentDialog'
import { mergeItems, moved, playlistDraftKey, previewItems, storedItems, type WorkingItem, withAssets, workingItems } from './items'
import { PlaylistItemRow } from './PlaylistItemRow'
import { PlaylistPreview, type PreviewItem } from './PlaylistPreview'

interface PlaylistEditorProps {
  playlist: SignagePlaylist
  ctx: PluginContext
  isArchiving: boolean
  onArchive(playlist: SignagePlaylist): void
  onSaved(playlist: SignagePlaylist): void
}

export function PlaylistEditor({ playlist, ctx, isArchiving, onArchive, onSaved }: PlaylistEditorProps) {
  // The draft is kept under the playlist's id, so each playlist has its own. `workingItems`
  // numbers the rows by their place, and `mergeItems` brings in what others have saved.
  const edit = useKeptEdit(playlistDraftKey(playlist._id), workingItems(playlist.items), mergeItems)
  const { opened, edited: items, isChanged } = edit
  // Puts a whole new list in place of the current one. Callers build it from the `items` of this
  // render, so two calls from the same render do not add up: the second wins.
  const setItems = (changed: WorkingItem[]) => edit.change(() => changed)
  // Escape closes no editor with changes.
  useEscape(isChanged, () => undefined)
  const [isAdding, setIsAdding] = useState(false)
  // The items as they were when the preview was opened; undefined while it is closed. Keeping them
  // in state also keeps the same objects between renders, which the preview's clock relies on.
  const [previewed, preview] = useState<PreviewItem[]>()

  // The order matters. The newest items are fetched first, so that the update, which sends the
  // full list, does not undo what others saved since this one was opened. `edit.saved` comes after
  // the update, so when a request fails the changes are still there to be saved again.
  const save = useAction(async () => {
    const merged = mergeItems(opened, items, (await signageApi.getPlaylist(playlist._id)).items)
    onSaved(await signageApi.updatePlaylist(playlist._id, storedItems(merged)))
    edit.saved(items, merged)
    ctx.notify('편성 저장됨 — 재생 중인 화면에 곧 반영됩니다', 'success')
  }, tellsFailure(ctx))

  // Finds the row by its key and not by its asset, since one asset may stand in the list several
  // times with different settings.
  const change = (key: number, patch: Partial<WorkingItem>) =>
    setItems(items.map((item) => (item.key === key ? { ...item, ...patch } : item)))
  // Counts what is switched on, also when its asset has been deleted, whereas the preview leaves
  // such items out. With times of 8, 10 and 5 seconds and the last one switched off, the line
  // above the list tells 2 items and 18 seconds.
  const enabled = items.filter((item) => item.enabled)
  // The preview needs at least one item, so a list with nothing playable gives a notice instead.
  const openPreview = () => {
    const playable = previewItems(items)
    if (playable.length > 0) preview(playable)
    else ctx.notify('재생할 콘텐츠가 없습니다', 'info')
  }

  return (
    <DetailPanel
      label="플레이리스트 편집"
      title={
        <h2 {...tooltip(playlist.name)} className="truncate">
          {playlist.name}
        </h2>
      }
      actions={
        <IconButton label="보관" disabled={isArchiving} onClick={() => onArchive(playlist)}>
          <Archive />
        </IconButton>
      }
    >
      <DraftNotice draft={edit.notice} className="m-4 mb-2" />
      <div className="flex flex-wrap items-center gap-2 px-4 py-2.5">
        <p className="text-muted text-small">
          활성 {enabled.length}개 · 1회 순환 약 {formatSeconds(enabled.reduce((sum, { dwell_sec }) => sum + dwell_sec, 0))}
        </p>
        <div className="ml-auto flex gap-2">
          <Button icon={<Play size={14} />} onClick={openPreview}>
            미리보기
          </Button>
          <Button icon={<Plus size={14} />} onClick={() => setIsAdding(true)}>
            콘텐츠 추가
          </Button>
          <Button variant="primary" busy={save.isBusy} disabled={!isChanged} onClick={() => save.run()}>
            저장
          </Button>
        </div>
      </div>
      {items.length === 0 ? (
        <EmptyState icon={<ListVideo size={20} />} title="항목이 없습니다" description="‘콘텐츠 추가’로 이미지/동영상을 편성하세요." />
      ) : (
        <ol aria-label="편성 항목" className="divide-y divide-line">
          {items.map((item, place) => (
            <RowBoundary key={item.key} as="li" record={item}>
              <PlaylistItemRow
                item={item}
                isFirst={place === 0}
                isLast={place === items.length - 1}
                onChange={(patch) => change(item.key, patch)}
                onMove={(step) => setItems(moved(items, place, step))}
                onRemove={() => setItems(items.filter(({ key }) => key !== item.key))}
              />
            </RowBoundary>
          ))}
        </ol>
      )}
      {isAdding && (
        <AddContentDialog
          present={new Set(items.map(({ asset_id }) => asset_id))}
          onClose={() => setIsAdding(false)}
          onAdd={(assets) => {
            // New rows go to the end with keys above the highest one in use: after keys 0, 1 and 4
            // come 5 and 6. No row takes over the key of one that is still there.
            setItems(withAssets(items, assets, playlist))
            setIsAdding(false)
          }}
          onError={(text) => ctx.notify(text, 'error')}
        />
      )}
      {previewed && <PlaylistPreview items={previewed} title={`미리보기 — ${playlist.name}`} onClose={() => preview(undefined)} />}
    </DetailPanel>
  )
}
