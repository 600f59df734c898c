/*
 * Plays the server from which the apps learn of new versions. A posted order hands its parts to
 * the world's releases, and the other routes read from there at each request, so a new version
 * shows in the next manifest. The download page posts such orders too. For screens an app reads
 * the manifest first and then follows the address in it to the bundle.
 */
import type { Context } from '../../context'
import { plainPage } from '../../plain-page'
import { Refusal } from '../../refusal'
import type { DesktopAppRelease, PhoneAppRelease } from '../../releases/releases'

/** What a test or the page below has the maker publish. */
export interface PublishOrder {
  /**
   * Fields are independent: one order may publish several things, and what is left out stays as it
   * was.
   */
  screens?: { notes: string }
  phoneApp?: PhoneAppRelease
  desktopApp?: DesktopAppRelease
}

/**
 * Built once as the module loads. Each button carries a complete order as JSON, which the script
 * posts unchanged, so its text has to fit PublishOrder.
 */
const page = plainPage({
  title: 'Parlora 다운로드',
  style: `
  body { max-width: 480px; margin: 10vh auto; padding: 0 16px; color: #1e293b; font: 14px/22px "Pretendard Variable", system-ui, sans-serif }
  button { display: block; width: 100%; margin: 8px 0; padding: 10px 12px; border: 1px solid #d2d9e3; border-radius: 8px; background: #fff; font: inherit; text-align: left; cursor: pointer }
`,
  content: `<h1>Parlora 다운로드</h1>
<p>이 회사는 가상이라 설치 파일이 없습니다. 대신 새 버전을 배포해 보고, 열려 있는 앱이 어떻게 알리는지 볼 수 있습니다.</p>
<button data-order='{"screens":{"notes":"채널 검색이 빨라졌어요 · 사진을 더 크게 볼 수 있어요"}}'>새 화면 배포</button>
<button data-order='{"phoneApp":{"version":"1.1.0"}}'>모바일 앱 1.1.0 배포</button>
<button data-order='{"phoneApp":{"version":"2.0.0","min_supported_version":"2.0.0","requires_reinstall":true}}'>모바일 앱 2.0.0 배포 (필수, 다시 설치)</button>
<button data-order='{"desktopApp":{"version":"1.1.0","releaseNotes":"창을 닫아도 알림을 받습니다."}}'>데스크톱 앱 1.1.0 배포</button>
<button data-order='{"desktopApp":{"version":"1.2.0","needsPassword":true}}'>데스크톱 앱 1.2.0 배포 (관리자 암호 sandbox)</button>
<output></output>
<script>
  const say = document.querySelector('output')
  for (const button of document.querySelectorAll('button')) button.onclick = async () => {
    const headers = { 'content-type': 'application/json' }
    const { ok } = await fetch('/sandbox/releases', { method: 'POST', headers, body: button.dataset.order })
    say.textContent = ok ? '배포했습니다. 데스크톱 앱은 바로, 휴대폰은 앱으로 돌아올 때 확인합니다.' : '배포하지 못했습니다.'
  }
</script>`,
})

/** The release server: manifests that the apps read, and the bundles these name. */
export function routes({ app, releases }: Context): void {
  app.post<{ Body: PublishOrder }>('/sandbox/releases', async ({ body }) => {
    // Awaited, so the answer comes only after the screens are published, and a failure reaches the
    // caller.
    if (body.screens) await releases.publishScreens(body.screens.notes)
    if (body.phoneApp) releases.publishPhoneApp(body.phoneApp)
    if (body.desktopApp) releases.publishDesktopApp(body.desktopApp)
    return {}
  })

  app.get('/releases', (_request, reply) => reply.redirect('/releases/'))
  app.get('/releases/', (_request, reply) => reply.type('text/html; charset=utf-8').send(page))
  app.get('/releases/mobile-ota-latest.json', async (request) => {
    // Before anything is published the manifest says build 0 with empty notes, and the address it
    // names answers 404.
    const { buildId = 0, notes = '' } = releases.screens() ?? {}
    // Uses the host by which the app reached this server, so the bundle can be fetched the same
    // way.
    return { buildId, notes, url: `http://${request.host}/releases/screens/${buildId}` }
  })
  app.get<{ Params: { buildId: string } }>('/releases/screens/:buildId', async (request, reply) => {
    const screens = releases.screens()
    // The parameter is text, so the number is converted for the comparison. Once build 8 is out, a
    // request for 7 is refused.
    if (request.params.buildId !== String(screens?.buildId)) throw new Refusal(404, 'Only the newest bundle is kept.')
    return reply.type('application/octet-stream').send(screens?.bundle)
  })
  app.get('/releases/mobile-latest.json', async () => releases.phoneApp())
  app.get('/releases/desktop-latest.json', async () => releases.desktopApp())
  // The version in the address is not read: each one gets the same installer.
  app.get('/releases/desktop/:version', (_request, reply) => reply.type('application/octet-stream').send(releases.desktopInstaller()))
}
