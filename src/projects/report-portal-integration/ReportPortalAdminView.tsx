import { PlugZap, Plus } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { PluginContext } from '~/foundation/plugins/context'
import { listReportPortals } from '../gantt-chart/service'
import { AddPortalDialog } from './AddPortalDialog'
import { PortalCard } from './PortalCard'

const withAdminHint = (error: string) => (error.includes('admin') ? `${error} — 관리자만 포털을 관리할 수 있습니다.` : error)

/** The report portals whose feeds the server merges into the timeline. */
export function ReportPortalAdminView({ ctx }: { ctx: PluginContext }) {
  const { data: portals = [], error, isLoading, reload } = useLoad('portals', listReportPortals)
  const [isAdding, setIsAdding] = useState(false)
  const load = () => void reload()
  return (
    <Page>
      <div className="flex shrink-0 items-center gap-2 px-5 pt-2 narrow:px-4">
        <PlugZap size={16} className="shrink-0 text-faint" />
        <h2 className="truncate font-semibold text-ink">리포트포털 연동</h2>
        <span className="mr-auto shrink-0 text-muted text-small">{portals.length}개</span>
        <RefreshButton loading={isLoading} onClick={load} />
        <Button variant="primary" icon={<Plus size={14} />} onClick={() => setIsAdding(true)}>
          포털 추가
        </Button>
      </div>
      <PageBody>
        {error !== undefined && <ErrorStrip text={withAdminHint(error)} onRetry={load} />}
        {portals.length > 0 && (
          <div className="grid @3xl:grid-cols-2 grid-cols-1 gap-3">
            {portals.map((portal) => (
              <PortalCard key={portal.id} portal={portal} ctx={ctx} onChanged={load} />
            ))}
          </div>
        )}
        {portals.length === 0 && isLoading && <Loading />}
        {portals.length === 0 && !isLoading && error === undefined && (
          <EmptyState
            icon={<PlugZap />}
            title="연결된 포털이 없습니다."
            description={'"포털 추가"로 리포트 포털 간트 피드를 연결하세요.'}
          />
        )}
      </PageBody>
      {isAdding && <AddPortalDialog ctx={ctx} onClose={() => setIsAdding(false)} onAdded={load} />}
    </Page>
  )
}
