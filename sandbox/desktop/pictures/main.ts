/*
 * Draws the pictures of the opener's request on a canvas, one at a time, with their annotations on
 * top. `shown` is the index that the buttons start from, and `show` moves it. Drawing and
 * downloading are handed back to the opener.
 */
import { drawAnnotationShape } from '~/foundation/annotations/draw-shape'
import type { GalleryItem } from '~/platform/bridge/core'
import { viewerItems } from '~/shell/image-viewer/viewer-items'

/** The window with pictures, which the application itself leaves to its host. */
const { request, ask, download }: NonNullable<typeof pictureWindow> = opener.pictureWindow
const { items, first } = viewerItems(request)
let shown = first

const title = document.getElementById('title')
const canvas = document.querySelector('canvas')

async function show(index: number): Promise<void> {
  // Wraps at both ends: of 3 pictures, -1 gives 2 and 3 gives 0. With no pictures the result is
  // NaN, no item is found and nothing is drawn.
  shown = (index + items.length) % items.length
  const item: GalleryItem | undefined = items[shown]
  const surface = canvas?.getContext('2d')
  if (!item || !canvas || !surface || !title) return
  title.textContent = items.length > 1 ? `${item.name} (${shown + 1}/${items.length})` : (item.name ?? '')
  const picture = new Image()
  picture.src = item.src
  // The natural size is known only once the picture is loaded.
  await picture.decode()
  // Setting a canvas's size clears it, so this must come before the drawing.
  canvas.width = picture.naturalWidth
  canvas.height = picture.naturalHeight
  surface.drawImage(picture, 0, 0)
  for (const shape of item.annotations ?? []) drawAnnotationShape(surface, shape)
}

function onPress(id: string, isOffered: boolean, act: () => void): void {
  const button = document.getElementById(id)
  if (button) button.hidden = !isOffered
  button?.addEventListener('click', act)
}

onPress('previous', items.length > 1, () => void show(shown - 1))
onPress('next', items.length > 1, () => void show(shown + 1))
if (request.annotate_scope) {
  onPress('annotate', request.can_annotate, () => location.replace('/desktop/picture-editor/'))
  onPress('download', true, () => void download())
} else {
  // The index is read at the click, so it belongs to the picture then shown.
  onPress('annotate', request.can_annotate, () => ask('annotate', items[shown]?.attachment_index ?? 0))
  onPress('download', request.notification_id !== null, () => ask('download', items[shown]?.attachment_index ?? 0))
}
void show(first)
