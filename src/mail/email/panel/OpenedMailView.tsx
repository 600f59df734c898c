/*
 * Joins a loaded mail to the reader that draws it and carries out what the reader's buttons ask
 * for. Moves and deletions go through `takeOut`, which calls `onLeft` once the call reports that
 * the mail is gone. A flag change goes to the owner through `onFlags` and then to `flagMail`.
 * Previews and downloads hand the id of the part in work back to the reader, whose chip then shows
 * a spinner. Registering in a channel first opens a picker dialog for the channel and a memo.
 */
import { useState } from 'react'
import { openAssistant } from '~/foundation/assistant/open-assistant'
import { useAction } from '~/foundation/async/use-action'
import { TargetPickerDialog } from '~/foundation/pickers/target-picker/TargetPickerDialog'
import { errorMessage } from '~/platform/bridge/errors'
import { isDesktopHost } from '~/platform/bridge/host'
import type { MailAttachmentPart, MailFlags, SpecialFolders } from '~/platform/bridge/tool-records/mail'
import type { ComposeMode } from '../compose/compose-target'
import { flagMail } from '../flagging'
import { folderRoleOf } from '../folder-role'
import { MailReaderView } from '../reader/MailReaderView'
import { inboxPath, type MailLocation } from '../service'
import { deleteWithUndo, type Farewell, type MoveKind, moveAndTell, registerMailToChannel } from './actions'
import { downloadMailAttachment, inlineImageAddress, previewAttachment, proxiedImageAddress, saveAttachmentToLibrary } from './attachments'
import { type OpenedMail, useChannelRegistration } from './use-opened-mail'

interface OpenedMailViewProps {
  opened: OpenedMail
  special: SpecialFolders | undefined
  /**
   * Gets just the flags that changed, such as `{ seen: true }`, so the owner has to merge them
   * into the mail rather than replace its flags.
   */
  onFlags(flags: MailFlags): void
  onCompose(mode: ComposeMode): void
  /** The mail has left the folder. */
  onLeft(): void
  farewell: Farewell
}

/** One attachment at a time. */
function usePartAction(location: MailLocation, work: (mail: MailLocation, part: MailAttachmentPart) => Promise<void>, failedText: string) {
  // Keeps the last part's id even after the work has ended; the return below hides it.
  const [partId, setPartId] = useState<string>()
  const { run, isBusy } = useAction(
    (part: MailAttachmentPart) => {
      // Set before the work starts, so that the chip of this part is the one marked for as long as
      // the action is busy.
      setPartId(part.partId)
      return work(location, part)
    },
    { errorText: (failure) => errorMessage(failure, failedText) },
  )
  // With part '2' in work this gives '2', and `undefined` as soon as the action is no longer busy,
  // whether it succeeded or failed.
  return { run, partId: isBusy ? partId : undefined }
}

/**
 * For windows that are a mere extra: a failure goes to the console and the reader stays as it is.
 */
const logOnly = { onFailure: (failure: unknown) => console.warn('[mail] the window did not open', failure) }

/** The reader, with everything that it offers carried out. */
export function OpenedMailView({ opened, special, onFlags, onCompose, onLeft, farewell }: OpenedMailViewProps) {
  const { location, mail, account } = opened
  // The dialog is taken down by `onCancel`. `onConfirm` just returns the promise of the
  // registration, which rejects when the post is not confirmed.
  const [isRegistering, setIsRegistering] = useState(false)
  // While the special folders are unknown, `sent` is undefined and the registration is looked up
  // for a mail in any folder.
  const registration = useChannelRegistration(opened, special?.sent)
  const preview = usePartAction(location, previewAttachment, '미리보기 실패')
  const download = usePartAction(location, downloadMailAttachment, '다운로드 실패')
  // Nothing here tells the reader which part is being saved, so its chip shows no spinner for it.
  const saveToLibrary = useAction((part: MailAttachmentPart) => saveAttachmentToLibrary(location, part), {
    keyOf: (part) => part.partId,
    errorText: (failure) => errorMessage(failure, '자료실 저장 실패'),
  })
  const assistant = useAction(openAssistant, logOnly)
  // A host without `openChannelWindow` makes this a call that does nothing.
  const channelWindow = useAction(async (slug: string) => api.openChannelWindow?.({ slug }), logOnly)

  // `leave` resolves to false when the user declined or the call failed; the panel then keeps the
  // mail, and the message has already been shown by the action itself.
  const takeOut = useAction(async (leave: () => Promise<boolean>) => (await leave()) && onLeft())
  // Does nothing without a target: an account with no known junk folder gives `undefined` here,
  // and no move is tried.
  const move = (target: string | undefined, kind: MoveKind) => target && takeOut.run(() => moveAndTell(location, target, kind, farewell))

  function flag(change: { seen: boolean } | { flagged: boolean }) {
    // Shown first, without waiting for `flagMail`, so the star or the read state changes at once.
    // `flagMail` gets the same callback to report flags of its own.
    onFlags(change)
    void flagMail(location, change, onFlags)
  }

  return (
    <>
      <MailReaderView
        msg={mail}
        folderRole={folderRoleOf(location.folder, special, account)}
        channelReg={registration}
        onCompose={onCompose}
        onToggleFlag={(flagged) => flag({ flagged })}
        onToggleSeen={(seen) => flag({ seen })}
        onRegisterChannel={() => setIsRegistering(true)}
        onToggleAi={assistant.run}
        onReportSpam={() => move(special?.junk, 'spam')}
        onNotSpam={() => move(inboxPath, 'notSpam')}
        onRestore={() => move(inboxPath, 'restore')}
        onDelete={(purge) => takeOut.run(() => deleteWithUndo(location, { account, messageId: mail.message_id, purge }, farewell))}
        onPreviewAttachment={preview.run}
        previewingPartId={preview.partId}
        onDownloadAttachment={download.run}
        downloadingPartId={download.partId}
        onSaveToVault={isDesktopHost ? saveToLibrary.run : undefined}
        onOpenChannel={isDesktopHost ? channelWindow.run : undefined}
        resolveCidImage={(reference) => inlineImageAddress(location, mail.attachments, reference)}
        resolveRemoteImageUrl={proxiedImageAddress}
      />
      {isRegistering && (
        <TargetPickerDialog
          title="메일 등록"
          subject={`mail:${mail.message_id}`}
          defaultBody={mail.subject}
          onConfirm={(slug, memo) => registerMailToChannel(location, slug, memo)}
          onCancel={() => setIsRegistering(false)}
        />
      )}
    </>
  )
}
