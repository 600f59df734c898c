/** Hands the data to the browser's download; where the file lands is the host's business. */
export function saveBlob(name: string, data: Blob, releaseAfterMs = 1000): void {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(data)
  link.download = name || 'download'
  link.hidden = true
  document.body.append(link)
  link.click()
  link.remove()
  setTimeout(() => URL.revokeObjectURL(link.href), releaseAfterMs)
}

export function saveTextFile(name: string, text: string, type = 'text/csv;charset=utf-8'): void {
  saveBlob(name, new Blob([text], { type }))
}

export function saveBytesFile(name: string, bytes: Uint8Array<ArrayBuffer>, type = 'application/octet-stream'): void {
  saveBlob(name, new Blob([bytes], { type }))
}
