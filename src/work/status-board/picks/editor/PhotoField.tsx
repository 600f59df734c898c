/*
 * Shows a pick's photo, or the ways to add one, and passes what comes in to the `intake` it is
 * given. Files and pastes go through `takeFirst`, which checks and uploads them, while a phone's
 * file is uploaded already and goes through `takeUploaded`. The chosen photo is not kept here: it
 * returns from the form as `photo`.
 */
import { ImagePlus, Smartphone } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { chooseFiles } from '~/foundation/files/choose-files'
import { clipboardImages, readPaste } from '~/foundation/files/pasted-files'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { PhoneUploadDialog } from '~/foundation/phone-upload/PhoneUploadDialog'
import { useMediaAddress } from '~/foundation/server/media-url'
import { isImageType, type PickPhotoFile } from './pick-form'
import type { PhotoIntake } from './use-photo-intake'

/**
 * Shared by the empty and the uploading box, so the form does not jump when one gives way to the
 * other.
 */
const emptyBox = 'flex h-28 items-center justify-center gap-2 rounded-8 border border-line-strong border-dashed text-muted text-small'

/** A pick's photo, which comes from a file, from a paste anywhere in the window, or from a phone. */
export function PhotoField({ photo, intake, onRemove }: { photo: PickPhotoFile | null; intake: PhotoIntake; onRemove(): void }) {
  const addressOf = useMediaAddress()
  const [isPhoneOpen, setPhoneOpen] = useState(false)
  // An empty choice does nothing, since `takeFirst` skips a missing file.
  const choose = async () => intake.takeFirst(await chooseFiles({ accept: 'image/*' }))

  // As an effect event this sees the latest `intake` at each paste, so the listener need not be
  // added again at every render.
  const takePaste = useEffectEvent(async (event: ClipboardEvent) => {
    if (!event.clipboardData) return
    const { files, hasText } = readPaste(event.clipboardData)
    // A spreadsheet's cells come with a picture of themselves.
    if (hasText && event.clipboardData.getData('text/plain')) return
    const images = files.filter(({ type }) => isImageType(type))
    // Has to come before the `await`: once the listener has returned, the browser goes on with the
    // paste.
    if (images.length > 0) event.preventDefault()
    // Files without an image among them give an empty list, and nothing is taken. The clipboard is
    // read separately only when the event carried no files at all.
    await intake.takeFirst(files.length > 0 ? images : await clipboardImages())
  })
  useEffect(() => {
    // No paste is taken while the phone dialog is open; closing it runs the effect again and adds
    // the listener back.
    if (isPhoneOpen) return
    const onPaste = (event: ClipboardEvent) => void takePaste(event)
    window.addEventListener('paste', onPaste)
    return () => window.removeEventListener('paste', onPaste)
  }, [isPhoneOpen])

  // A present photo wins over the uploading box, so while a replacement uploads the old photo
  // stays in view and no percentage is shown.
  return (
    <div>
      {photo && (
        <div className="relative">
          <img
            src={addressOf(photo.thumbUrl ?? photo.url)}
            alt="대표 사진 미리보기"
            className="aspect-video w-full rounded-8 bg-well object-cover"
          />
          <div className="absolute top-2 right-2 flex items-center rounded-8 bg-sheet p-0.5 shadow-2">
            <Button variant="plain" size="small" onClick={choose}>
              변경
            </Button>
            <IconButton label="핸드폰으로 촬영·업로드" size="small" onClick={() => setPhoneOpen(true)}>
              <Smartphone />
            </IconButton>
            <Button variant="plain-danger" size="small" onClick={onRemove}>
              제거
            </Button>
          </div>
        </div>
      )}
      {!photo && intake.isUploading && (
        <p role="status" className={emptyBox}>
          <Spinner />
          업로드 중… {intake.percent}%
        </p>
      )}
      {!photo && !intake.isUploading && (
        <div className={`${emptyBox} flex-col`}>
          <div className="flex gap-2">
            <Button icon={<ImagePlus size={14} />} onClick={choose}>
              파일에서
            </Button>
            <Button icon={<Smartphone size={14} />} onClick={() => setPhoneOpen(true)}>
              핸드폰으로
            </Button>
          </div>
          복사한 이미지를 그대로 붙여넣어도 돼요 (⌘/Ctrl+V)
        </div>
      )}
      <PhoneUploadDialog
        open={isPhoneOpen}
        mode="image"
        label="추천 대표 사진"
        title="핸드폰으로 사진 올리기"
        description="휴대폰으로 QR 코드를 스캔해 사진을 찍거나 골라 올리세요"
        onClose={() => setPhoneOpen(false)}
        onFile={(file) => {
          // `takeUploaded` does not check the type, so it is checked here. A file that is no image
          // leaves the dialog open for another try.
          if (!isImageType(file.mime)) return
          intake.takeUploaded(file)
          setPhoneOpen(false)
        }}
      />
    </div>
  )
}
