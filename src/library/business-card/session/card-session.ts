import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import type { PluginContext } from '~/foundation/plugins/context'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { createUserStore } from '~/foundation/store/user-change'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { errorMessage } from '~/platform/bridge/errors'
import type { ParsedContact } from '../../contact-text/parsed-contact'
import type { OcrProgress } from '../image/card-services'
import type { CardQuad } from '../image/quad'
import type { BusinessCard } from '../storage/card'
import { listCards } from '../storage/card-table'

export interface CardEditorState {
  /** The uncropped photo. Each opening decodes its own, so it also tells one editor from the next. */
  img: HTMLImageElement
  /** The bytes of a new capture, whatever their format; empty for a stored card. */
  pngBase64: string
  quad: CardQuad
  /** The preview under the photo. */
  croppedDataUrl: string | null
  ocrProgress: OcrProgress | null
  rawText: string
  /** Of a new capture. What is changed of a stored card's fields is a draft of that card. */
  fields: ParsedContact
  /** Where the uncropped photo is stored. Like the two below, absent for a new capture. */
  originalUrl?: string
  existing?: BusinessCard
  /** While the corners are still these, the card keeps its picture. */
  keptQuad?: CardQuad
}

/** Whatever was neither saved nor cancelled. It lasts as long as the window, since the photo of a new capture lies nowhere else. */
export const useCardEditors = createUserStore<{ list: CardEditorState[] }>(() => ({ list: [] }))

export const isNewCapture = ({ existing }: CardEditorState): boolean => existing === undefined

export interface CardBatchProgress {
  done: number
  total: number
}

/** The text dialog adds a contact, or edits a card that has no image. */
export type TextDialogTarget = { kind: 'add'; text: string } | { kind: 'edit'; card: BusinessCard }

interface CardViewState {
  /** Newest first. */
  cards: BusinessCard[]
  /** Why some cards may be missing. */
  loadError: string | undefined
  selected: BusinessCard | null
  /** After a save in the editor the card stays selected without its detail. */
  showsDetail: boolean
  /** The photo of the open editor, which stands in place of the detail. */
  openPhoto: HTMLImageElement | null
  /** The editor is saving. */
  busy: boolean
  textDialog: TextDialogTarget | null
  batch: CardBatchProgress | null
}

export type CardSession = ReturnType<typeof createCardSession>

/** The state of one opening of the view. The operations beside this file work on it, and report their own failures. */
export function createCardSession(context: PluginContext) {
  const { getState, setState, subscribe } = createSelectorStore<CardViewState>(() => ({
    cards: [],
    loadError: undefined,
    selected: null,
    showsDetail: false,
    openPhoto: null,
    busy: false,
    textDialog: null,
    batch: null,
  }))

  const refreshCards = oneAtATime(async () => {
    try {
      const cards = await listCards(context)
      // An edit that began from an outdated record would write its old fields over everybody's new ones.
      setState(({ selected }) => ({ cards, selected: cards.find(({ id }) => id === selected?.id) ?? selected }))
    } catch (failure) {
      context.log.warn('listCards 실패', errorMessage(failure))
      setState({ loadError: errorMessage(failure) })
    }
  })

  const changeEditors = (change: (list: CardEditorState[]) => CardEditorState[]) =>
    useCardEditors.setState(({ list }) => ({ list: change(list) }))
  const isOpen = ({ img }: Pick<CardEditorState, 'img'>) => img === getState().openPhoto

  return {
    context,
    getState,
    setState,
    subscribe,
    refreshCards,
    /** By the editor's photo, or by the card of the text dialog. */
    saveFailures: createFailureNotices(),
    reportFailure: (prefix: string, failure: unknown) => context.notify(prefix + errorMessage(failure), 'error'),
    select: (card: BusinessCard) => setState({ selected: card, showsDetail: true, openPhoto: null }),
    clearSelection: () => setState({ selected: null, showsDetail: false }),
    openEditor: () => useCardEditors.getState().list.find(isOpen),
    /** A stored card has one editor at a time. */
    showEditor(editor: CardEditorState) {
      const isReplaced = ({ img, existing }: CardEditorState) => img === editor.img || (existing && existing.id === editor.existing?.id)
      changeEditors((list) => [...list.filter((other) => !isReplaced(other)), editor])
      setState({ openPhoto: editor.img })
    },
    /** Changes the editor of this photo; nothing once it has been saved or cancelled. */
    changeEditor: (img: HTMLImageElement, change: Partial<CardEditorState>) =>
      changeEditors((list) => list.map((editor) => (editor.img === img ? { ...editor, ...change } : editor))),
    /** After a save, or at "취소". */
    endEditor(editor: CardEditorState, showsDetail: boolean) {
      changeEditors((list) => list.filter(({ img }) => img !== editor.img))
      if (isOpen(editor)) setState({ openPhoto: null, showsDetail })
    },
    openTextDialog: (text = '') => setState({ textDialog: { kind: 'add', text } }),
    closeTextDialog: () => setState({ textDialog: null }),
  }
}
