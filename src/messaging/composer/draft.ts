import { saveOtaDraft, takeOtaDraft } from '~/foundation/conversations/unsent-drafts'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { isApprovalSlashCommand } from '~/messaging/slash/approval-command'
import { runApprovalCommand } from '~/messaging/slash/run-approval-command'
import { runTaskCommand } from '~/messaging/slash/run-task-command'
import { isTaskSlashCommand } from '~/messaging/slash/task-command'
import type { AttachmentRecord } from '~/platform/bridge/records'
import { blocksSending, uploadedRecords } from './attachments/attachment'
import { type AttachmentTray, createAttachmentTray } from './attachments/attachment-tray'

export const maxMessageLength = 20_000

export interface OutgoingMessage {
  body: string
  attachments: AttachmentRecord[]
}

/** Where a message goes. A rejection says that nothing was sent, and `onLateEcho` after it that it was sent after all. */
export type SendMessage = (message: OutgoingMessage, onLateEcho?: () => void) => Promise<void>

export interface Target {
  /** A slug, or "dm:" and the peer's tag; null in the thread of a direct message. */
  channelSlug: string | null
  onSend: SendMessage
}

export interface DraftState {
  text: string
  /** A message or a task command is on its way; the next one waits for it. */
  isSending: boolean
  /** The text is a task command that is running, and stays as written. */
  isLocked: boolean
}

export interface Draft {
  subscribe(listener: () => void): () => void
  getState(): DraftState
  tray: AttachmentTray
  write(text: string): void
  /**
   * Begins in a conversation or thread, with the text that was left there a while ago. The answer leaves it again: what is
   * written stays behind for the next visit, the files do not.
   */
  open(scope: string): () => void
  /** Keeps the text for the case that the window loads anew. */
  keep(): void
  /** Sends the message or runs the command that is written. False when the field belongs to another conversation afterwards. */
  submit(target: Target): Promise<boolean>
}

/** The time between opening a conversation and leaving it. What began in one visit may end in another. */
interface Visit {
  scope: string
  /** The task command that is running. Its text stays in the field, but must not be offered again once the task exists. */
  command?: string
}

/** What is being written in one composer, which stays mounted from one conversation to the next. */
export function createDraft(): Draft {
  const store = createSelectorStore<DraftState>(() => ({ text: '', isSending: false, isLocked: false }))
  const tray = createAttachmentTray()
  let visit: Visit | null = null

  const write = (text: string) => store.setState({ text })

  function open(scope: string) {
    const opened: Visit = { scope }
    visit = opened
    store.setState({ text: takeOtaDraft(scope) ?? '', isSending: false, isLocked: false })
    return () => {
      const { text } = store.getState()
      saveOtaDraft(scope, text === opened.command ? '' : text)
      visit = null
      tray.clear()
    }
  }

  /** Changes what is written for a visit's conversation: in the field, or else where it waits for the next visit. */
  function rewrite({ scope }: Visit, change: (written: string) => string): boolean {
    const isShown = visit?.scope === scope
    if (isShown) write(change(store.getState().text))
    else saveOtaDraft(scope, change(takeOtaDraft(scope) ?? ''))
    return isShown
  }

  /** Puts a text back that was not sent, before what was written since. */
  const giveBack = (from: Visit, text: string) => rewrite(from, (since) => (since.trim() ? `${text}\n${since}` : text))

  /** Undoes `giveBack`, unless the user has worked on that text since. */
  const takeAway = (from: Visit, text: string) =>
    rewrite(from, (written) => (`${written}\n`.startsWith(`${text}\n`) ? written.slice(text.length + 1) : written))

  function endSending(from: Visit): boolean {
    if (visit !== from) return false
    store.setState({ isSending: false, isLocked: false })
    return true
  }

  async function sendMessage(from: Visit, message: OutgoingMessage, onSend: SendMessage) {
    const { text } = store.getState()
    const attachments = tray.take()
    store.setState({ text: '', isSending: true })
    let isGivenBack = false
    try {
      await onSend(message, () => {
        if (!isGivenBack) return
        takeAway(from, text)
        for (const { id } of attachments) tray.remove(id)
      })
      tray.release(attachments)
    } catch {
      // The view that sends tells why.
      isGivenBack = true
      if (giveBack(from, text)) tray.giveBack(attachments)
      else tray.release(attachments)
    }
  }

  async function runTask(from: Visit, command: string, target: Target) {
    const { text } = store.getState()
    from.command = text
    store.setState({ isSending: true, isLocked: true })
    const onCreated = () => {
      if (visit === from) write('')
    }
    const isCreated = await runTaskCommand(command, { ...target, onCreated })
    from.command = undefined
    if (!isCreated && visit !== from) giveBack(from, text)
  }

  return {
    subscribe: store.subscribe,
    getState: store.getState,
    tray,
    write,
    open,
    keep() {
      if (visit) saveOtaDraft(visit.scope, store.getState().text)
    },
    async submit(target) {
      const from = visit
      const { text, isSending } = store.getState()
      const body = text.trim()
      const attachments = uploadedRecords(tray.getAttachments())
      const isEmpty = !body && attachments.length === 0
      if (!from || isSending || isEmpty || body.length > maxMessageLength || blocksSending(tray.getAttachments())) return false

      if (isApprovalSlashCommand(body)) {
        write('')
        runApprovalCommand(body)
        return false
      }
      if (isTaskSlashCommand(body)) await runTask(from, body, target)
      else await sendMessage(from, { body, attachments }, target.onSend)
      return endSending(from)
    },
  }
}
