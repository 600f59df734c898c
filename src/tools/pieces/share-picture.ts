import type { PluginContext } from '~/foundation/plugins/context'
import { publishLimitMs } from '~/foundation/plugins/publish'

interface Picture {
  name: string
  bytes: Uint8Array<ArrayBuffer>
  /** In pixels, where the server does not tell. */
  width: number
  height: number
}

const uploadLimitMs = 20_000

/** Stops waiting after the limit; the work itself goes on. */
async function withTimeout<Result>(work: Promise<Result>, limitMs: number, what: string): Promise<Result> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const limit = new Promise<never>((_, reject) => {
    const late = () => reject(new Error(`${what} 가 ${Math.round(limitMs / 1000)}초 안에 응답 없음 — 서버 상태 확인 필요`))
    timer = setTimeout(late, limitMs)
  })
  try {
    return await Promise.race([work, limit])
  } finally {
    clearTimeout(timer)
  }
}

/** Posts a picture into a channel, and offers the way there. `what` names it in the notice. */
export async function sharePicture(
  ctx: PluginContext,
  channel: string,
  picture: Picture,
  { title, body, what }: { title: string; body: string; what: string },
): Promise<void> {
  if (!ctx.publish) throw new Error('publish 권한 없음')
  const uploading = api.uploadFile({ data: picture.bytes.buffer, name: picture.name, mime: 'image/png' })
  const {
    url,
    name,
    mime,
    size,
    width = picture.width,
    height = picture.height,
  } = await withTimeout(uploading, uploadLimitMs, '이미지 업로드')
  const post = { title, body, priority: 'low' as const, attachments: [{ url, name, mime, size, width, height }] }
  await withTimeout(ctx.publish(channel, post), publishLimitMs, `${channel} 채널 발송`)
  ctx.notify(`${channel} 채널에 공유됨 (${what})`, 'success', {
    action: { label: '채널 보기', onClick: () => ctx.navigation.openChannel(channel) },
  })
}
