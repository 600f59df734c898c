import { withoutToken } from '../server/without-token'
import { toast } from '../toast/toast'

/** Downloads a file and tells that it is done, unless the host shows that itself. `onProgress` gets the fraction done. */
export async function downloadFile(
  { name, mime }: { name: string; mime?: string },
  address: string,
  onProgress?: (fraction: number) => void,
): Promise<void> {
  const { saved, path, canceled, error } = await api.downloadFile({ url: address, name, mime }, ({ received, total, done }) => {
    if (!done && total > 0) onProgress?.(received / total)
  })
  if (saved && path) {
    const action = { label: '폴더에서 보기', onClick: () => void api.showItemInFolder(path) }
    toast(`${name} 다운로드 완료`, 'success', { action })
  } else if (!saved && !canceled && error) throw new Error(error)
}

/** The browser's list of downloads keeps each link, so it gets none that holds the user's token. */
export async function saveFromAddress(address: string, name: string): Promise<void> {
  if (withoutToken(address) === address) downloadByLink(address, name)
  else await downloadFile({ name }, address)
}

/** Leaves the address to the browser's own download. */
function downloadByLink(address: string, name: string): void {
  const link = document.createElement('a')
  link.href = address
  link.target = '_blank'
  link.rel = 'noopener'
  link.download = name
  document.body.append(link)
  link.click()
  link.remove()
}
