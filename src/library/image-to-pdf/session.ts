import { type ImagesToPdfResult, imagesToPdf } from '~/foundation/images-to-pdf/images-to-pdf'
import { maxPdfImages, type PdfQuality, pdfQualityPresets } from '~/foundation/images-to-pdf/pdf-rules'
import type { PdfLayout } from '~/foundation/pdf/pdf-writer'
import type { PluginContext } from '~/foundation/plugins/context'
import { createUserStore, sameUserGuard } from '~/foundation/store/user-change'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { errorMessage } from '~/platform/bridge/errors'
import { fetchHandedImages, type PdfImageEntry, previewOf, readHandOver, readImageFile } from './images'

/** What a document is built from. Any change drops the built one. */
interface PdfInputs {
  images: PdfImageEntry[]
  layout: PdfLayout
  preset: PdfQuality
}

export interface PdfState {
  inputs: PdfInputs
  /** Also the document's title. Changing it keeps the built document. */
  fileName: string
  result?: ImagesToPdfResult
  /** The last document that was saved or sent. */
  delivered?: ImagesToPdfResult
  isBuilding: boolean
  isFetching: boolean
  /** By the image's id, as they are made. */
  previews: Record<string, string>
}

const emptyPdfState: PdfState = {
  inputs: { images: [], layout: 'fit', preset: 'mid' },
  fileName: 'images',
  isBuilding: false,
  isFetching: false,
  previews: {},
}

/** The pictures outlive the view, but not the window: until they are uploaded they lie nowhere else. */
export const usePdfState = createUserStore<PdfState>(() => emptyPdfState)

export type PdfSession = ReturnType<typeof createPdfSession>

/** What one opening does with the pictures, and the races between changing them and building. */
export function createPdfSession(notify: PluginContext['notify']) {
  const { getState, setState: set } = usePdfState
  let previewing = Promise.resolve()
  const failures = createFailureNotices()

  function change(next: Partial<PdfInputs>) {
    const { inputs: present, previews: made } = getState()
    const inputs = { ...present, ...next }
    const { images, layout, preset } = present
    if (inputs.images === images && inputs.layout === layout && inputs.preset === preset) return
    const previews = Object.fromEntries(Object.entries(made).filter(([id]) => inputs.images.some((image) => image.id === id)))
    set({ inputs, previews, result: undefined })
  }

  function append(images: PdfImageEntry[]) {
    if (images.length === 0) return
    change({ images: [...getState().inputs.images, ...images] })
    // One at a time, so that a single photo is decoded at full size.
    for (const image of images) previewing = previewing.then(() => addPreview(image))
  }

  async function addPreview(image: PdfImageEntry) {
    const isHeld = () => getState().inputs.images.some(({ id }) => id === image.id)
    if (!isHeld()) return
    const preview = await previewOf(image)
    if (isHeld()) set(({ previews }) => ({ previews: { ...previews, [image.id]: preview } }))
  }

  /** False when it failed, or there was nothing to build. What was overtaken by a change is not held. */
  async function build(): Promise<boolean> {
    const { inputs, fileName } = getState()
    if (inputs.images.length === 0) return false
    const preset = pdfQualityPresets.find(({ key }) => key === inputs.preset)
    set({ isBuilding: true })
    try {
      const options = { layout: inputs.layout, quality: preset?.quality, maxEdge: preset?.maxEdge, title: fileName, createdAt: new Date() }
      const result = await imagesToPdf(inputs.images, options)
      failures.takeBack('build')
      if (getState().inputs !== inputs) return true
      set({ result })
      if (result.skipped[0]) notify(`${result.skipped.length}장 제외됨: ${result.skipped[0].reason}`, 'warn')
      return true
    } catch (failure) {
      failures.add('build', notify(`PDF 생성 실패: ${errorMessage(failure)}`, 'error'))
      return false
    } finally {
      set({ isBuilding: false })
    }
  }

  return {
    change,
    build,
    rename: (fileName: string) => set({ fileName }),
    fileName: () => getState().fileName,

    /** The document was saved or sent as it is. */
    markDelivered: (delivered: ImagesToPdfResult) => set({ delivered }),
    /** As the view closes: what was delivered is done with. */
    leave(): void {
      const { delivered, result } = getState()
      if (delivered && delivered === result) set(emptyPdfState, true)
    },

    async addFiles(files: File[]): Promise<void> {
      const offered = files.filter(({ type }) => type.startsWith('image/'))
      const room = () => Math.max(0, maxPdfImages - getState().inputs.images.length)
      if (offered.length === 0) return
      if (room() === 0) return void notify(`이미지는 최대 ${maxPdfImages}장까지 추가할 수 있습니다`, 'warn')
      const isSameUser = sameUserGuard()
      const read = await Promise.all(offered.slice(0, room()).map(readImageFile))
      if (!isSameUser()) return
      // Another drop may have taken room meanwhile.
      const added = read.slice(0, room())
      append(added)
      if (added.length < offered.length) notify(`${offered.length - added.length}장은 개수 제한으로 제외됨`, 'warn')
    },

    /** Pictures from a conversation are not held to the limit. */
    async takeOver(arg: unknown): Promise<void> {
      const { preselected, title } = readHandOver(arg)
      if (preselected.length === 0) return
      set({ isFetching: true, fileName: title?.replace(/\.pdf$/i, '') ?? getState().fileName })
      const isSameUser = sameUserGuard()
      const arrived = await fetchHandedImages(preselected)
      if (!isSameUser()) return
      const held = getState().inputs.images.length
      append(arrived)
      set({ isFetching: false })
      // They may be from long ago, and not meant for whoever gets these.
      if (held > 0 && arrived.length > 0) notify(`앞서 모은 이미지 ${held}장 뒤에 추가했습니다`, 'info')
      if (arrived.length < preselected.length) notify(`${preselected.length - arrived.length}장을 불러오지 못했습니다`, 'warn')
    },

    /** The document of the present inputs: the held one, or built until no change has come between. */
    async document(): Promise<ImagesToPdfResult | undefined> {
      while (!getState().result) if (!(await build())) return undefined
      return getState().result
    },
  }
}
