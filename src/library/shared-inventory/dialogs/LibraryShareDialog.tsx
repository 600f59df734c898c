/*
 * Offers three ways to share one library item, one per tab: post it into a channel, send it to
 * picked people, or open it to the whole company. The choices of the tabs live in the dialog's own
 * state, so they outlast a switch of tab. On each render they are turned into a label, a
 * readiness, a request and texts per way, and the open tab selects which of these the frame shows
 * and submits. A finished request hands the updated item to the caller, if one came back, then
 * shows a toast and closes.
 */
import { Building2, Check, Hash, Users } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { LongList } from '~/foundation/kit/lists/LongList'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { UnderlinedTabs } from '~/foundation/kit/tabs/UnderlinedTabs'
import { ownChannels, sendableChannels } from '~/foundation/pickers/channel-offer'
import { createSearches, unpickedWarning } from '~/foundation/pickers/unpicked'
import { loadChannels } from '~/foundation/store/load-channels'
import { keyedName } from '~/foundation/text/keyed-name'
import { tellChannelsApart } from '~/foundation/text/tell-apart'
import { toast } from '~/foundation/toast/toast'
import type { FoundUser } from '~/platform/bridge/core'
import type { LibraryItem } from '~/platform/bridge/tool-records/library'
import { inventoryApi } from '../service'
import { LibraryDialogFrame } from './LibraryDialogFrame'
import { PeopleChoice } from './PeopleChoice'

interface LibraryShareDialogProps {
  item: LibraryItem
  onClose(): void
  /**
   * Called before onClose, and left out when the request returns no item.
   */
  onUpdated(item: LibraryItem): void
}

/**
 * The literal keys type the tab state and index the ways below, so a new tab needs an entry there
 * under the same key.
 */
const tabs = [
  { key: 'channel', label: '채널', icon: <Hash size={14} /> },
  { key: 'people', label: '사람', icon: <Users size={14} /> },
  { key: 'org', label: '공용함 공개', icon: <Building2 size={14} /> },
] as const

/** One's own channels, then the other public ones, about which the host decides. */
async function loadChoices() {
  // Archived channels are dropped before both helpers run, so none can enter the subscribed set or
  // the offer.
  const open = (await loadChannels()).filter(({ archived }) => !archived)
  const subscribed = new Set(ownChannels(open).map(({ slug }) => slug))
  return sendableChannels(open, { subscribed, recent: [], query: '' })
}

/** The host posts the card into the conversations. */
export function LibraryShareDialog({ item, onClose, onUpdated }: LibraryShareDialogProps) {
  const [tab, setTab] = useState<(typeof tabs)[number]['key']>('channel')
  const [channel, setChannel] = useState('')
  const [query, setQuery] = useState('')
  const [people, setPeople] = useState<FoundUser[]>([])
  // Passed as an initializer, createSearches runs for the first render and its object is kept. The
  // names noted while typing would be lost if it were made anew on each render.
  const [searches] = useState(createSearches)
  const channels = useLoad('channels', loadChoices)
  const slugOfNamesake = tellChannelsApart(channels.data ?? [])

  // Rebuilt on each render, so the texts and requests use the current choices. With three people
  // chosen the button reads "3명에게 공유"; with none it reads "사람 공유" and is disabled.
  const ways = {
    channel: {
      label: '채널에 공유',
      isReady: channel !== '',
      send: () => inventoryApi.share(item.id, { channel }),
      success: '채널에 공유했습니다',
      failure: '채널 공유 실패',
    },
    people: {
      label: people.length > 0 ? `${people.length}명에게 공유` : '사람 공유',
      isReady: people.length > 0,
      send: () => inventoryApi.share(item.id, { users: people.map(({ user_tag }) => user_tag) }),
      success: `${people.length}명에게 공유했습니다`,
      failure: '사람 공유 실패',
    },
    org: {
      label: '공용함에 공개',
      isReady: item.visibility !== 'org',
      // Changes the item's visibility instead of sharing it with someone, which is why an item
      // that is already 'org' is not ready here.
      send: () => inventoryApi.setVisibility(item.id, 'org'),
      success: '회사 공용함에 공개했습니다',
      failure: '공개 실패',
    },
  }
  const way = ways[tab]
  const share = useAction(
    async () => {
      // A name typed but not picked would silently be left out of the share, so it stops the
      // submit before anything is sent and the dialog stays open. Other tabs skip the check: a
      // name left in the people tab must not hold up a share into a channel.
      const warning = tab === 'people' && unpickedWarning(searches.unpicked())
      if (warning) return toast(warning, 'warn')
      // If this rejects, the lines below do not run: no success toast appears, and the dialog
      // keeps its choices for another try.
      const updated = await way.send()
      if (updated) onUpdated(updated)
      toast(way.success, 'success')
      onClose()
    },
    { errorTitle: way.failure },
  )

  return (
    <LibraryDialogFrame
      title={`공유 · ${item.title}`}
      width={440}
      submitLabel={way.label}
      canSubmit={way.isReady}
      busy={share.isBusy}
      onSubmit={share.run}
      onClose={onClose}
    >
      <UnderlinedTabs label="공유 대상" items={tabs} selected={tab} onSelect={setTab} />
      <div className="-mx-1.5 h-80 min-h-0 overflow-y-auto">
        {tab === 'channel' && channels.isLoading && <Loading />}
        {tab === 'channel' && <LoadFailure load={channels} />}
        {tab === 'channel' && channels.data?.length === 0 && <p className="py-8 text-center text-muted">채널이 없습니다.</p>}
        {tab === 'channel' && channels.data && channels.data.length > 0 && (
          <LongList label="채널" items={channels.data} itemKey={({ slug }) => slug}>
            {({ slug, name, visibility }) => (
              <ListRow
                title={keyedName(name, slugOfNamesake({ slug, name }))}
                className="h-auto min-h-7.5 py-1"
                startElement={<ChannelIcon visibility={visibility} size={16} className="shrink-0" />}
                endElement={slug === channel && <Check size={16} className="shrink-0" />}
                active={slug === channel}
                aria-pressed={slug === channel}
                onClick={() => setChannel(slug)}
              />
            )}
          </LongList>
        )}
        {tab === 'people' && (
          <PeopleChoice
            query={query}
            onQuery={setQuery}
            chosen={people}
            onChange={setPeople}
            onType={(text) => searches.note('person', text)}
          />
        )}
        {tab === 'org' && (
          <EmptyState
            icon={<Building2 />}
            title="회사 공용함에 공개"
            description={
              <>
                전 직원이 자료실의 <strong className="font-semibold text-ink">회사 공용함</strong>에서 이 항목을 보고 다운로드할 수 있게
                됩니다.
                {item.visibility === 'org' && <span className="mt-2 block text-emerald-700">이미 공용함에 공개되어 있습니다.</span>}
              </>
            }
          />
        )}
      </div>
    </LibraryDialogFrame>
  )
}
