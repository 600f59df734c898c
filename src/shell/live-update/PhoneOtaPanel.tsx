/*
 * Shows two independent kinds of update. The screens' part gets its pending bundle from the parent
 * and loads only the id of the running build; the package part runs its own check on mount.
 * Applying screens goes through CurrentScreens, which asks for confirmation first.
 */
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { CurrentScreens } from './CurrentScreens'
import { applyOtaNow, currentBuildId, type PendingOta } from './live-update'
import { type ApkUpdateInfo, checkApkUpdate, openApkDownload } from './package-update'

/** The phone app's screens and its installed package: what runs, and what is newer. */
export function PhoneOtaPanel({ pending }: { pending: PendingOta | null }) {
  // A failed lookup becomes null, which CurrentScreens accepts as a stamp, so the panel still
  // renders.
  const { data: buildId } = useLoad('build', () => currentBuildId().catch(() => null))
  const { data: apkUpdate } = useLoad('package', () => checkApkUpdate())
  return (
    <div className="flex flex-col gap-3">
      <CurrentScreens
        stamp={buildId}
        isUpdateReady={pending !== null}
        warning="앱이 즉시 새로고침됩니다. 작성 중이던 내용은 사라질 수 있습니다."
        onApply={async () => {
          await applyOtaNow()
          // Getting here means that the page was not replaced by the new bundle. False tells
          // CurrentScreens so, and it ends its busy state and offers the button again.
          return false
        }}
      >
        {pending?.notes && <p className="mt-2 whitespace-pre-wrap text-soft">{pending.notes}</p>}
      </CurrentScreens>
      <p className="text-small text-soft">
        화면(OTA) 업데이트는 재설치·재로그인 없이 앱 화면(기능·디자인)만 자동 반영합니다.
        {pending ? ' 지금 적용을 누르거나 다음에 앱을 열 때 적용됩니다.' : ' 새 버전이 배포되면 자동으로 받아집니다.'}
      </p>
      <h3 className="font-semibold text-ink">앱(APK) 업데이트</h3>
      {apkUpdate ? <PackageUpdate update={apkUpdate} /> : <p className="text-muted">새 앱(APK) 버전이 나오면 여기에 표시됩니다.</p>}
    </div>
  )
}

/**
 * A mandatory update changes the colour and adds a word, but blocks nothing here; AppUpdateGate
 * does the blocking.
 */
function PackageUpdate({ update }: { update: ApkUpdateInfo }) {
  const { latest, installed, mandatory, url } = update
  return (
    <div className={classes('rounded-8 border p-3', mandatory ? 'border-rose-200 bg-rose-50' : 'border-amber-200 bg-amber-50')}>
      <div className="flex items-center gap-3">
        <p className="min-w-0 flex-1 text-ink">
          새 앱 버전 <strong className="font-bold font-mono">v{latest}</strong> (설치됨 v{installed}){mandatory && ' · 필수 업데이트'}
        </p>
        <Button size="small" variant="primary" onClick={() => openApkDownload(url)}>
          다운로드
        </Button>
      </div>
      <p className="mt-1 text-small text-soft">브라우저로 APK 를 내려받아 설치하세요. 로그인과 데이터는 유지됩니다.</p>
    </div>
  )
}
