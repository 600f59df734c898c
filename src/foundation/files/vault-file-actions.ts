/*
 * Opens a stored file through the host, or saves it when its name says that the system would start
 * it. Failures of the host end in a toast, so callers can't learn from the promise whether it
 * worked.
 */
import { toast } from '~/foundation/toast/toast'
import type { VaultFilePayload } from '~/platform/bridge/card-records'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import { isStartedByOpening } from './risky-names'

/** Opens the file with the application that the system has for it. One that it would start is saved instead. */
export async function viewVaultFile(file: VaultFilePayload): Promise<void> {
  const { file_id, name = '' } = file
  if (isStartedByOpening(name)) return downloadVaultFile(file)
  try {
    const answer = await hostPart('vault').open(file_id, name)
    // The host can also report a failure in its answer, without throwing.
    if (answer?.error) toast(answer.error, 'error')
  } catch (failure) {
    toast(errorMessage(failure, '열기 실패'), 'error')
  }
}

export async function downloadVaultFile({ file_id, name = '' }: VaultFilePayload): Promise<void> {
  try {
    const { saved, error } = await hostPart('vault').download(file_id, name)
    // An answer with neither `saved` nor `error` shows nothing.
    if (saved) toast(`저장됨: ${name}`, 'success')
    else if (error) toast(error, 'error')
  } catch (failure) {
    toast(errorMessage(failure, '다운로드 실패'), 'error')
  }
}
