import type { PluginContext } from '~/foundation/plugins/context'
import { sameUserGuard } from '~/foundation/store/user-change'
import { errorMessage } from '~/platform/bridge/errors'
import type { SignageAsset } from '../records'
import { uploadSignageAsset } from './upload'

interface UploadListener {
  notify: PluginContext['notify']
  onProgress(name: string, percent: number): void
  onUploaded(asset: SignageAsset): void
}

/** One file after the other; one that is refused or fails does not stop those behind it. */
export async function uploadInTurn(files: readonly File[], { notify, onProgress, onUploaded }: UploadListener): Promise<void> {
  const isSameUser = sameUserGuard()
  for (const file of files) {
    if (!isSameUser()) return
    if (!/^(image|video)\//.test(file.type)) {
      notify(`${file.name}: 이미지/동영상만 업로드할 수 있습니다`, 'warn')
      continue
    }
    onProgress(file.name, 0)
    try {
      const asset = await uploadSignageAsset(file, (percent) => onProgress(file.name, percent))
      onUploaded(asset)
      notify(`'${asset.title}' 등록됨`, 'success')
    } catch (failure) {
      notify(`${file.name} 업로드 실패: ${errorMessage(failure)}`, 'error')
    }
  }
}
