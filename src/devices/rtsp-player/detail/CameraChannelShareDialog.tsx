/*
 * Lets the user pick a channel and a memo for one camera stream, and sends the stream there as a
 * card. The address with the login is used both in the card and for taking a snapshot. A thumbnail
 * of the stream goes before the snapshot, in the preview as in the card.
 */
import { useLoad } from '~/foundation/async/use-load'
import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { ChannelPickerDialog } from '~/foundation/pickers/ChannelPickerDialog'
import { toast } from '~/foundation/toast/toast'
import type { CameraPayload } from '~/platform/bridge/card-records'
import { cameraService } from '../../cameras/camera-service'
import { injectStreamCredentials } from '../../cameras/stream-urls'
import { type CameraRecord, type CameraStreamProfile, streamTitle } from '../store/records'

interface CameraChannelShareDialogProps {
  camera: CameraRecord
  stream: CameraStreamProfile
  onClose(): void
}

/** Posts a card with which everybody in the channel can play the stream, so its address carries the login. */
export function CameraChannelShareDialog({ camera, stream, onClose }: CameraChannelShareDialogProps) {
  const { name, vendor, location, username, password } = camera
  const url = injectStreamCredentials(stream.url, username, password)
  // Without a picture the card goes out all the same.
  const snapshot = useLoad(stream.thumbnail || !url.trim() ? null : url, cameraService.snapshot)
  // Until a snapshot has come this may be undefined; the dialog then has no preview, and a card
  // sent meanwhile has no picture.
  const thumbnail = stream.thumbnail ?? snapshot.data

  const send = async (channel: string, memo: string) => {
    const { label, protocol, transport, codec_hint } = stream
    // An empty location or vendor becomes undefined, so the card carries no blank text for it.
    const card: CameraPayload = {
      name,
      label,
      protocol,
      url,
      transport,
      codec_hint,
      thumbnail,
      location: location || undefined,
      vendor: vendor || undefined,
    }
    const outcome = await deliverMessage({ channel, msg_type: 'camera', camera: card, body: memo, title: name })
    // Turned into an error so that neither the success message nor onClose is reached: the dialog
    // stays open, and the picker gets the rejected promise. Whatever deliverMessage itself throws
    // goes the same way.
    if (outcome.kind === 'unconfirmed') throw new Error(unconfirmedSendText)
    toast(`'${name}' 카메라를 채널에 등록했습니다`, 'success')
    onClose()
  }
  return (
    <ChannelPickerDialog
      open
      title="카메라 채널 등록"
      defaultBody={streamTitle(camera, stream)}
      bodyPlaceholder="간단한 메모 (선택)"
      attachmentPreview={thumbnail ? { src: thumbnail, name: `${name}.jpg`, mime: 'image/jpeg' } : undefined}
      recentKey="rtsp-player-register"
      onSend={send}
      onCancel={onClose}
    />
  )
}
