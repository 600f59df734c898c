/*
 * Lets the user pick a span of days and a display, and shows the plays counted for them. Two
 * copies of the choice carry the flow: the fields change one, and the button copies it to the
 * other, from which the report is loaded. The list of displays loads separately and only fills the
 * select field. While another report is on its way, the previous one stays in view under a loading
 * line.
 */
import { ChartNoAxesColumn } from 'lucide-react'
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { PageBody } from '~/foundation/kit/page/Page'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { PluginContext } from '~/foundation/plugins/context'
import { LoadingLine } from '../pieces/LoadingLine'
import { tellsFailure } from '../pieces/notices'
import { TabHeader } from '../pieces/TabHeader'
import { signageApi } from '../service'
import { PlayReport } from './PlayReport'
import { localDateDaysAgo, queryOfChoice } from './report-query'

const usualDays = 7

export function ProofOfPlayView({ ctx }: { ctx: PluginContext }) {
  // The initializer runs once, when the view mounts. On 12 March it gives 5 March to 12 March, and
  // both end days are asked for in full.
  const [choice, setChoice] = useState(() => ({ first: localDateDaysAgo(usualDays), last: localDateDaysAgo(0), deviceId: '' }))
  /** What was last asked for; the fields ask for nothing by themselves. */
  const [asked, setAsked] = useState(choice)
  // Until this has loaded, the select field offers just the choice of all displays; the report
  // does not wait for it.
  const displays = useLoad('displays', signageApi.listDisplays)
  // The question is both the key of the load and the input of its loader, so setting a different
  // one starts a new load. The days become exact moments only here, in queryOfChoice.
  const report = useLoad(asked, (query) => signageApi.getProofOfPlay(queryOfChoice(query)), { keepPrevious: true, ...tellsFailure(ctx) })
  // The check of the fields comes first, so that if it throws, the question stays as it was and
  // nothing is loaded.
  const ask = useAction(() => {
    requireReadFields()
    // An unchanged choice is asked again through a reload, since there is no new question that
    // would start a load. The comparison is by content, as the two may be different objects.
    if (JSON.stringify(choice) === JSON.stringify(asked)) void report.reload()
    else setAsked(choice)
  }, tellsFailure(ctx))
  // The spread keeps the order of the keys, which the comparison by JSON text depends on.
  const set = (change: Partial<typeof choice>) => setChoice({ ...choice, ...change })

  return (
    <>
      <TabHeader title="재생 리포트">
        <DateField
          looksBack
          aria-label="시작일"
          className="w-36 narrow:w-[calc(50%-14px)]"
          value={choice.first}
          onChange={(first) => set({ first })}
        />
        <span className="text-muted">~</span>
        <DateField
          looksBack
          since={choice.first}
          aria-label="종료일"
          className="w-36 narrow:w-[calc(50%-14px)]"
          value={choice.last}
          onChange={(last) => set({ last })}
        />
        <SelectField
          aria-label="디스플레이"
          className="max-w-52"
          value={choice.deviceId}
          onChange={(event) => set({ deviceId: event.target.value })}
        >
          <option value="">모든 디스플레이</option>
          {displays.data?.items.map(({ _id, device_id, name }) => (
            <option key={_id} value={device_id}>
              {name || device_id}
            </option>
          ))}
        </SelectField>
        <Button variant="primary" onClick={ask.run}>
          조회
        </Button>
      </TabHeader>
      <PageBody>
        {report.isLoading && report.data && <LoadingLine />}
        <Loaded load={report}>
          {(shown) =>
            shown.by_asset.length > 0 ? (
              <PlayReport report={shown} />
            ) : (
              <EmptyState
                icon={<ChartNoAxesColumn size={20} />}
                title="재생 기록이 없습니다"
                description="화면이 콘텐츠를 재생하면 노출 증빙이 집계됩니다."
              />
            )
          }
        </Loaded>
      </PageBody>
    </>
  )
}
