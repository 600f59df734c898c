/*
 * Shows a channel's name and lets a user with the right to rename it edit it in place.
 * `ChannelName` switches between heading and field; the field keeps its text in a draft under the
 * channel's slug and saves through the shared `actions`. Ending the editing and ending the draft
 * are separate steps, so the text can outlast the field.
 */
import { Check, Pencil } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { useDraft } from '~/foundation/drafts/use-draft'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { consumeEscape, isComposing } from '~/foundation/kit/layers/keys'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { ChannelRecord } from '~/platform/bridge/records'
import type { ChannelActions } from './channel-actions'
import { useChannelInfoT } from './texts'

interface ChannelNameProps {
  channel: ChannelRecord
  canRename: boolean
  actions: ChannelActions
}

/** The channel's name, changed in place. */
export function ChannelName({ channel, canRename, actions }: ChannelNameProps) {
  const t = useChannelInfoT()
  const [isEditing, setEditing] = useState(false)
  const stop = () => setEditing(false)
  // The right is checked here as well as at the button, so losing it during editing brings the
  // heading back.
  if (isEditing && canRename) return <NameField channel={channel} actions={actions} onEnd={stop} />
  return (
    <div className="has-row-controls flex min-h-8 items-center gap-1 narrow:min-h-11">
      <h3 className="min-w-0 text-heading text-ink">{channel.name}</h3>
      {canRename && (
        <IconButton label={t('channelInfo.renameButton')} size="small" onClick={() => setEditing(true)} className="row-control">
          <Pencil />
        </IconButton>
      )}
    </div>
  )
}

const longestName = 80

interface NameFieldProps {
  channel: ChannelRecord
  actions: ChannelActions
  onEnd(): void
}

function NameField({ channel, actions, onEnd }: NameFieldProps) {
  const t = useChannelInfoT()
  // Leaving the field ends the editing, though not the text; Escape gives both up.
  const [text, setText, endDraft] = useDraft(`channel-name:${channel.slug}`, channel.name)
  const isSaving = actions.busy === 'rename'
  const save = () => {
    const name = text.trim()
    if (isSaving) return
    // Nothing to save, so the editing ends without a request. The comparison is with the trimmed
    // text: for a channel called "Alerts", typing "Alerts " is no change.
    if (!name || name === channel.name) return onEnd()
    // Draft and field end inside the action, after the request. If that fails, neither line runs,
    // and the user still has the text in front of them.
    const rename = async () => {
      await api.renameChannel(channel.slug, name)
      endDraft()
      onEnd()
    }
    void actions.change('rename', rename, t('channelInfo.renameDone'))
  }
  const onKeyDown = (event: KeyboardEvent) => {
    // During composition, as when typing Hangul, Enter and Escape belong to the input method;
    // without this, confirming a syllable could save a half-typed name.
    if (isComposing(event.nativeEvent)) return
    if (event.key === 'Enter') save()
    // `consumeEscape` is asked first, so the key is taken here during a save as well, when it
    // gives nothing up.
    if (!consumeEscape(event) || isSaving) return
    endDraft()
    onEnd()
  }
  return (
    <div className="-ml-1 flex items-center gap-1">
      <input
        autoFocus
        aria-label={t('channelInfo.renamePlaceholder')}
        placeholder={t('channelInfo.renamePlaceholder')}
        maxLength={longestName}
        value={text}
        // Not disabled while it is saved: that would take the focus from it.
        readOnly={isSaving}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={onKeyDown}
        onBlur={() => {
          // During a save the field stays, and `rename` ends it when it succeeds. The save button
          // prevents the default of its mouse press to keep the focus here; otherwise this would
          // remove the field before the click arrived.
          if (!isSaving) onEnd()
        }}
        className="field min-w-0 flex-1 font-semibold"
      />
      <IconButton label={t('channelInfo.renameSave')} disabled={isSaving} onMouseDown={(event) => event.preventDefault()} onClick={save}>
        {isSaving ? <Spinner size={16} /> : <Check />}
      </IconButton>
    </div>
  )
}
