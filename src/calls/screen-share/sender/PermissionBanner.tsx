import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { openScreenPermissionSettings } from '../screen-capture'

/** Says where the system's switch is that lets the application record the screen. */
export function PermissionBanner({ guide }: { guide: string }) {
  return (
    <NoticeStrip
      level="warn"
      title="화면 녹화 권한 필요"
      className="shrink-0"
      action={
        <button
          type="button"
          className="px-2.5 font-semibold underline underline-offset-2"
          onClick={() => void openScreenPermissionSettings().catch(() => undefined)}
        >
          시스템 설정 열기
        </button>
      }
    >
      {guide}
    </NoticeStrip>
  )
}
