/*
 * Shows the mDNS services of the local network as cards, one for each first part of a service
 * type, with a button that starts a search. The hook supplies the stored load, the merged groups
 * and both actions, so the components here hold no state. Groups go down through the cards to the
 * rows; a typed note comes back up, gains its service on the way, and ends in the save action. The
 * status line and the button sit outside the loading wrapper, so they don't depend on the stored
 * list.
 */
import { Rss, Search } from 'lucide-react'
import { Loaded } from '~/foundation/async/Loaded'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import type { PluginContext } from '~/foundation/plugins/context'
import { mdnsServiceLabel, type ServiceGroup } from './grouping'
import { ServiceRow } from './ServiceRow'
import type { MdnsService } from './services'
import { useMdnsServices } from './use-mdns-services'

/** The services that devices in the local network announce. */
export function MdnsBrowserView({ ctx: context }: { ctx: PluginContext }) {
  const { stored, groups, search, saveNote } = useMdnsServices(context)
  // Counts the merged groups, so a service heard in the running search is included before it is
  // stored: groups of 2 and 3 services give 5. At 0 the empty state replaces the cards.
  const count = groups.reduce((sum, { services }) => sum + services.length, 0)
  return (
    <div className="flex h-full min-h-0 flex-col bg-sheet">
      <header className="flex h-11 shrink-0 items-center justify-between border-line border-b px-5">
        <p role="status" className="text-soft">
          현재까지 발견 — <b className="font-semibold text-ink">{count}</b>건
        </p>
        <Button variant="primary" icon={<Search size={14} />} busy={search.isBusy} onClick={() => void search.run()}>
          {search.isBusy ? '검색 중…' : '발견 시작'}
        </Button>
      </header>
      <div className="@container min-h-0 flex-1 overflow-y-auto px-5">
        <Loaded load={stored}>
          {() =>
            count === 0 ? (
              <EmptyState icon={<Rss size={20} />} title="[발견 시작] 을 누르면 같은 네트워크의 mDNS/Bonjour 서비스를 찾습니다." />
            ) : (
              <>
                <div className="@3xl:columns-2 gap-3 py-4">
                  {groups.map((group) => (
                    <ServiceCard key={group.key} group={group} onSaveNote={saveNote.run} />
                  ))}
                </div>
                <p className="pb-4 text-muted text-small">
                  같은 네트워크에서 mDNS/Bonjour 응답을 수집합니다. CCTV (RTSP), 프린터 (IPP), Chromecast/AirPlay, 워크스테이션 등이 자동
                  탐지됩니다.
                </p>
              </>
            )
          }
        </Loaded>
      </div>
    </div>
  )
}

interface ServiceCardProps {
  group: ServiceGroup
  /**
   * Takes the whole service and not just its name, because saving a note may have to insert the
   * row of a service that is not stored yet.
   */
  onSaveNote(service: MdnsService, note: string): Promise<boolean>
}

/**
 * The key is the part of the type before its first dot, so `_ipp._tcp` and `_ipp._udp` would share
 * one card. The services arrive sorted by name.
 */
function ServiceCard({ group: { key, services }, onSaveNote }: ServiceCardProps) {
  // A key that the label table doesn't have is its own label; heading and small print then show
  // the same text.
  const label = mdnsServiceLabel(key)
  return (
    <section aria-label={label} className="mb-3 break-inside-avoid rounded-8 border border-line">
      <header className="flex items-baseline justify-between gap-2 border-line border-b px-3 py-2">
        <h2 className="font-semibold text-ink">{label}</h2>
        <span className="font-mono text-muted text-small">
          {key} · {services.length}개
        </span>
      </header>
      <ul className="divide-y divide-well">
        {services.map((service) => (
          <RowBoundary key={service.name} as="li" record={service} className="px-3">
            <ServiceRow service={service} onSaveNote={(note) => onSaveNote(service, note)} />
          </RowBoundary>
        ))}
      </ul>
    </section>
  )
}
