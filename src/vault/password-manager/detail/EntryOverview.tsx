/*
 * Lays out the first tab of an entry: the password box, the memo and a grid of facts. The secret
 * comes from the parent, so whatever state it holds is not lost when this tab is unmounted.
 * Optional facts are left out when they have no value, while the cipher version and the view count
 * are shown regardless. Opening the address is also reported to the vault service.
 */
import { CalendarClock, ExternalLink, Eye, RotateCcwKey, ShieldCheck, TimerReset, User } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatDateNumeric } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { openLink } from '~/foundation/text/links'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { PasswordBox } from '../../secrets/PasswordBox'
import type { Secret } from '../../secrets/use-secret'
import { passwordBridge, recordUse } from '../../service'
import { addressOf } from '../workspace/entry-facts'

/**
 * Callers check for a missing time first; an empty string would make an invalid date here.
 */
const dateOf = (time: string) => formatDateNumeric(new Date(time))

/**
 * The use is recorded by the entry's id, and the link opens without waiting for that call to
 * finish. The stored url goes through addressOf first, so what opens may differ from the text that
 * was saved.
 */
function openAddress({ _id, url }: VaultEntry): void {
  recordUse(passwordBridge().entries.urlOpen(_id))
  openLink(addressOf(url))
}

/**
 * A rotation interval counts only above zero: null and 0 both leave the fact out, and 90 shows as
 * 90일. An unknown cipher version shows as V?. The owner is named only to people who are not the
 * owner, by id where the name is empty.
 */
export function EntryOverview({ entry, secret }: { entry: VaultEntry; secret: Secret }) {
  const { url, memo, lastRotatedAt, rotationIntervalDays, expiresAt, cipherVersion, viewCount, isOwner, ownerName, ownerId } = entry
  return (
    <>
      <PasswordBox secret={secret}>
        {url && (
          <Button size="small" icon={<ExternalLink size={14} />} onClick={() => openAddress(entry)}>
            URL 열기
          </Button>
        )}
      </PasswordBox>
      {memo && (
        <section aria-label="메모">
          <h3 className="mb-1 font-medium text-small text-soft">메모</h3>
          <p className="select-text whitespace-pre-wrap text-ink">{memo}</p>
        </section>
      )}
      <dl className="grid grid-cols-3 gap-x-4 gap-y-3 border-line border-t pt-3 narrow:grid-cols-2">
        {lastRotatedAt && (
          <VaultFact icon={<RotateCcwKey size={12} />} label="마지막 교체">
            {dateOf(lastRotatedAt)}
          </VaultFact>
        )}
        {rotationIntervalDays !== null && rotationIntervalDays > 0 && (
          <VaultFact icon={<TimerReset size={12} />} label="교체 주기">
            {rotationIntervalDays}일
          </VaultFact>
        )}
        {expiresAt && (
          <VaultFact icon={<CalendarClock size={12} />} label="만료일">
            {dateOf(expiresAt)}
          </VaultFact>
        )}
        <VaultFact icon={<ShieldCheck size={12} />} label="암호화 버전">
          V{cipherVersion ?? '?'}
        </VaultFact>
        <VaultFact icon={<Eye size={12} />} label="조회 횟수">
          {viewCount}회
        </VaultFact>
        {!isOwner && (
          <VaultFact icon={<User size={12} />} label="소유자">
            {ownerName || ownerId}
          </VaultFact>
        )}
      </dl>
    </>
  )
}

/**
 * One term with its value. The div keeps the pair together as a single cell of the grid, and
 * min-w-0 lets a long value be truncated instead of widening its column.
 */
function VaultFact({ icon, label, children }: { icon: ReactNode; label: string; children: ReactNode }) {
  return (
    <div className="min-w-0">
      <dt className="flex items-center gap-1 text-muted text-small">
        {icon}
        {label}
      </dt>
      <dd className="truncate text-ink">{children}</dd>
    </div>
  )
}
