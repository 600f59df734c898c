/*
 * Shows the buttons that archive, restore or leave a channel, together with the dialogs that ask
 * before it happens. A press stores which question is open, and the matching dialog's confirmation
 * starts the work through `actions`. Leaving a channel that is not private skips the question.
 * Archiving and restoring go through `actions.change`, which also reports success and counts a
 * change log entry, while leaving goes through `actions.run` and then closes the panel.
 */
import { Archive, ArchiveRestore, LogOut } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { ConfirmDialog } from '~/foundation/kit/dialogs/ConfirmDialog'
import type { ChannelRecord } from '~/platform/bridge/records'
import { type ChannelActions, leaveChannel } from './channel-actions'
import type { ChannelRights } from './rights'
import { useChannelInfoT } from './texts'

interface FooterProps {
  channel: ChannelRecord
  /**
   * `archive` covers both directions; `channel.archived` decides whether the archive or the
   * restore button appears, so the two are not shown together.
   */
  rights: ChannelRights
  actions: ChannelActions
  onClosePanel(): void
}

/** Closing the channel for everybody, or leaving it. */
export function Footer({ channel, rights, actions, onClosePanel }: FooterProps) {
  const t = useChannelInfoT()
  // One value for three dialogs, so at most one of them is open; null means none. 'leave' is set
  // just for a private channel.
  const [question, setQuestion] = useState<'archive' | 'restore' | 'leave' | null>(null)
  const close = () => setQuestion(null)
  // Stands below the hooks on purpose: React needs the same hooks on each render, even when the
  // rights change between two of them.
  if (!rights.archive && !rights.leave) return null

  const { slug, name } = channel
  // Used by the button directly and by the dialog of a private channel, so both ways end alike.
  const leave = () =>
    actions.run('leave', async () => {
      // Throws when the server refuses to unsubscribe; the panel then stays open and `run` turns
      // the failure into `actions.error`. On success this has already led the user to another
      // channel or to the list.
      await leaveChannel(slug)
      onClosePanel()
    })
  // `busy` names just the newest action under way, so at most one of these three flags is true.
  const isArchiving = actions.busy === 'archive'
  const isRestoring = actions.busy === 'restore'
  const isLeaving = actions.busy === 'leave'
  return (
    <div className="flex flex-wrap gap-2 border-line border-t px-4 py-4">
      {rights.archive && !channel.archived && (
        <Button icon={<Archive size={14} />} busy={isArchiving} onClick={() => setQuestion('archive')}>
          {t(isArchiving ? 'channelInfo.archiveBusy' : 'channelInfo.archiveButton')}
        </Button>
      )}
      {rights.archive && channel.archived && (
        <Button icon={<ArchiveRestore size={14} />} busy={isRestoring} onClick={() => setQuestion('restore')}>
          {t(isRestoring ? 'channelInfo.unarchiveBusy' : 'channelInfo.unarchiveButton')}
        </Button>
      )}
      {rights.leave && (
        <Button
          variant="plain-danger"
          className="first:-ml-3"
          icon={<LogOut size={14} />}
          busy={isLeaving}
          onClick={() => (channel.visibility === 'private' ? setQuestion('leave') : void leave())}
        >
          {t(isLeaving ? 'channelInfo.leaveBusy' : 'channelInfo.leaveButton')}
        </Button>
      )}
      <ConfirmDialog
        open={question === 'archive'}
        onClose={close}
        variant="danger"
        title={t('channelInfo.archiveConfirmTitle')}
        description={<NamedEffect name={name} effect={t('channelInfo.archiveConfirmDesc')} />}
        confirmLabel={t('channelInfo.archiveButton')}
        cancelLabel={t('common.cancel')}
        onConfirm={() => actions.change('archive', () => api.archiveChannel(slug), t('channelInfo.archiveDone'))}
      />
      <ConfirmDialog
        open={question === 'leave'}
        onClose={close}
        variant="danger"
        title={t('channelInfo.leaveConfirmTitle')}
        description={<NamedEffect name={name} effect={t('channelInfo.leaveConfirmDesc')} />}
        confirmLabel={t('channelInfo.leaveButton')}
        cancelLabel={t('common.cancel')}
        onConfirm={leave}
      />
      <ConfirmDialog
        open={question === 'restore'}
        onClose={close}
        variant="success"
        title={t('channelInfo.unarchiveConfirmTitle')}
        description={<NamedEffect name={name} effect={t('channelInfo.unarchiveConfirmDesc')} />}
        confirmLabel={t('channelInfo.unarchiveButton')}
        cancelLabel={t('common.cancel')}
        onConfirm={() => actions.change('restore', () => api.unarchiveChannel(slug), t('channelInfo.unarchiveDone'))}
      />
    </div>
  )
}

/**
 * Puts the channel's name before the translated effect, so the text itself needs no place for the
 * name.
 */
function NamedEffect({ name, effect }: { name: string; effect: string }) {
  return (
    <>
      <b className="text-ink">{name}</b> — {effect}
    </>
  )
}
