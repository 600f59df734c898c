/*
 * Gives administrators the address of the API guide to pass on to whoever builds the outside
 * service. The guide address is derived from the server's own URL, and the OpenAPI address is that
 * same one with a suffix. Both can be copied, and the guide can be opened as well.
 */
import { BookOpen, Copy, ExternalLink } from 'lucide-react'
import { copyText } from '~/foundation/actions/clipboard'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { useAppStore } from '~/foundation/store/app-store'
import { toast } from '~/foundation/toast/toast'

/**
 * `name` serves the success message only. When copying did not work, the toast asks the user to
 * copy by hand, for which the guide address is shown as selectable text.
 */
async function copyLink(name: string, address: string): Promise<void> {
  if (await copyText(address)) toast(`${name} 링크를 복사했습니다.`, 'success')
  else toast('복사 실패 — 링크를 길게 눌러 복사하세요.', 'error', { title: '복사' })
}

/** Where the makers of the outside service read what to build. */
export function FeedContract() {
  const serverUrl = useAppStore((state) => state.settings?.server_url ?? '')
  // Drops one trailing slash, so "host/" and "host" both give "host/developers/channel-feed". The
  // OpenAPI button appends ".openapi.yaml" directly to this, so it must not end in a slash itself.
  // Without a server URL only the path is left.
  const guide = `${serverUrl.replace(/\/$/, '')}/developers/channel-feed`
  // Shared by the icon beside the address and the button below it.
  const openGuide = () => void api.openExternal(guide)
  return (
    <SettingsSection title="외부 서비스 개발팀에 전달">
      <div className="space-y-2.5 py-2.5">
        <div>
          <h5 className="font-semibold text-ink">API 제작 가이드 (연동 계약)</h5>
          <p className="text-small text-soft">
            외부 서비스는 읽기 전용 엔드포인트 <code className="rounded-4 bg-sunken px-1 font-mono text-ink">GET /v1/feed</code> 하나만
            구현하면 됩니다. 아래 가이드 URL을 그 서비스 개발팀에 전달하세요 — 인증·Entry 스키마·증분 동기화·OpenAPI 스펙이 모두 들어
            있습니다.
          </p>
        </div>
        <div className="flex min-h-8 items-center gap-1 rounded-8 bg-sunken pr-1 pl-3">
          <code className="min-w-0 flex-1 select-text break-all py-1 font-mono text-ink text-small">{guide}</code>
          <IconButton size="small" label="링크 복사" onClick={() => void copyLink('가이드', guide)}>
            <Copy />
          </IconButton>
          <IconButton size="small" label="브라우저에서 열기" onClick={openGuide}>
            <ExternalLink />
          </IconButton>
        </div>
        <div className="flex flex-wrap gap-2">
          <Button size="small" onClick={openGuide}>
            <BookOpen size={14} aria-hidden /> 가이드 열기
          </Button>
          <Button size="small" onClick={() => void copyLink('OpenAPI', `${guide}.openapi.yaml`)}>
            <Copy size={14} aria-hidden /> OpenAPI 링크 복사
          </Button>
        </div>
      </div>
    </SettingsSection>
  )
}
