const mebibyte = 1024 ** 2

/** What is larger goes out as a download link. */
const largeAttachmentThreshold = 10 * mebibyte

export const isLargeAttachment = ({ size }: { size: number }): boolean => size > largeAttachmentThreshold

/** "1.5MB", and below that whole kilobytes, rounded up. */
export function formatAttachmentSize(bytes: number): string {
  return bytes >= mebibyte ? `${(bytes / mebibyte).toFixed(1)}MB` : `${Math.ceil(bytes / 1024)}KB`
}
