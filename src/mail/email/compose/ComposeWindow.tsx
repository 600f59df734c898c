/*
 * Runs the floating window in which one mail is written. A session made at mount holds the form
 * and the phase of the mail; the window subscribes to it, renders its state and passes edits,
 * files and the request to send back to it. `ComposeSheet` lays out the fields and closes the
 * window after a successful send. While aside, the window is hidden behind a notice but stays
 * mounted, so the session lives on. Around this it takes dropped files, holds the page while
 * sending, and asks before closing on unfinished uploads.
 */
import { type DragEvent, useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react'
import { useConversationChosen } from '~/foundation/conversations/conversation-chosen'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { FloatingWindow } from '~/foundation/kit/floating-window/FloatingWindow'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { Loading } from '~/foundation/kit/states/Loading'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import { dismissToast } from '~/foundation/toast/toast'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import { isPicture } from '../editor/upload-picture'
import type { Notify } from '../notify'
import { AttachmentSection } from './attachments/AttachmentSection'
import { ComposeFooter } from './ComposeFooter'
import type { ComposeTarget } from './compose-target'
import { BlockSection, QuotedSection } from './FoldedSections'
import { offerToGoOn } from './offer-to-go-on'
import { RecipientRows } from './RecipientRows'
import { RegistrationSection } from './RegistrationSection'
import { isBlockOffered } from './session/form'
import { type ComposeSession, createComposeSession } from './session/session'
import type { ComposeState } from './session/state'

/**
 * The dynamic import keeps the editor's code out of this module; the loading text stands in for it
 * until it is there.
 */
const RichBodyEditor = onDemand(
  async () => (await import('../editor/RichBodyEditor')).RichBodyEditor,
  'view',
  <Loading text="편집기를 불러오는 중…" />,
)

export interface ComposeWindowProps {
  /** Read once, like `account`: a window writes one mail. */
  target: ComposeTarget
  account: MailAccount
  notify: Notify
  /** It waits behind a notice while the user looks at a conversation. */
  isAside: boolean
  /**
   * The window doesn't keep this itself: it asks its parent, and steps aside or comes back when
   * `isAside` changes.
   */
  onAside(isAside: boolean): void
  /** Tells which draft of the server the mail is, each time that changes. */
  onDraft(draftId: string | null): void
  /** The mail was sent, its draft deleted, or the window closed, which saves what was changed. */
  onClose(): void
}

/**
 * One key serves new mails, replies and forwards alike, so they share the remembered geometry.
 */
const composeGeometryKey = 'parlora:mail:compose:geometry'
const defaultSize = { w: 880, h: 680 }
const titles = { new: '새 메일', reply: '답장', replyAll: '답장', forward: '전달' }

/**
 * While something is being dragged, the browser tells its types but not yet its files, so this
 * check works for `dragover` as well as for `drop`.
 */
const holdsFiles = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes('Files')

/**
 * The browser sends no `drop` to an element that hasn't cancelled `dragover`, so `takeFiles`
 * depends on this. Dragged text is left to its usual handling.
 */
function allowFiles(event: DragEvent): void {
  if (holdsFiles(event)) event.preventDefault()
}

/** The browser would open them in place of the page. Pictures that were dropped on the body stand there already. */
function takeFiles(event: DragEvent, attach: (files: File[]) => void): void {
  if (!holdsFiles(event)) return
  const files = [...event.dataTransfer.files]
  // A default already prevented means that something inside has handled the drop. This must be
  // read before the `preventDefault` below, which would make it true for each drop. A photo and a
  // PDF dropped on the body leave just the PDF to attach; dropped beside it, both are attached.
  const others = event.isDefaultPrevented() ? files.filter((file) => !isPicture(file)) : files
  event.preventDefault()
  if (others.length > 0) attach(others)
}

/** Where a mail is written: a new one, a reply, a forward, or a draft opened again. Open while mounted. */
export function ComposeWindow({ target, account, notify, isAside, onAside, onDraft, onClose }: ComposeWindowProps) {
  // The initializer makes one session for the life of the window; a later change of `target`,
  // `account` or `notify` doesn't reach it.
  const [session] = useState(() => createComposeSession(target, account, notify))
  // Both functions are handed over without their object, so they can't rely on `this`. `getState`
  // has to return the same object until something changes, or React would keep rendering.
  const state = useSyncExternalStore(session.subscribe, session.getState)
  // What `open` returns becomes the effect's cleanup and so runs when the window unmounts.
  useEffect(() => session.open(), [session])
  const { draftId } = state
  // Runs on mount too, with whatever id there is then, and again when the parent passes another
  // `onDraft`; a stable callback avoids needless repeats.
  useEffect(() => onDraft(draftId), [onDraft, draftId])
  // Whoever presses the notice of a message wants to read that first.
  useConversationChosen(!isAside, () => (session.isUntouched() ? onClose() : onAside(true)))
  // As an effect event it sees the latest `onAside`, so the effect below can depend on `isAside`
  // alone. With the callback as a dependency, a new one from the parent would dismiss the notice
  // and put it up again.
  const comeBack = useEffectEvent(() => onAside(false))
  useEffect(() => {
    if (!isAside) return
    const notice = offerToGoOn(() => comeBack())
    // Takes the notice away when the window comes back, and also when it unmounts while aside,
    // where the notice would lead nowhere.
    return () => dismissToast(notice)
  }, [isAside])
  const isSending = state.phase === 'sending'
  useEffect(() => {
    if (!isSending) return
    // Cancelling `beforeunload` makes the browser ask before it leaves the page. The listener is
    // there just while sending, so at other times the page can be left without a question.
    const finishFirst = (event: BeforeUnloadEvent) => event.preventDefault()
    window.addEventListener('beforeunload', finishFirst)
    return () => window.removeEventListener('beforeunload', finishFirst)
  }, [isSending])
  // Asks just when files are still awaited; a refusal leaves the window open and the uploads
  // running. This is the way of the window's own close button: the footer is given `onClose`
  // directly and doesn't come by here.
  const close = async () => {
    const question = {
      title: '파일을 아직 올리는 중입니다. 닫을까요?',
      description: '다 올라가지 않은 파일은 임시보관 메일에 남지 않습니다.',
      confirmLabel: '닫기',
    }
    if (!session.awaitsFiles() || (await askConfirmation(question))) onClose()
  }
  // The window lies in a layer of its own, but its events come by here.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the same files can be added by a button
    <div onDragOver={allowFiles} onDrop={(event) => takeFiles(event, session.addFiles)}>
      <FloatingWindow
        open={!isAside}
        title={target.draft ? '임시보관 메일' : titles[target.mode]}
        headerExtra={state.savedAt && <span className="mr-2 text-muted text-small">임시저장됨 {state.savedAt}</span>}
        storageKey={composeGeometryKey}
        defaultSize={defaultSize}
        closeDisabled={isSending}
        onClose={() => void close()}
      >
        <ComposeSheet session={session} state={state} target={target} notify={notify} onClose={onClose} />
      </FloatingWindow>
    </div>
  )
}

interface ComposeSheetProps extends Pick<ComposeWindowProps, 'target' | 'notify' | 'onClose'> {
  session: ComposeSession
  state: ComposeState
}

/**
 * Each field shows a value of the session's form and sends its change back through `edit`, naming
 * just what has changed, so the sheet has no copy that could differ from the session.
 */
function ComposeSheet({ session, state, target: { mode }, notify, onClose }: ComposeSheetProps) {
  const { account, edit } = session
  const { form } = state
  // A send without success returns false, and the window stays open with the mail in it.
  const send = async () => {
    if (await session.send()) onClose()
  }
  useShortcuts((event) => {
    if (!isCommandEnter(event)) return
    event.preventDefault()
    // Holding the keys down asks for a single send; the repeated events have their default
    // prevented as well, but start nothing.
    if (!event.repeat) void send()
  })
  // A new mail starts with the focus on its recipients, the other modes in the body, where the
  // writing goes on. The editor also tells the session when text is being composed and when a
  // picture is uploading. The quoted section is there as long as the form has quoted text, so
  // emptying that removes it.
  return (
    <div className="flex h-full scroll-pb-16 flex-col overflow-y-auto">
      <p className="shrink-0 truncate px-4 pt-2.5 pb-0.5 text-muted text-small">{`보낸사람: ${account.display_name} <${account.email}>`}</p>
      <RecipientRows form={form} edit={edit} autoFocus={mode === 'new'} notify={notify} />
      <input
        aria-label="제목"
        placeholder="제목"
        value={form.subject}
        onChange={(event) => edit({ subject: event.target.value })}
        className="h-10 shrink-0 border-line border-b px-4 font-semibold text-ink text-reading outline-none placeholder:font-normal placeholder:text-muted focus:border-accent-focus narrow:h-11 narrow:text-[16px]"
      />
      {isBlockOffered(account.header) && (
        <div className="shrink-0 border-line border-b px-4">
          <BlockSection
            name="머리글"
            html={account.header.html}
            isIncluded={form.includeHeader}
            onInclude={(includeHeader) => edit({ includeHeader })}
          />
        </div>
      )}
      <div className="relative min-h-32 flex-1 narrow:min-h-64">
        <div className="absolute inset-0">
          <RichBodyEditor
            value={form.body}
            onChange={(body) => edit({ body })}
            onCompositionChange={session.setComposing}
            onUploadingChange={session.setAwaitsPicture}
            placeholder={form.includeHeader ? '머리글 아래에 쓸 내용을 입력하세요' : '내용을 입력하세요'}
            autoFocus={mode !== 'new'}
            notify={notify}
          />
        </div>
      </div>
      {/* A toast that only left the buttons below free would cover the fields here. */}
      <div ref={keepClearOfCorner} className="max-h-[45%] shrink-0 divide-y divide-line overflow-y-auto border-line border-t px-4">
        {isBlockOffered(account.signature) && (
          <BlockSection
            name="서명"
            html={account.signature.html}
            isIncluded={form.includeSignature}
            onInclude={(includeSignature) => edit({ includeSignature })}
          />
        )}
        {form.quoted && (
          <QuotedSection
            label={mode === 'forward' ? '전달할 원문' : '인용된 원문'}
            quoted={form.quoted}
            onChange={(quoted) => edit({ quoted })}
          />
        )}
        <AttachmentSection form={form} edit={edit} />
        <RegistrationSection form={form} edit={edit} fieldError={state.fieldError} clearFieldError={session.clearFieldError} />
      </div>
      <ComposeFooter session={session} state={state} onSend={send} onClose={onClose} />
    </div>
  )
}
