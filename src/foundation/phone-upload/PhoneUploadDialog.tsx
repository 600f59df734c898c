import { NotYetBuilt } from '~/foundation/not-yet-built'

/** A file that the phone has brought to the server. */
export interface PhoneFile {
  /** A server path or an absolute address. */
  url: string
  name: string
  mime: string
  size: number
  width?: number
  height?: number
}

interface PhoneUploadDialogProps {
  open: boolean
  onClose(): void
  /** Called once for each file that arrives. */
  onFile(file: PhoneFile): void
  mode?: 'image' | 'any'
  /** Tells the server, and the phone's page, what the files are for. */
  label?: string
  title?: string
  description?: string
}

/** Shows a QR code with which the user's phone uploads pictures and files. */
export function PhoneUploadDialog(_props: PhoneUploadDialogProps) {
  return <NotYetBuilt />
}
