/*
 * Carries out the changes to stored files through the host's vault and tells the user of each
 * success by toast. Failures of the host calls are thrown to the caller, which has the error text
 * for them. Nothing here touches the list on screen, so callers reload it.
 */
import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { toast } from '~/foundation/toast/toast'
import { hostPart } from '~/platform/bridge/host-part'
import type { FileVaultFile } from '~/platform/bridge/tool-records/library'
import { uploadChosenFile } from '../stored-files/upload'

/** The first failure ends the run; the files before it stay stored. */
export async function storeFiles(files: File[]): Promise<void> {
  // One after the other, so the files are stored in the order chosen and a failure leaves the
  // later ones untouched.
  for (const file of files) {
    const { url } = await uploadChosenFile(file)
    // macOS may hand over Hangul names split into single letters. NFC joins them, so the three
    // code points of a decomposed "한" become one. A type the browser doesn't know is '' and is
    // sent as null.
    await hostPart('vault').fromUpload({ url, name: file.name.normalize('NFC'), mime: file.type || null })
  }
  toast(`${files.length}개 파일을 파일함에 추가했습니다`, 'success')
}

export async function trashFile({ id }: FileVaultFile): Promise<void> {
  if ((await hostPart('vault').remove(id, {})).ok) toast('휴지통으로 이동했습니다', 'success')
}

export async function untrashFile({ id }: FileVaultFile): Promise<void> {
  await hostPart('vault').untrash(id)
  toast('복원했습니다', 'success')
}

/** Deletes for good. False when the file is shared and the user would rather not withdraw it. */
export async function purgeFile({ id }: FileVaultFile): Promise<boolean> {
  // The first attempt carries no `recall`, so a shared file comes back as blocked, with its
  // channels, instead of being withdrawn unasked.
  const { ok, blocked, channels = [], message } = await hostPart('vault').remove(id, { purge: true })
  if (!blocked) {
    if (ok) toast('영구 삭제했습니다', 'success')
    return true
  }
  const agrees = await askConfirmation({
    title: message || `${channels.length}개 채널에 공유 중입니다.`,
    description: `채널 [${channels.join(', ')}] 에서 공유를 모두 회수하고 영구 삭제할까요?`,
    variant: 'danger',
  })
  if (!agrees) return false
  // The only request that withdraws shares, reached only after the user has agreed.
  const recall = await hostPart('vault').remove(id, { purge: true, recall: true })
  if (recall.ok) toast(`영구 삭제했습니다 (채널 ${recall.recalled ?? 0}곳 회수)`, 'success')
  return true
}

export async function shareFile({ id, name, mime, size }: FileVaultFile, channel: string, memo: string): Promise<void> {
  const outcome = await deliverMessage({
    channel,
    body: memo || name,
    msg_type: 'vault_file',
    vault_file: { file_id: id, name, mime, size },
  })
  // An unconfirmed message may or may not have arrived, so it gets a warning instead of the
  // success text.
  if (outcome.kind === 'unconfirmed') toast(unconfirmedSendText, 'warn')
  else toast(`'${name}'을 채널에 공유했습니다`, 'success')
}
