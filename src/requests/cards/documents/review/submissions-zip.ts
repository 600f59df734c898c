import { toast } from '~/foundation/toast/toast'

export function zipNameOf(title: string): string {
  const letters = [...(title || 'documents').replace(/[\\/:*?"<>|]/g, '_')]
  return `${letters.slice(0, 80).join('')}.zip`
}

/** Has the desktop host save these people's submissions as one archive. A cancelled save says nothing; a failed one rejects. */
export async function downloadSubmissionsZip(request: { id: string; title: string }, tags: string[]): Promise<void> {
  if (tags.length === 0) {
    toast('다운로드할 제출물을 선택하세요', 'error')
    return
  }
  const { saved, path, canceled, error } = await api.docRequests.downloadZip(request.id, tags, zipNameOf(request.title))
  if (saved && path) {
    toast('ZIP 다운로드 완료', 'success', { action: { label: '폴더에서 보기', onClick: () => void api.showItemInFolder(path) } })
  } else if (!canceled && error) {
    throw new Error(error)
  }
}
