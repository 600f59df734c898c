/*
 * Shows the user's sent download links and lets each be made single-use or revoked. The panel owns
 * the list; a row changes its link on the server and then has the panel load everything again, so
 * no row keeps its own copy of the link's state. Each row tracks its two requests itself and locks
 * both controls while either runs. Failures end in a notice.
 */
import { Download, Link2, Lock, Trash2 } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldOf, listOf } from '~/platform/bridge/json-fields'
import { type MailShareLink, readMailShareLink } from '~/platform/bridge/tool-records/mail-settings'
import type { Notify } from '../../notify'
import { mailApi } from '../../service'
import { MailSettingsSection } from '../MailSettingsSection'
import { formatDownloadDate, formatShareLinkExpiry, formatShareLinkSize } from './formats'

/**
 * Unwraps the "links" field and reads each link, for the first load and for each reload after a
 * change.
 */
const listLinks = async () => fieldOf('links', listOf(readMailShareLink))(await mailApi().shareLinks.list())

/** The download links that the user has sent, from whichever account. */
export function SentShareLinksPanel({ notify }: { notify: Notify }) {
  const { data: links, reload } = useLoad('share-links', listLinks)
  // Without links the whole section is left out, so revoking the last one can make it vanish once
  // the reloaded list is empty.
  if (!links?.length) return null
  return (
    <MailSettingsSection title={`보낸 다운로드 링크 (${links.length})`} icon={Link2}>
      <ul className="max-h-56 divide-y divide-line overflow-y-auto rounded-8 border border-line">
        {links.map((link) => (
          <LinkRow key={link.token} link={link} notify={notify} onChanged={reload} />
        ))}
      </ul>
    </MailSettingsSection>
  )
}

/**
 * The row awaits onChanged, so its promise has to last until the list has been loaded again.
 */
interface LinkRowProps {
  link: MailShareLink
  notify: Notify
  onChanged(): Promise<void>
}

/**
 * Rows are keyed by token, so a running request stays with its link when the list is reloaded.
 */
function LinkRow({ link, notify, onChanged }: LinkRowProps) {
  // Single use is no field of its own but a download limit of exactly 1. A limit of 5 shows as
  // off, with a count such as 2/5; without a limit the count stands alone.
  const isSingleUse = link.max_downloads === 1
  const toggle = useAction(
    async () => {
      // Sends the opposite of what the row shows. The new state is not assumed: the tag changes
      // when the reloaded link brings another max_downloads.
      await mailApi().shareLinks.patch(link.token, { once: !isSingleUse })
      // Awaited within the action, so that the controls stay locked until the row shows the new
      // state; a second press before that would send the same value again.
      await onChanged()
    },
    { onFailure: (failure) => notify(errorMessage(failure, '변경 실패'), 'error') },
  )
  const revocation = useAction(
    async () => {
      await mailApi().shareLinks.revoke(link.token)
      // Told before the reload, since the link is revoked by then and the notice need not wait for
      // the list.
      notify('링크를 회수했습니다', 'success')
      await onChanged()
    },
    { onFailure: (failure) => notify(errorMessage(failure, '회수 실패'), 'error') },
  )
  // Locks toggle and revocation against each other, as both act on the same token. Other rows stay
  // usable.
  const isBusy = toggle.isBusy || revocation.isBusy

  // The question comes before the action starts, so the row shows no spinner while the dialog is
  // open, and declining sends nothing.
  async function revoke() {
    const question = { title: '이 다운로드 링크를 회수할까요?', description: '받는 사람이 더 이상 받을 수 없습니다.', confirmLabel: '회수' }
    if (await askConfirmation({ ...question, variant: 'danger' })) await revocation.run()
  }

  return (
    <li className="flex items-center gap-3 py-2 pr-2 pl-3">
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-1.5">
          {link.has_password && <Lock size={12} role="img" aria-label="비밀번호 있음" className="shrink-0 text-faint" />}
          <span className="truncate text-ink" {...tooltip(link.filename)}>
            {link.filename}
          </span>
          <span className="shrink-0 text-muted text-small">{formatShareLinkSize(link.size)}</span>
        </p>
        <p className="flex flex-wrap items-center gap-x-1.5 text-muted text-small">
          <span>{formatShareLinkExpiry(link.expires_at)}</span>
          <span className="flex items-center gap-0.5">
            <Download size={12} role="img" aria-label="다운로드" />
            {link.max_downloads ? `${link.download_count}/${link.max_downloads}` : link.download_count}
          </span>
          {link.last_downloaded_at && <span>· 최근 {formatDownloadDate(link.last_downloaded_at)}</span>}
        </p>
      </div>
      <Tag
        tone={isSingleUse ? 'indigo' : 'slate'}
        aria-pressed={isSingleUse}
        disabled={isBusy}
        {...tooltip('1회용 토글')}
        onClick={() => void toggle.run()}
      >
        1회용
      </Tag>
      <IconButton label="링크 회수" size="small" disabled={isBusy} onClick={() => void revoke()}>
        {isBusy ? <Spinner /> : <Trash2 />}
      </IconButton>
    </li>
  )
}
