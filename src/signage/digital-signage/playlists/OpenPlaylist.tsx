/*
 * Loads one playlist by its id and gives it to the editor, with the loading or failed state shown
 * in a panel of the same kind until then. The remaining props pass through to the editor
 * untouched.
 */
import { Loaded } from '~/foundation/async/Loaded'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { DetailPanel } from '~/foundation/kit/page/DetailPanel'
import type { PluginContext } from '~/foundation/plugins/context'
import { tellsFailure } from '../pieces/notices'
import { arrangementSaved } from '../pieces/use-kept-edit'
import type { SignagePlaylist } from '../records'
import { signageApi } from '../service'
import { PlaylistEditor } from './PlaylistEditor'

interface OpenPlaylistProps {
  id: string
  ctx: PluginContext
  isArchiving: boolean
  onArchive(playlist: SignagePlaylist): void
  onSaved(playlist: SignagePlaylist): void
}

/** There is nothing to edit until the playlist has loaded, so that no items are saved into another one. */
export function OpenPlaylist({ id, ctx, ...editor }: OpenPlaylistProps) {
  const playlist = useLoad(id, signageApi.getPlaylist, tellsFailure(ctx))
  // The signal carries no id, so a save of any arrangement kept with `useKeptEdit` refreshes this
  // playlist, also when another one was saved.
  useSubscription(arrangementSaved.listen, playlist.refresh)
  if (playlist.data) return <PlaylistEditor {...editor} playlist={playlist.data} ctx={ctx} />
  return (
    <DetailPanel label="플레이리스트">
      <Loaded load={playlist}>{() => null}</Loaded>
    </DetailPanel>
  )
}
