import type { LibraryItemKind } from '~/foundation/format/library-items'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import type { NewLibraryItem } from '~/platform/bridge/namespaces/desktop/library'

/** What to keep in the library. An empty title becomes "제목 없음". */
export interface LibrarySaveRequest extends Omit<NewLibraryItem, 'kind' | 'vault_file_id'> {
  kind: LibraryItemKind
}

const title = '자료실'

/** By what they save. */
const underWay = new Map<string, Promise<boolean>>()
const failures = createFailureNotices()

/**
 * Saves into the file library and tells the user how it went. Never fails outwardly; false means that nothing was saved. A second
 * press before the answer saves nothing twice.
 */
export function saveToLibrary(request: LibrarySaveRequest): Promise<boolean> {
  const key = JSON.stringify(request)
  const saving = underWay.get(key) ?? save(request, key).finally(() => underWay.delete(key))
  underWay.set(key, saving)
  return saving
}

async function save(request: LibrarySaveRequest, key: string): Promise<boolean> {
  const { file } = request
  try {
    const item = await hostPart('inventory').create({
      ...request,
      title: request.title || '제목 없음',
      ...(file && { file: { ...file, owned: file.owned ?? false } }),
    })
    if (item) {
      failures.takeBack(key)
      toast('자료실에 저장됨', 'success', { title })
    } else failures.add(key, toast('자료실에 저장하지 못했습니다.', 'error', { title }))
    return Boolean(item)
  } catch (failure) {
    failures.add(key, toast(`자료실 저장 실패: ${errorMessage(failure)}`, 'error', { title }))
    return false
  }
}
