/*
 * Lists the audit log, filtered by action, and exports it as CSV. The chosen action is the tab's
 * own state: it is part of the parameters that load the list and is handed to exportAuditLog on a
 * click, so list and export follow the same filter. The loaded entries pass through TabContent
 * into a LongList of rows.
 */
import { Download, ScrollText } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { LongList } from '~/foundation/kit/lists/LongList'
import { FilterSelect } from '~/foundation/kit/page/FilterSelect'
import { PageBody } from '~/foundation/kit/page/Page'
import { Toolbar } from '~/foundation/kit/page/Toolbar'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { errorMessage } from '~/platform/bridge/errors'
import { auditActionLabels, labelOf } from '../iam/labels'
import type { IamAuditEntry } from '../iam/records'
import { iamApi } from '../iam/service'
import { useIamLoad } from '../iam/use-iam-load'
import { KeyText } from '../pieces/badges'
import { TabContent } from '../pieces/TabContent'
import { exportAuditLog, formatAuditTime } from './audit-log'

/**
 * The limit sent with the request, and also the mark by which the toolbar tells a full count from
 * a cut one.
 */
const mostEntries = 300

/**
 * The first option has the same empty value that the action state starts with. The others follow
 * the order of auditActionLabels, so a label added there becomes a filter too.
 */
const actionFilters = [{ value: '', label: '모든 동작' }, ...Array.from(auditActionLabels, ([value, label]) => ({ value, label }))]

/**
 * The list is keyed by log.round, so a new round mounts a fresh LongList instead of updating the
 * old one.
 */
export function AuditTab() {
  const [action, setAction] = useState('')
  const log = useIamLoad({ action, limit: mostEntries }, iamApi.audit)
  // 299 entries read '299건', but 300 read '최근 300건', since the log may go on beyond the limit.
  // Before the first answer the count is 0.
  const count = log.data?.length ?? 0
  // The export receives the action alone; the limit of the list is not passed on.
  const exporting = useAction(exportAuditLog, { overlapping: true, errorText: (failure) => errorMessage(failure, '내보내기 실패') })
  return (
    <PageBody>
      <Toolbar
        count={count < mostEntries ? `${count}건` : `최근 ${count}건`}
        actions={
          <>
            <RefreshButton loading={log.isLoading} onClick={log.reload} />
            <Button icon={<Download size={14} />} {...tooltip('CSV 내보내기')} onClick={() => void exporting.run(action)}>
              CSV
            </Button>
          </>
        }
      >
        <FilterSelect label="동작 필터" options={actionFilters} value={action} onChange={setAction} />
      </Toolbar>
      <TabContent load={log}>
        {(entries) =>
          entries.length === 0 ? (
            <EmptyState icon={<ScrollText size={20} />} title="감사 로그가 없습니다" />
          ) : (
            <LongList key={log.round} label="감사 로그" items={entries} itemKey={(entry) => entry.id}>
              {(entry) => <AuditRow entry={entry} />}
            </LongList>
          )
        }
      </TabContent>
    </PageBody>
  )
}

/**
 * The time is compared with undefined, so 0 is formatted as a time and only a missing one gives
 * the dash. In a narrow container the target and its note move to the end and take a full line,
 * indented past the avatar.
 */
function AuditRow({ entry }: { entry: IamAuditEntry }) {
  return (
    <div className="flex min-h-10 items-center gap-x-3 border-well border-b py-1.5 @max-lg:flex-wrap">
      <ProfileAvatar tag={entry.actor} sizeClass="size-6" textClass="text-micro" />
      <span className="w-32 shrink-0 font-medium text-ink">{labelOf(auditActionLabels, entry.action)}</span>
      <span className="min-w-0 grow @max-lg:order-last @max-lg:basis-full @max-lg:pl-9">
        <KeyText>{entry.target_type}</KeyText> {entry.target_id}
        {entry.note && <span className="text-muted"> · {entry.note}</span>}
      </span>
      <span className="ml-auto shrink-0 text-muted text-small">{entry.at === undefined ? '—' : formatAuditTime(entry.at)}</span>
    </div>
  )
}
