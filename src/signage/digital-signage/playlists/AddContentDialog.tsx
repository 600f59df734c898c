/*
 * Lets the user pick assets from the library and hands the picked ones to the caller. The dialog
 * loads the assets itself and keeps the choice as a list of ids, which the tiles toggle and the
 * add button turns back into whole assets. Nothing is stored here: the caller decides what adding
 * means, and closing without adding simply loses the choice.
 */
import { Check } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { toggled } from '~/foundation/kit/choices/toggled'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { errorMessage } from '~/platform/bridge/errors'
import { CardGrid } from '../pieces/CardGrid'
import { LoadedList } from '../pieces/LoadedList'
import { SignageMediaThumb } from '../pieces/SignageMediaThumb'
import type { SignageAsset } from '../records'
import { isFullAnswer, signageApi } from '../service'

interface AddContentDialogProps {
  /** The assets that the playlist has already. */
  present: ReadonlySet<string>
  /**
   * Called by the cancel button and by the modal itself, but not after `onAdd`: the caller has to
   * close the dialog then.
   */
  onClose(): void
  /** Gets them in the order of the library. */
  onAdd(assets: SignageAsset[]): void
  /**
   * Gets the message of a failed load, ready to be shown, not the error itself.
   */
  onError(text: string): void
}

export function AddContentDialog({ present, onClose, onAdd, onError }: AddContentDialogProps) {
  // Ids in the order they were clicked. The add button filters the loaded assets by them, so this
  // order is lost: with A, B and C listed, clicking C and then A hands over A, C.
  const [chosen, setChosen] = useState<string[]>([])
  const assets = useLoad('assets', signageApi.listAssets, { onFailure: (failure) => onError(errorMessage(failure)) })
  return (
    <Modal
      open
      size={720}
      title="콘텐츠 추가"
      description={assets.data && isFullAnswer(assets.data) && `최근 ${assets.data.length}개`}
      onClose={onClose}
      bodyClassName="px-0! pb-0!"
      footer={
        <>
          <Button onClick={onClose}>취소</Button>
          <Button
            variant="primary"
            disabled={chosen.length === 0}
            onClick={() => onAdd((assets.data ?? []).filter(({ _id }) => chosen.includes(_id)))}
          >
            {chosen.length}개 추가
          </Button>
        </>
      }
    >
      <div className="flex h-[calc(60*var(--vh))] flex-col">
        <LoadedList load={assets} empty={<EmptyState icon={<Check size={20} />} title="등록된 콘텐츠가 없습니다" />}>
          {(listed) => (
            <CardGrid label="콘텐츠" items={listed} itemKey={({ _id }) => _id} minWidth={140}>
              {(asset) => (
                <AssetTile
                  asset={asset}
                  isPresent={present.has(asset._id)}
                  isChosen={chosen.includes(asset._id)}
                  onToggle={() => setChosen(toggled(chosen, asset._id))}
                />
              )}
            </CardGrid>
          )}
        </LoadedList>
      </div>
    </Modal>
  )
}

interface AssetTileProps {
  asset: SignageAsset
  /**
   * The asset is in the playlist already. Its button is disabled, so it cannot be chosen a second
   * time from here.
   */
  isPresent: boolean
  isChosen: boolean
  onToggle(): void
}

/**
 * Holds no state of its own: the dialog's list of ids decides whether it looks chosen, and a click
 * only asks for the toggle. Both badges take the same corner, which works because a tile that is
 * present cannot be clicked into the chosen state.
 */
function AssetTile({ asset, isPresent, isChosen, onToggle }: AssetTileProps) {
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      disabled={isPresent}
      onClick={onToggle}
      className={classes(
        'relative block w-full overflow-hidden rounded-8 border text-left transition-colors disabled:opacity-50',
        isChosen ? 'border-accent bg-accent-tint' : 'border-line-strong enabled:hover:bg-sunken',
      )}
    >
      <SignageMediaThumb {...asset} className="aspect-video w-full" />
      {isPresent && <span className="absolute top-2 right-2 rounded-4 bg-ink px-1.5 text-tag text-white">편성됨</span>}
      {isChosen && (
        <span className="absolute top-2 right-2 grid size-5 place-items-center rounded-full bg-accent text-caption text-white">✓</span>
      )}
      <span
        {...tooltip(asset.title)}
        className={classes('block truncate px-2 py-1.5 text-small', isChosen && 'font-semibold text-accent-ink')}
      >
        {asset.title}
      </span>
    </button>
  )
}
