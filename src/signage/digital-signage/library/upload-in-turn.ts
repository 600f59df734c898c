import type { PluginContext } from '~/foundation/plugins/context'
import { createUserStore, sameUserGuard } from '~/foundation/store/user-change'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { errorMessage } from '~/platform/bridge/errors'
import type { SignageAsset } from '../records'
import { uploadSignageAsset } from './upload'

interface SignageUpload {
  /** The file that is on its way. */
  current?: { name: string; percent: number }
  /** The latest one that has arrived. */
  added?: SignageAsset
}

/** An upload goes on while another tab is looked at, and is there again with its own. */
export const useSignageUpload = createUserStore<SignageUpload>(() => ({}))

/** By the file's name: one that was refused comes again smaller. */
const failures = createFailureNotices()

/** One file after the other; one that is refused or fails does not stop those behind it. */
export async function uploadInTurn(files: readonly File[], notify: PluginContext['notify']): Promise<void> {
  const isSameUser = sameUserGuard()
  const { setState } = useSignageUpload
  for (const file of files) {
    if (!isSameUser()) return
    if (!/^(image|video)\//.test(file.type)) {
      notify(`${file.name}: 이미지/동영상만 업로드할 수 있습니다`, 'warn')
      continue
    }
    const tell = (percent: number) => isSameUser() && setState({ current: { name: file.name, percent } })
    tell(0)
    try {
      const added = await uploadSignageAsset(file, tell)
      if (isSameUser()) setState({ added })
      failures.takeBack(file.name)
      notify(`'${added.title}' 등록됨`, 'success')
    } catch (failure) {
      failures.add(file.name, notify(`${file.name} 업로드 실패: ${errorMessage(failure)}`, 'error'))
    }
  }
  if (isSameUser()) setState({ current: undefined })
}
