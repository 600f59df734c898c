/*
 * Builds a purchase request page with header, tabs, figures, toolbar and table, and a detail panel
 * beside it. The tab, the search text and the status together decide which rows the table gets,
 * and these are worked out again on each render. Opening a row stores that request, which makes
 * ListDetail receive a panel for it; closing the panel clears it. The sample data is only read,
 * never changed.
 */
import { Coins, Download, ExternalLink, Hourglass, Package, Plus, SearchX, Settings, ShoppingCart, Timer } from 'lucide-react'
import { useState } from 'react'
import { KpiCard } from '~/foundation/dashboard/KpiCard'
import { formatMonthDayWeekday } from '~/foundation/dates/labels'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { LabelValueRow } from '~/foundation/kit/lists/LabelValueRow'
import { BetaBadge } from '~/foundation/kit/marks/StageBadges'
import { Tag } from '~/foundation/kit/marks/Tag'
import { DetailHeading, DetailPanel, DetailSection } from '~/foundation/kit/page/DetailPanel'
import { FilterSelect } from '~/foundation/kit/page/FilterSelect'
import { ListDetail } from '~/foundation/kit/page/ListDetail'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { PageHeader } from '~/foundation/kit/page/PageHeader'
import { PageTabs } from '~/foundation/kit/page/PageTabs'
import { Toolbar } from '~/foundation/kit/page/Toolbar'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { Column } from '~/foundation/kit/table/columns'
import { Table } from '~/foundation/kit/table/Table'
import { type SampleRequest, sampleRequests, statusTones } from './sample-requests'

/**
 * For the page's close button and the refresh button, neither of which has anything to do here.
 */
const nothing = () => {}
/**
 * Used by the table and the detail panel, so a status has the same colour in both. The tone is
 * looked up by status, so each status needs an entry in statusTones.
 */
const StatusTag = ({ status }: Pick<SampleRequest, 'status'>) => <Tag tone={statusTones[status]}>{status}</Tag>

/**
 * The order here is the order of the columns. The title column alone has no width, and the columns
 * marked wideOnly are extras to the title, amount, date and status.
 */
const columns: Column<SampleRequest>[] = [
  { key: 'id', label: '번호', width: 88, wideOnly: true, cell: ({ id }) => id },
  { key: 'item', label: '품목', kind: 'title', cell: ({ item }) => item },
  { key: 'requester', label: '요청자', width: 76, wideOnly: true, cell: ({ requester }) => requester },
  { key: 'team', label: '부서', width: 84, wideOnly: true, cell: ({ team }) => team },
  {
    key: 'amount',
    label: '금액 (원)',
    kind: 'number',
    width: 104,
    // The fixed locale groups digits the same way in every browser language: 3480000 becomes
    // "3,480,000". The detail panel formats the amount alike.
    cell: ({ amount }) => amount.toLocaleString('en-US'),
  },
  {
    key: 'wanted',
    label: '희망일',
    width: 116,
    cell: ({ wanted }) => formatMonthDayWeekday(wanted),
  },
  { key: 'status', label: '상태', kind: 'status', width: 92, cell: ({ status }) => <StatusTag status={status} /> },
]
/**
 * The empty value comes first and means no filter. The rest are the keys of statusTones, used as
 * both value and label, so a status added there turns up here by itself.
 */
const statusOptions = [{ value: '', label: '모든 상태' }, ...Object.keys(statusTones).map((status) => ({ value: status, label: status }))]
/**
 * The const assertion keeps the keys as the literals 'all' and 'mine', which the tab state
 * accepts; as plain strings they would not fit its setter. The counts are fixed when the module
 * loads and do not follow the search or the status.
 */
const tabs = [
  { key: 'all', label: '전체', count: sampleRequests.length },
  { key: 'mine', label: '내 요청', count: 20 },
] as const

/** A whole tool out of the kit's pieces. */
export function SampleTool() {
  const [tab, setTab] = useState<'all' | 'mine'>('all')
  const [search, setSearch] = useState('')
  const [status, setStatus] = useState('')
  // Holds the request itself, not its id, so the panel stays open when a filter or another tab
  // takes the row out of the table.
  const [selected, setSelected] = useState<SampleRequest | null>(null)
  // The tab cuts first and the filters run on what is left: 내 요청 is the first 20 samples, in line
  // with its count of 20. An empty status or search lets everything through. The search looks in
  // id and item joined by a space and minds upper and lower case: for id "A-7" and item "Desk", "7
  // De" matches and "desk" does not.
  const rows = (tab === 'all' ? sampleRequests : sampleRequests.slice(0, 20)).filter(
    (request) => (!status || request.status === status) && `${request.id} ${request.item}`.includes(search),
  )
  // Kept in a variable because ListDetail takes the whole page as a prop. The toolbar's count
  // follows the filtered rows, but the figures on the cards are fixed text and stay the same.
  const page = (
    <Page>
      <PageHeader
        icon={<ShoppingCart />}
        title="구매 요청"
        badge={<BetaBadge />}
        description="장비와 소프트웨어 구매 신청 · 집행 현황"
        onClose={nothing}
      >
        <IconButton label="설정">
          <Settings />
        </IconButton>
      </PageHeader>
      <PageTabs label="요청" items={tabs} selected={tab} onSelect={setTab}>
        <Button variant="primary">
          <Plus size={14} />새 요청
        </Button>
      </PageTabs>
      <PageBody>
        <div className="grid @2xl:grid-cols-4 grid-cols-2 gap-3">
          <KpiCard icon={<Package size={18} />} label="이번 달 요청" value="66건" sub="지난달보다 8건 많음" />
          <KpiCard icon={<Coins size={18} />} tone="emerald" label="요청 금액" value="₩3,404만" sub="₩34,041,200" />
          <KpiCard icon={<Hourglass size={18} />} tone="amber" label="승인 대기" value="9건" sub="3건은 내 차례" />
          <KpiCard icon={<Timer size={18} />} tone="sky" label="평균 처리" value="1.8일" sub="목표 2일" />
        </div>
        <Toolbar
          search={<SearchField placeholder="품목·번호 검색" value={search} onSearch={setSearch} />}
          count={`${rows.length}건`}
          actions={
            <>
              <IconButton label="내보내기">
                <Download />
              </IconButton>
              <RefreshButton loading={false} onClick={nothing} />
            </>
          }
        >
          <FilterSelect label="상태" options={statusOptions} value={status} onChange={setStatus} />
        </Toolbar>
        <Table
          label="구매 요청"
          columns={columns}
          rows={rows}
          rowKey={({ id }) => id}
          selectedKey={selected?.id}
          onOpen={setSelected}
          empty={<EmptyState icon={<SearchX size={20} />} title="맞는 요청이 없습니다" />}
        />
      </PageBody>
    </Page>
  )
  // With nothing selected, `detail` is null and there is no panel to show. Setting the selection
  // back to null also clears the table's selectedKey, so the row and the panel let go together.
  return <ListDetail main="list" list={page} detail={selected && <RequestPanel request={selected} />} onClose={() => setSelected(null)} />
}

/**
 * Has no state and draws everything from the request, so opening another row while the panel is
 * open simply fills it with the new values. The buttons have no handlers, so approving or
 * rejecting here leaves the request as it is.
 */
function RequestPanel({ request }: { request: SampleRequest }) {
  return (
    <DetailPanel
      label="요청 정보"
      actions={
        <IconButton label="새 창에서 열기">
          <ExternalLink />
        </IconButton>
      }
      footer={
        <>
          <Button variant="plain-danger" className="mr-auto">
            반려
          </Button>
          <Button>의견 남기기</Button>
          <Button variant="primary">승인</Button>
        </>
      }
    >
      <DetailSection>
        <DetailHeading>{request.item}</DetailHeading>
        <dl>
          <LabelValueRow label="상태">
            <StatusTag status={request.status} />
          </LabelValueRow>
          <LabelValueRow label="금액">₩{request.amount.toLocaleString('en-US')}</LabelValueRow>
          <LabelValueRow label="희망일">{formatMonthDayWeekday(request.wanted)}</LabelValueRow>
        </dl>
      </DetailSection>
      <DetailSection title="활동">{request.requester} 님이 요청했습니다.</DetailSection>
    </DetailPanel>
  )
}
