/*
 * Shows what is known about the running application: its version, the system under it, the state
 * of updates and the way to the documentation. The details come from the host through one load,
 * and until they arrive every value taken from them shows a dash. The server address comes from
 * the store and serves only the documentation link.
 */
import { useLoad } from '~/foundation/async/use-load'
import { SettingsKeyValue } from '~/foundation/kit/settings/SettingsKeyValue'
import { SettingsLinkRow } from '~/foundation/kit/settings/SettingsLinkRow'
import { SettingsPage } from '~/foundation/kit/settings/SettingsPage'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { useAppStore } from '~/foundation/store/app-store'
import { UpdateSection } from './UpdateSection'

/**
 * Its first letter also serves as the logo.
 */
const productName = 'Parlora'
/**
 * Chosen with `||`, so it stands in for an empty value as well as for one that has not arrived.
 */
const unknown = '—'

export function AboutSettings() {
  const serverUrl = useAppStore((state) => state.settings?.server_url ?? '')
  const { data: info } = useLoad('app info', () => api.getAppInfo())
  // The address is read when the row is pressed. A failure to open it is dropped without a word,
  // which also keeps it from becoming an unhandled rejection.
  const openDocs = () => void api.openExternal(`${serverUrl}/docs`).catch(() => undefined)
  // Missing parts are dropped before joining: "linux" and "x64" give "(linux-x64)" in the heading
  // and "linux / x64" in the table, while one part alone gets no separator. With neither, the
  // heading leaves out the brackets and the table shows the dash.
  const system = [info?.platform, info?.arch].filter(Boolean)
  return (
    <SettingsPage title="정보" description="Parlora 에 대한 시스템 정보입니다.">
      <div className="flex items-center gap-3.5">
        <span aria-hidden="true" className="grid size-12 place-items-center rounded-12 bg-accent text-figure text-white">
          {productName[0]}
        </span>
        <div>
          <p className="text-ink text-title">{productName}</p>
          <p className="text-muted text-small">
            버전 {info?.version || unknown}
            {system.length > 0 && ` (${system.join('-')})`}
          </p>
        </div>
      </div>
      <SettingsSection title="시스템">
        <SettingsKeyValue label="앱 버전" value={info?.version || unknown} />
        <SettingsKeyValue label="앱 프레임워크" value={info?.framework_version || unknown} />
        <SettingsKeyValue label="브라우저 엔진" value={info?.browser_version || unknown} />
        <SettingsKeyValue label="스크립트 런타임" value={info?.runtime_version || unknown} />
        <SettingsKeyValue label="플랫폼" value={system.join(' / ') || unknown} />
        <SettingsKeyValue label="호스트" value={info?.hostname || unknown} />
      </SettingsSection>
      <UpdateSection />
      <SettingsSection title="도움말">
        <SettingsLinkRow label="문서 / 가이드" action={openDocs} />
        <SettingsKeyValue label="앱 데이터 위치" value={info?.user_data_path || unknown} compact />
      </SettingsSection>
    </SettingsPage>
  )
}
