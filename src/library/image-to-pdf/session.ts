import { type ImagesToPdfResult, imagesToPdf } from '~/foundation/images-to-pdf/images-to-pdf'
import { maxPdfImages, type PdfQuality, pdfQualityPresets } from '~/foundation/images-to-pdf/pdf-rules'
import type { PdfLayout } from '~/foundation/pdf/pdf-writer'
import type { PluginContext } from '~/foundation/plugins/context'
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
  isBuilding: boolean
  isFetching: boolean
  /** By the image's id, as they are made. */
  previews: Record<string, string>
}

export const emptyPdfState: PdfState = {
  inputs: { images: [], layout: 'fit', preset: 'mid' },
  fileName: 'images',
  isBuilding: false,
  isFetching: false,
  previews: {},
}

export type PdfSession = ReturnType<typeof createPdfSession>

/** The pictures of one opening, and the races between changing them and building. */
export function createPdfSession(notify: PluginContext['notify'], publish: (state: PdfState) => void) {
  let state = emptyPdfState
  let previewing = Promise.resolve()

  function set(change: Partial<PdfState>) {
    state = { ...state, ...change }
    publish(state)
  }

  function change(next: Partial<PdfInputs>) {
    const inputs = { ...state.inputs, ...next }
    const { images, layout, preset } = state.inputs
    if (inputs.images === images && inputs.layout === layout && inputs.preset === preset) return
    const previews = Object.fromEntries(Object.entries(state.previews).filter(([id]) => inputs.images.some((image) => image.id === id)))
    set({ inputs, previews, result: undefined })
  }

  function append(images: PdfImageEntry[]) {
    if (images.length === 0) return
    change({ images: [...state.inputs.images, ...images] })
    // One at a time, so that a single photo is decoded at full size.
    for (const image of images) previewing = previewing.then(() => addPreview(image))
  }

  async function addPreview(image: PdfImageEntry) {
    if (!state.inputs.images.some(({ id }) => id === image.id)) return
    const preview = await previewOf(image)
    set({ previews: { ...state.previews, [image.id]: preview } })
  }

  /** False when it failed, or there was nothing to build. What was overtaken by a change is not held. */
  async function build(): Promise<boolean> {
    const { inputs, fileName } = state
    if (inputs.images.length === 0) return false
    const preset = pdfQualityPresets.find(({ key }) => key === inputs.preset)
    set({ isBuilding: true })
    try {
      const options = { layout: inputs.layout, quality: preset?.quality, maxEdge: preset?.maxEdge, title: fileName, createdAt: new Date() }
      const result = await imagesToPdf(inputs.images, options)
      if (state.inputs !== inputs) return true
      set({ result })
      if (result.skipped[0]) notify(`${result.skipped.length}장 제외됨: ${result.skipped[0].reason}`, 'warn')
      return true
    } catch (failure) {
      notify(`PDF 생성 실패: ${errorMessage(failure)}`, 'error')
      return false
    } finally {
      set({ isBuilding: false })
    }
  }

  return {
    change,
    build,
    rename: (fileName: string) => set({ fileName }),
    fileName: () => state.fileName,

    async addFiles(files: File[]): Promise<void> {
      const offered = files.filter(({ type }) => type.startsWith('image/'))
      const room = () => Math.max(0, maxPdfImages - state.inputs.images.length)
      if (offered.length === 0) return
      if (room() === 0) return notify(`이미지는 최대 ${maxPdfImages}장까지 추가할 수 있습니다`, 'warn')
      const read = await Promise.all(offered.slice(0, room()).map(readImageFile))
      // Another drop may have taken room meanwhile.
      const added = read.slice(0, room())
      append(added)
      if (added.length < offered.length) notify(`${offered.length - added.length}장은 개수 제한으로 제외됨`, 'warn')
    },

    /** Pictures from a conversation are not held to the limit. */
    async takeOver(arg: unknown): Promise<void> {
      const { preselected, title } = readHandOver(arg)
      if (preselected.length === 0) return
      set({ isFetching: true, fileName: title?.replace(/\.pdf$/i, '') ?? state.fileName })
      const arrived = await fetchHandedImages(preselected)
      append(arrived)
      set({ isFetching: false })
      if (arrived.length < preselected.length) notify(`${preselected.length - arrived.length}장을 불러오지 못했습니다`, 'warn')
    },

    /** The document of the present inputs: the held one, or built until no change has come between. */
    async document(): Promise<ImagesToPdfResult | undefined> {
      while (!state.result) if (!(await build())) return undefined
      return state.result
    },
  }
}
