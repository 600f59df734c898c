/*
 * Gives the view its sharing actions, each followed by a reload and a notice. Sharing a page that
 * already has an entry puts the pair into the conflict state instead; adopt and override then take
 * such a pair and settle it. Failures end as an error notice through report.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import type { BookmarkRecord } from '../store/records'
import type { BookmarkLibrary } from '../use-library'
import { bookmarkSharedKey, readSharedBookmarkEntry, type SharingConflict } from './entries'
import { adoptSharedBookmark, overrideSharedBookmark, overwriteSharedBookmark, pushBookmarkIfNew, unshareBookmark } from './share'

/** What the user does to the shared store, each with its notices. */
export function useSharing(context: PluginContext, { myTag, reload }: BookmarkLibrary) {
  const { notify, log, storage } = context
  const [conflict, setConflict] = useState<SharingConflict | null>(null)

  // The first call fixes the wording, and the function it returns takes the failure. Without a log
  // line only the notice appears, as for adopt and override.
  const report = (what: string, logLine?: string) => (failure: unknown) => {
    if (logLine) log.error(logLine, failure)
    notify(`${what} 실패: ${errorMessage(failure)}`, 'error')
  }
  const keyOf = (bookmark: BookmarkRecord) => bookmark.id

  async function shareBookmark(local: BookmarkRecord) {
    if (!storage.shared) return notify('공유 권한이 없습니다 (storage.shared)', 'error')
    const { pushed } = await pushBookmarkIfNew(context, local, await myTag, (existing) => setConflict({ local, existing }))
    // Not pushed means the conflict is now open, so there is nothing to announce or reload yet.
    if (!pushed) return
    notify(`"${local.title}" 공유 인벤토리에 등록됨`, 'success')
    await reload()
  }

  async function withdrawBookmark({ id, title }: BookmarkRecord) {
    await unshareBookmark(context, id)
    await reload()
    notify(`"${title}" 내 공유 해제됨`, 'info')
  }

  async function subscribeSharedBookmark({ id, title, shared_key }: BookmarkRecord) {
    // Reads the entry afresh, so the write that follows carries its current version and not the
    // one in the row. A row without a shared key falls back to the key made from its id.
    const entry = readSharedBookmarkEntry(await storage.shared?.get(shared_key ?? bookmarkSharedKey(id)))
    if (!entry || entry.deleted_at) return notify('공유 정보를 찾을 수 없습니다', 'error')
    await overwriteSharedBookmark(context, entry, await myTag)
    await reload()
    notify(`"${title}" 내 북마크로 가져옴`, 'success')
  }

  const settleBy = (settle: typeof adoptSharedBookmark, notice: string) => async (settled: SharingConflict) => {
    // Cleared before the work starts, so a failure does not bring the conflict back. The pair
    // itself lives on in the argument.
    setConflict(null)
    await settle(context, settled, await myTag)
    await reload()
    notify(notice, 'success')
  }

  const share = useAction(shareBookmark, { keyOf, onFailure: report('공유 등록', 'handleShare') })
  const withdraw = useAction(withdrawBookmark, { keyOf, onFailure: report('공유 해제', 'handleUnshare') })
  const subscribe = useAction(subscribeSharedBookmark, { keyOf, onFailure: report('가져오기', 'handleSubscribe') })
  const adopt = useAction(settleBy(adoptSharedBookmark, '기존 공유 정보로 동기화'), { onFailure: report('동기화') })
  const override = useAction(settleBy(overrideSharedBookmark, '내 값으로 server 덮어쓰기 완료'), { onFailure: report('덮어쓰기') })
  return { share, withdraw, subscribe, adopt, override, conflict, dismissConflict: () => setConflict(null) }
}
