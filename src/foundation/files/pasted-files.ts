declare global {
  interface Permissions {
    /** Missing in TypeScript's own list. */
    query(right: { name: 'clipboard-read' }): Promise<PermissionStatus>
  }
}

interface PastedContent {
  files: File[]
  /** There is text to paste as well. */
  hasText: boolean
}

export const pastedPictureName = (type: string) => `pasted-${Date.now()}.${type.split('/')[1] || 'png'}`

/**
 * What a paste brings. Copied files come with their names as text, which nobody wants pasted; copied table cells come with
 * a picture of themselves, and there the text is what matters.
 */
export function readPaste(data: DataTransfer): PastedContent {
  const files = [...data.items].flatMap((item) => (item.kind === 'file' || item.type.startsWith('image/') ? (item.getAsFile() ?? []) : []))
  const text = data.getData('text/plain')
  if (!text || files.some((file) => text.includes(file.name))) return { files, hasText: files.length === 0 }
  return { files: files.map((file) => new File([file], pastedPictureName(file.type), { type: file.type })), hasText: true }
}

/**
 * Pictures that some hosts keep in the system's clipboard only, beside the text that is pasted. Nobody is asked for the
 * right to read it, since that would interrupt every paste.
 */
export async function clipboardImages(): Promise<File[]> {
  try {
    const { state } = await navigator.permissions.query({ name: 'clipboard-read' })
    if (state !== 'granted') return []
    const images: File[] = []
    for (const item of await navigator.clipboard.read()) {
      for (const type of item.types.filter((one) => one.startsWith('image/'))) {
        images.push(new File([await item.getType(type)], pastedPictureName(type), { type }))
      }
    }
    return images
  } catch {
    // Not every browser lets a page read it.
    return []
  }
}
