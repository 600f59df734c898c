import { Loaded } from '~/foundation/async/Loaded'
import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { signageApi } from '../api'
import { tellsFailure } from '../pieces/notices'
import type { SignagePlaylist } from '../records'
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
  return <Loaded load={playlist}>{(loaded) => <PlaylistEditor {...editor} playlist={loaded} ctx={ctx} />}</Loaded>
}
