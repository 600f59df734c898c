import { endDraft, readDraft, subscribeToDrafts, writeDraft } from '~/foundation/drafts/drafts'
import { withoutToken } from '~/foundation/server/without-token'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { onUserChange, sameUserGuard } from '~/foundation/store/user-change'
import { noticeText } from '~/messaging/sending/unsent-notice'
import { isApprovalSlashCommand } from '~/messaging/slash/approval-command'
import { runApprovalCommand } from '~/messaging/slash/run-approval-command'
import { runTaskCommand } from '~/messaging/slash/run-task-command'
import { isTaskSlashCommand } from '~/messaging/slash/task-command'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { blocksSending, uploadedRecords } from './attachments/attachment'
import { type AttachmentTray, createAttachmentTray } from './attachments/attachment-tray'
import { keepUnderWay, pageShown } from './under-way'

export const maxMessageLength = 20_000

export interface OutgoingMessage {
  body: string
  attachments: AttachmentRecord[]
}

/** Where a message goes. A rejection says that nothing was sent, and `onLateEcho` after it that it was sent after all. */
export type SendMessage = (message: OutgoingMessage, onLateEcho?: () => void) => Promise<void>

interface Target {
  /** A slug, or "dm:" and the peer's tag; null in the thread of a direct message. */
  conversationKey: string | null
  onSend: SendMessage
}

interface DraftState {
  text: string
  /** A message or a task command is on its way; the next one waits for it. */
  isSending: boolean
  /** The text is a task command that is running, and stays as written. */
  isLocked: boolean
}

/** The message being written in one conversation or thread. Its fields come and go, and other windows show it too. */
export interface Draft {
  subscribe(listener: () => void): () => void
  getState(): DraftState
  tray: AttachmentTray
  write(text: string): void
  /** To be told that a field shows it; the answer, that the field is gone. */
  open(): () => void
  /** Sends the message or runs the command that is written. */
  submit(target: Target): Promise<void>
}

interface FollowingDraft extends Draft {
  /** Takes over what was written elsewhere. */
  follow(): void
}

/** Those that are shown or have something under way. The text and the names of files lie with the other drafts. */
const drafts = new Map<string, FollowingDraft>()
subscribeToDrafts(() => {
  for (const draft of [...drafts.values()]) draft.follow()
})
onUserChange(() => drafts.clear())

/** What is being written under the scope, which names a conversation or thread. */
export function draftOf(scope: string): Draft {
  const draft = drafts.get(scope) ?? createDraft(scope)
  drafts.set(scope, draft)
  return draft
}

function createDraft(scope: string): FollowingDraft {
  const key = `message:${scope}`
  function written(): string {
    const text = readDraft(key)
    return typeof text === 'string' ? text : ''
  }
  const write = (text: string) => (text ? writeDraft(key, text) : endDraft(key))

  const store = createSelectorStore<DraftState>(() => ({ text: written(), isSending: false, isLocked: false }))
  const tray = createAttachmentTray(`message-files:${scope}`)
  let fields = 0

  function letGo(): void {
    // After a sign-out the next user's stands there.
    if (drafts.get(scope) !== draft) return
    if (fields === 0 && !store.getState().isSending && tray.getAttachments().length === 0) drafts.delete(scope)
  }

  /** Takes a text away that was sent, unless the user has worked on it since. */
  function takeAway(text: string): void {
    const now = written()
    if (`${now}\n`.startsWith(`${text}\n`)) write(now.slice(text.length + 1))
  }

  async function sendMessage(message: OutgoingMessage, onSend: SendMessage) {
    const { text } = store.getState()
    const isSameUser = sameUserGuard()
    const attachments = tray.take()
    const endKeeping = keepUnderWay(noticeText(message))
    write('')
    let isGivenBack = false
    try {
      await onSend(message, () => {
        if (!isGivenBack || !isSameUser()) return
        takeAway(text)
        for (const { id } of attachments) tray.remove(id)
      })
      tray.release(attachments)
    } catch {
      await pageShown()
      // The view that sends tells why.
      isGivenBack = isSameUser()
      if (!isGivenBack) return tray.release(attachments)
      const since = written()
      write(since.trim() ? `${text}\n${since}` : text)
      tray.giveBack(attachments)
    } finally {
      endKeeping()
    }
  }

  async function runTask(command: string, target: Target) {
    const { text } = store.getState()
    const isSameUser = sameUserGuard()
    store.setState({ isLocked: true })
    await runTaskCommand(command, { ...target, onCreated: () => isSameUser() && takeAway(text) })
  }

  const draft: FollowingDraft = {
    subscribe: store.subscribe,
    getState: store.getState,
    tray,
    write,
    follow() {
      if (written() !== store.getState().text) store.setState({ text: written() })
      tray.follow()
    },
    open() {
      fields++
      // The field before this one may have let go of it just now.
      drafts.set(scope, draft)
      draft.follow()
      return () => {
        fields--
        letGo()
      }
    },
    async submit(target) {
      const { text, isSending } = store.getState()
      const body = withoutToken(text.trim())
      const attachments = uploadedRecords(tray.getAttachments())
      const isEmpty = !body && attachments.length === 0
      if (isSending || isEmpty || body.length > maxMessageLength || blocksSending(tray.getAttachments())) return

      if (isApprovalSlashCommand(body)) {
        write('')
        runApprovalCommand(body)
        return
      }
      store.setState({ isSending: true })
      if (isTaskSlashCommand(body)) await runTask(body, target)
      else await sendMessage({ body, attachments }, target.onSend)
      store.setState({ isSending: false, isLocked: false })
      letGo()
    },
  }
  return draft
}
