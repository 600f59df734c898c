/*
 * Shows the open mail invitations of a channel and lets the user send or revoke one. The form
 * trims the typed address and hands it to the section's `send`, which creates the invitation,
 * keeps the token if the server answers with one, and loads the list again. A rejected `send`
 * travels back to the form and appears at its field, while a rejected revocation becomes a toast.
 * The list is never edited locally; what it shows comes from loading it.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { CopyButton } from '~/foundation/kit/buttons/CopyButton'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Tag } from '~/foundation/kit/marks/Tag'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import { InfoSection } from '../info/rows'
import { useChannelInfoT } from '../info/texts'

/** People from outside who were asked into the channel by mail and have not come yet. */
export function ChannelInvitesSection({ slug }: { slug: string }) {
  const t = useChannelInfoT()
  // The list is no news worth an error; what it last was stays.
  const { data: invites = [], reload } = useLoad(slug, () => api.listInvites(slug))
  const [token, setToken] = useState<string>()

  const send = async (email: string) => {
    // Cleared before the request, so that a failed invitation, or one without a token, does not
    // leave the token of an earlier person on screen.
    setToken(undefined)
    // A rejection is deliberately not caught here: it skips the steps below and reaches
    // `useAction` in the form.
    const { invite } = await api.createInvite(slug, email)
    setToken(invite?.token)
    // Awaited, so the form's action stays under way, and its draft is kept, until the list has
    // been asked for again.
    await reload()
  }
  const revoke = async (email: string) => {
    // The catch ends the failure in a toast, so the reload below runs either way and the list
    // shows what the server still has.
    await api.revokeInvite(slug, email).catch((failure) => toast(errorMessage(failure), 'error'))
    await reload()
  }
  return (
    <InfoSection title={t('channelInfo.sectionInvites')}>
      <p className="mb-2 text-muted text-small">{t('channelInfo.inviteEmptyHint')}</p>
      <InviteForm slug={slug} onSend={send} />
      {token && <HandedBackToken key={token} token={token} />}
      {invites.length > 0 && (
        <ul className="mt-2">
          {invites.map(({ email }) => (
            <li key={email} className="flex min-h-8 items-center gap-2 narrow:min-h-11">
              <span className="min-w-0 truncate text-ink">{email}</span>
              <Tag tone="amber">{t('channelInfo.invitePendingLabel')}</Tag>
              <Button variant="plain-danger" size="small" className="ml-auto" onClick={() => revoke(email)}>
                {t('channelInfo.inviteRevoke')}
              </Button>
            </li>
          ))}
        </ul>
      )}
    </InfoSection>
  )
}

function InviteForm({ slug, onSend }: { slug: string; onSend(email: string): Promise<void> }) {
  const t = useChannelInfoT()
  // The slug is part of the key, so each channel keeps its own unfinished address.
  const [text, setText, endDraft] = useDraft(`channel-invite:${slug}`, '')
  const email = text.trim()
  // The draft ends only after `onSend` resolves; a refused address stays in the field to be
  // corrected. `email` and `text` come from the same render, so the draft that ends is the one
  // that was sent.
  const { run: send, isBusy: isSending, error } = useAction(() => onSend(email).then(() => endDraft(text)), { inline: true })
  return (
    <form
      noValidate
      className="flex items-start gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        if (email) void send()
      }}
    >
      <TextField
        type="email"
        className="flex-1"
        aria-label={t('channelInfo.sectionInvites')}
        placeholder={t('channelInfo.invitePlaceholder')}
        autoComplete="off"
        error={error}
        value={text}
        onChange={(event) => setText(event.target.value)}
      />
      <Button type="submit" busy={isSending} disabled={!email}>
        {t('channelInfo.inviteButton')}
      </Button>
    </form>
  )
}

/** Servers that send no mail hand the invitation's token back, to be passed on by hand. */
function HandedBackToken({ token }: { token: string }) {
  // The token is cut off only visually, by `truncate`; the copy button gets the whole of it.
  const t = useChannelInfoT()
  return (
    <div className="mt-2 flex items-center gap-2 rounded-8 bg-sunken py-1 pr-1 pl-3 text-small">
      <span className="shrink-0 text-muted">{t('channelInfo.inviteDevToken')}</span>
      <code className="min-w-0 flex-1 truncate text-ink">{token}</code>
      <CopyButton
        variant="plain"
        text={token}
        label={t('channelInfo.inviteDevCopy')}
        copiedLabel={t('channelInfo.inviteCopied')}
        shownMs={1200}
      />
    </div>
  )
}
