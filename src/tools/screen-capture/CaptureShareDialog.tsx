/*
 * Asks for a channel and a message, then posts one capture there. The dialog previews the picture
 * already in memory, while sending reads the file again by its path and takes width and height
 * from the record. It closes after the post has gone through; a failure is passed on to the
 * picker.
 */
import { fromBase64 } from '~/foundation/files/base64'
import { ChannelPickerDialog } from '~/foundation/pickers/ChannelPickerDialog'
import type { PluginContext } from '~/foundation/plugins/context'
import { sharePicture } from '../pieces/share-picture'
import { captureSummary, fileNameOf, type OpenCapture, pngAddress, readPicture } from './captures'

interface CaptureShareDialogProps {
  ctx: PluginContext
  capture: OpenCapture
  open: boolean
  onClose(): void
}

export function CaptureShareDialog({ ctx, capture: { record, pngBase64 }, open, onClose }: CaptureShareDialogProps) {
  const { file_path, width, height } = record
  const name = fileNameOf(file_path)
  const send = async (channel: string, body: string) => {
    // The file as it is now, not as it was when it was opened.
    const file = await readPicture(file_path)
    // Thrown so that onSend rejects and the dialog isn't closed as if the picture had been sent.
    if (!file) throw new Error('파일을 읽을 수 없습니다')
    // A message that was emptied falls back to the summary, which is also the text offered at
    // first.
    const post = { title: '[Screen Capture]', body: body || captureSummary(record), what: '이미지 첨부' }
    await sharePicture(ctx, channel, { name, bytes: fromBase64(file), width, height }, post)
    onClose()
  }
  return (
    <ChannelPickerDialog
      open={open}
      title="스크린샷 공유"
      defaultBody={captureSummary(record)}
      bodyPlaceholder="간단한 설명 (선택)"
      attachmentPreview={{ src: pngAddress(pngBase64), name, mime: 'image/png' }}
      recentKey="screen-capture"
      onSend={send}
      onCancel={onClose}
    />
  )
}
