/*
 * Lets the user draw on the picture that the opening window has put into `pictureWindow`. The
 * picture is fetched and measured first, and the editor is rendered once. Saving runs in the
 * opener, which also notes the shapes in the shared request.
 */
import '~/foundation/look/theme.css'
import { createRoot } from 'react-dom/client'
import { AnnotationEditor } from '~/foundation/annotations/AnnotationEditor'
import { useAction } from '~/foundation/async/use-action'
import { toBase64 } from '~/foundation/files/base64'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import type { AnnotationShape } from '~/platform/bridge/records'

/** The picture window while somebody draws on a picture that is no message's attachment. */
const { request, saveDrawing }: NonNullable<typeof pictureWindow> = opener.pictureWindow
const backToPicture = () => location.replace('/desktop/pictures/')

function PictureEditor(picture: { pngBase64: string; width: number; height: number }) {
  // The page goes back only after a successful save. On failure the editor stays, with the error
  // above it.
  const save = useAction((shapes: AnnotationShape[]) => saveDrawing(shapes).then(backToPicture), { inline: true, errorText: '저장 실패: ' })
  return (
    <div className="flex h-full flex-col">
      {save.error && <ErrorStrip text={save.error} />}
      <AnnotationEditor {...picture} initialShapes={request.annotations} onSaveVector={save.run} onCancel={backToPicture} />
    </div>
  )
}

/**
 * One download serves both the measuring and the base64 text.
 */
const file = await (await fetch(request.src)).blob()
const { width, height } = await createImageBitmap(file)
const root = document.getElementById('root')
if (root) createRoot(root).render(<PictureEditor pngBase64={await toBase64(file)} width={width} height={height} />)
