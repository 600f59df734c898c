/*
 * Lists the campaigns and lets the user create, edit and delete them. One load supplies the cards
 * and the editor alike, so the editor can open only once there is data. A deletion takes the
 * campaign out of the loaded data, whereas a save closes the editor and loads everything again.
 * Failures of loading and deleting are told through the plugin context.
 */
import { Megaphone, Plus } from 'lucide-react'
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { PageBody } from '~/foundation/kit/page/Page'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import type { PluginContext } from '~/foundation/plugins/context'
import { forgetOnceGone } from '../pieces/forget-once-gone'
import { LoadingLine } from '../pieces/LoadingLine'
import { tellsFailure } from '../pieces/notices'
import { TabHeader } from '../pieces/TabHeader'
import type { SignageCampaign } from '../records'
import { signageApi } from '../service'
import { CampaignCard } from './CampaignCard'
import { CampaignEditor } from './CampaignEditor'
import { loadCampaigns } from './load-campaigns'

export function CampaignsView({ ctx }: { ctx: PluginContext }) {
  // Undefined while the editor is closed, 'new' for an empty one, otherwise the campaign as it was
  // when its edit button was pressed.
  const [edited, edit] = useState<SignageCampaign | 'new'>()
  const load = useLoad('campaigns', loadCampaigns, tellsFailure(ctx))
  const remove = useAction(
    async ({ _id, name }: SignageCampaign) => {
      // Answering no ends the action here, before any request is made.
      if (!(await askConfirmation({ title: `'${name}' 캠페인을 삭제할까요?`, confirmLabel: '삭제', variant: 'danger' }))) return
      // Filters the data as it stands when this runs, not the list from the time of the click, so
      // a reload in between is not undone.
      const forget = () => load.update((data) => ({ ...data, campaigns: data.campaigns.filter((campaign) => campaign._id !== _id) }))
      // The request starts at once; `forget` is handed over as a function, to be called later.
      await forgetOnceGone(signageApi.deleteCampaign(_id), forget)
    },
    { keyOf: ({ _id }) => _id, ...tellsFailure(ctx) },
  )

  // The loading line is for reloads, when there is data to keep on screen; the first load is left
  // to `Loaded`.
  return (
    <>
      <TabHeader title="캠페인" note="기간·타겟·우선순위로 베이스 편성 위에 광고 노출">
        <Button variant="primary" icon={<Plus size={14} />} disabled={!load.data} onClick={() => edit('new')}>
          새 캠페인
        </Button>
      </TabHeader>
      <PageBody>
        {load.isLoading && load.data && <LoadingLine />}
        <Loaded load={load}>
          {(data) =>
            data.campaigns.length === 0 ? (
              <EmptyState
                icon={<Megaphone size={20} />}
                title="캠페인이 없습니다"
                description="특정 기간·지역·태그에 광고를 일괄 집행하려면 캠페인을 만드세요. 종료일이 지나면 자동으로 베이스 편성으로 돌아갑니다."
              />
            ) : (
              data.campaigns.map((campaign) => (
                <RowBoundary key={campaign._id} record={campaign}>
                  <CampaignCard campaign={campaign} data={data} onEdit={() => edit(campaign)} onDelete={() => remove.run(campaign)} />
                </RowBoundary>
              ))
            )
          }
        </Loaded>
      </PageBody>
      {edited && load.data && (
        <CampaignEditor
          campaign={edited === 'new' ? undefined : edited}
          data={load.data}
          onClose={() => edit(undefined)}
          onSaved={() => {
            edit(undefined)
            ctx.notify('캠페인 저장됨 — 대상 화면에 곧 반영됩니다', 'success')
            // The editor passes no campaign back, so the list has to be fetched again. Nobody
            // waits for it: the editor has closed already.
            void load.reload()
          }}
          onError={(text) => ctx.notify(text, 'error')}
        />
      )}
    </>
  )
}
