import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { type PickPhotoFile, photoRefusal } from './pick-form'

export type PhotoIntake = ReturnType<typeof usePhotoIntake>

/** Checks and uploads one photo at a time. `onError` also gets `undefined`, when the last error is over. */
export function usePhotoIntake(onPhoto: (photo: PickPhotoFile) => void, onError: (text: string | undefined) => void) {
  const [percent, setPercent] = useState(0)
  const upload = useAction(
    async (file: File) => {
      const refusal = photoRefusal(file)
      onError(refusal)
      if (refusal) return
      setPercent(0)
      const content = { data: await file.arrayBuffer(), name: file.name, mime: file.type }
      onPhoto(await api.uploadFile(content, ({ sent, total }) => total > 0 && setPercent(Math.round((sent / total) * 100))))
    },
    { onFailure: () => onError('사진 업로드에 실패했어요. 다시 시도해 주세요.') },
  )
  return {
    isUploading: upload.isBusy,
    percent,
    /** The first of the files, if there is one. */
    async takeFirst([file]: File[]) {
      if (file) await upload.run(file)
    },
    /** What a phone has uploaded already. */
    takeUploaded(photo: PickPhotoFile) {
      onError(undefined)
      onPhoto(photo)
    },
  }
}
