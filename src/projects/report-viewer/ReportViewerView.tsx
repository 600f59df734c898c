import { FileChartColumn } from 'lucide-react'
import { useState } from 'react'
import { type Load, useLoad } from '~/foundation/async/use-load'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { PageHeader } from '~/foundation/kit/page/PageHeader'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { PluginContext } from '~/foundation/plugins/context'
import { useOpeningArgument } from '~/foundation/plugins/open-plugin'
import { useAppStore } from '~/foundation/store/app-store'
import { errorMessage } from '~/platform/bridge/errors'
import { ReportBlockList } from './blocks/ReportBlockList'
import { fetchReport, type ReportComponent, readReportCard, type SharedReport } from './portal'

const pluginId = 'report-viewer'

/** Read ahead, so that the first paint does not say that no card was pressed. */
function readOpening(): SharedReport | undefined {
  const waiting = useAppStore.getState().pluginInitArg
  return waiting?.plugin_id === pluginId ? readReportCard(waiting.arg) : undefined
}

/** The report behind a message's card, read-only. */
export function ReportViewerView({ ctx }: { ctx: PluginContext }) {
  const [card, setCard] = useState(readOpening)
  useOpeningArgument(pluginId, (arg) => setCard(readReportCard(arg)))
  const report = useLoad(card, fetchReport, {
    errorText: (failure) => errorMessage(failure, '컴포넌트를 불러오지 못했습니다.'),
    onFailure: (failure) => ctx.log.error('report-viewer load failed', failure),
  })
  return (
    <Page>
      <PageHeader
        divided
        icon={<FileChartColumn />}
        title={report.data?.title || card?.title || '리포트 뷰어'}
        onClose={() => ctx.navigation.closePlugin()}
      >
        {card && <RefreshButton loading={report.isLoading} onClick={report.reload} />}
      </PageHeader>
      {card ? (
        <Report card={card} report={report} />
      ) : (
        <EmptyState
          icon={<FileChartColumn size={20} />}
          title="열 컴포넌트가 지정되지 않았습니다."
          description="메시지의 리포트 카드를 눌러 여세요."
        />
      )}
    </Page>
  )
}

function Report({ card, report: { data, error, isLoading, reload } }: { card: SharedReport; report: Load<ReportComponent | null> }) {
  if (isLoading) return <Loading />
  if (error !== undefined) return <ErrorState title={error} onRetry={() => void reload()} />
  if (!data) return null
  return (
    <PageBody>
      <article className="mx-auto w-full max-w-3xl pb-6">
        {data.summary && <p className="mb-5 text-[15px] text-soft leading-relaxed">{data.summary}</p>}
        <ReportBlockList blocks={data.blocks} portalBase={card.portal_base} token={card.share_token} />
      </article>
    </PageBody>
  )
}
