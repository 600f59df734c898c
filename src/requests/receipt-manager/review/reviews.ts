import type { PhoneFile } from '~/foundation/phone-upload/phone-pickup'
import type { PluginContext } from '~/foundation/plugins/context'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { sameUserGuard } from '~/foundation/store/user-change'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { errorMessage } from '~/platform/bridge/errors'
import type { ReceiptAttachment, ReceiptFields, ReceiptRecord, SaveAction } from '../records'
import { extractReceipt } from '../service'
import { blankForm, joinChanges, type ReceiptFormState, recognisedForm, storedForm, withChange } from './form-state'
import { downloadPhoneFile } from './image-sources'
import { endReviewDraft, keepPictures, keepReviewDraft, leftReview, takeKeptPictures, typedBefore } from './review-drafts'
import { storeForm } from './store-form'

/** One opening of the review form. */
interface Review {
  id: number
  form: ReceiptFormState
  /** What the user has changed, which recognition leaves alone. */
  typed: ReceiptFields
  /** Of a new receipt. It is uploaded with the save when recognition has not stored it. */
  image?: File
  extracting: boolean
  saving: boolean
  /** It holds changes from before: the form without them. */
  untouched?: ReceiptFormState
}

export interface ReviewListeners {
  notify: PluginContext['notify']
  onSaved(): void
}

/** What recognition made of an image; without a form when the call failed. */
interface Reading {
  form?(preview: string): ReceiptFormState
  notice?: Parameters<PluginContext['notify']>
}

async function readImage(image: File): Promise<Reading> {
  try {
    const answer = await extractReceipt(image)
    return {
      form: (preview) => recognisedForm(answer, preview),
      notice: answer.ok ? undefined : [answer.error || 'AI 인식 실패 — 수동 입력하세요', 'warn'],
    }
  } catch (failure) {
    return { notice: [`인식 실패: ${errorMessage(failure)} — 이미지는 유지됩니다. 직접 입력 후 저장하세요`, 'error'] }
  }
}

async function uploadImage(image: File): Promise<ReceiptAttachment> {
  const { url, mime, size } = await api.uploadFile({ data: await image.arrayBuffer(), name: image.name, mime: image.type })
  return { url, mime, size }
}

const uploads = new WeakMap<File, Promise<ReceiptAttachment>>()

/** Also for a form that is there again before its save has ended: by its picture's address a receipt is known. */
function uploadOnce(image: File): Promise<ReceiptAttachment> {
  const upload = uploads.get(image) ?? uploadImage(image)
  uploads.set(image, upload)
  upload.catch(() => uploads.delete(image))
  return upload
}

/** What a form that nobody has touched leaves to be kept: it has no draft. */
const untouchedPicture = ({ image, typed }: Review): File[] => (image && Object.keys(typed).length === 0 ? [image] : [])

/** By the stored receipt; a new one has no id. They outlive the tool, as the form does. */
const failures = createFailureNotices()

/**
 * The one review form, and whatever waits for it: images from any source in the order of their arrival, and before them
 * the readings that came after their form was closed.
 */
export function createReviews({ notify, onSaved }: ReviewListeners) {
  const { getState, setState, subscribe } = createSelectorStore<{ shown?: Review }>(() => ({}))
  const current = () => getState().shown
  let waitingImages: (File | PhoneFile)[] = []
  let lateReadings: { image: File; reading: Reading }[] = []
  /** The reviews whose reading is still wanted. */
  const awaited = new Set<number>()
  let downloading: PhoneFile | undefined
  let lastId = 0
  let preview = ''

  function update(id: number, change: (review: Review) => Partial<Review>): void {
    const shown = current()
    if (shown?.id === id) setState({ shown: { ...shown, ...change(shown) } })
  }

  function open(form: ReceiptFormState, more?: Partial<Review>): number {
    const id = ++lastId
    setState({ shown: { id, form, typed: {}, extracting: false, saving: false, ...more } })
    return id
  }

  function openImage(image: File): number {
    preview = URL.createObjectURL(image)
    return open(blankForm(preview), { image })
  }

  function fill(id: number, { form, notice }: Reading): void {
    update(id, ({ typed, form: { attachments } }) => ({
      extracting: false,
      // By its picture's address a receipt is found that an earlier save may have stored.
      ...(form && { form: withChange(form(preview), attachments ? { ...typed, attachments } : typed) }),
    }))
    keepTyped()
    if (notice) failures.add(current()?.form.editingId, notify(...notice))
  }

  async function recognise(image: File): Promise<void> {
    const id = openImage(image)
    update(id, () => ({ extracting: true }))
    awaited.add(id)
    const reading = await readImage(image)
    if (!awaited.delete(id)) return
    if (current()?.id === id) return fill(id, reading)
    lateReadings.push({ image, reading })
    showNext()
  }

  async function download(file: PhoneFile): Promise<void> {
    downloading = file
    const [outcome] = await Promise.allSettled([downloadPhoneFile(file)])
    if (downloading !== file) return
    downloading = undefined
    if (outcome.status === 'rejected') notify(`모바일 업로드 처리 실패: ${errorMessage(outcome.reason)}`, 'error')
    else if (accepts(outcome.value)) waitingImages.unshift(outcome.value)
    showNext()
  }

  function accepts(file: File): boolean {
    const isImage = file.type.startsWith('image/')
    if (!isImage) notify('이미지 파일만 가능합니다', 'warn')
    return isImage
  }

  function showNext(): void {
    if (current()) return
    const late = lateReadings.shift()
    const next = late || downloading ? undefined : waitingImages.shift()
    if (late) fill(openImage(late.image), late.reading)
    else if (next) void (next instanceof File ? recognise(next) : download(next))
  }

  function enqueue(image: File | PhoneFile): void {
    waitingImages.push(image)
    showNext()
  }

  function keepTyped(): void {
    const shown = current()
    if (shown) keepReviewDraft(shown)
  }

  /** A running recognition goes on, and opens the form again. */
  function hide(): void {
    if (preview) URL.revokeObjectURL(preview)
    preview = ''
    setState({ shown: undefined })
    showNext()
  }

  async function withStoredImage({ id, form, image }: Review): Promise<ReceiptFormState> {
    if (!image || form.attachments?.length) return form
    const attachments = [await uploadOnce(image)]
    update(id, (review) => ({ form: { ...review.form, attachments } }))
    keepTyped()
    return { ...form, attachments }
  }

  async function saveReceiptForm(action: SaveAction): Promise<void> {
    const review = current()
    if (!review || review.saving) return
    const isSameUser = sameUserGuard()
    update(review.id, () => ({ saving: true }))
    try {
      await storeForm(await withStoredImage(review), review.typed, action)
    } catch (failure) {
      update(review.id, () => ({ saving: false }))
      if (current()?.id !== review.id && isSameUser()) keepPictures(untouchedPicture(review))
      return failures.add(review.form.editingId, notify(`저장 실패: ${errorMessage(failure)}`, 'error'))
    }
    awaited.delete(review.id)
    failures.takeBack(review.form.editingId)
    notify(action === 'submit' ? '제출 완료' : '저장 완료', 'success')
    endReviewDraft(review.form)
    if (current()?.id === review.id) hide()
    onSaved()
  }

  return {
    subscribe,
    current,
    saveReceiptForm,
    addPhoneFile: (file: PhoneFile) => enqueue(file),
    addReceiptImage(image: File): void {
      if (accepts(image)) enqueue(image)
    },
    editReceipt(receipt: ReceiptRecord): void {
      const form = storedForm(receipt)
      const typed = typedBefore(form)
      const isRestored = Object.keys(typed).length > 0
      open(withChange(form, typed), { typed, untouched: isRestored ? form : undefined })
    },
    /** Opens the new receipt again that was half-written when the tool was left, and after it the pictures that waited. */
    resume(): void {
      const left = current() ? undefined : leftReview()
      if (left) {
        if (left.image) preview = URL.createObjectURL(left.image)
        open(left.image ? { ...left.form, image_url: preview } : left.form, { typed: left.typed, image: left.image })
      }
      for (const picture of takeKeptPictures()) enqueue(picture)
    },
    /** Gives up what was typed. */
    close(): void {
      const shown = current()
      if (shown) endReviewDraft(shown.form)
      hide()
    },
    /** Gives up the changes from before. */
    dropChanges(): void {
      const shown = current()
      if (!shown?.untouched) return
      setState({ shown: { ...shown, form: shown.untouched, typed: {}, untouched: undefined } })
      keepTyped()
    },
    change(fields: ReceiptFields): void {
      setState(({ shown }) => ({
        shown: shown && { ...shown, form: withChange(shown.form, fields), typed: joinChanges(shown.typed, fields) },
      }))
      keepTyped()
    },
    /** Ends the form and all that is under way, when the tool is left. */
    clear(): void {
      const shown = current()
      const untouched = shown && !shown.saving ? untouchedPicture(shown) : []
      keepPictures([...untouched, ...lateReadings.map(({ image }) => image), ...(downloading ? [downloading] : []), ...waitingImages])
      waitingImages = []
      lateReadings = []
      downloading = undefined
      awaited.clear()
      hide()
    },
  }
}
