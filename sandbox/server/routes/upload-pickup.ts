/*
 * Keeps short-lived pickups in memory under random tokens. Creating one returns its token and the
 * phone's address; the phone loads a page there and posts files back to the same address, while
 * the computer polls with the token. Those later requests all go through openPickup, so they end
 * together when the time is up. The map belongs to one call of routes and is not written to disk.
 */
import { randomBytes } from 'node:crypto'
import type { Context } from '../context'
import { Refusal } from '../refusal'
import { fieldsOf, textOf } from '../request-fields'
import { storeUpload, type UploadedFile } from '../world/uploads'

interface Pickup {
  /**
   * Decides which files the phone's picker offers.
   */
  takes: 'image' | 'any'
  label: string
  expiresAt: number
  files: UploadedFile[]
}

interface ByToken {
  Params: { token: string }
}

/**
 * Counted from creation; uploads and polls do not extend it.
 */
const lifeMs = 10 * 60_000

/** Files that a phone hands to a computer: the computer shows an address, the phone opens it and picks files, the computer asks for them. */
export function routes({ app, world }: Context): void {
  const pickups = new Map<string, Pickup>()

  function openPickup(token: string): Pickup {
    const pickup = pickups.get(token)
    // An unknown token gets the same answer as an expired one. The time must come from Date.now(),
    // as expiresAt does.
    if (!pickup || pickup.expiresAt < Date.now()) throw new Refusal(410, '세션이 만료되었습니다.')
    return pickup
  }

  app.post('/api/v1/upload-pickup/create', async (request) => {
    const { mode, label } = fieldsOf(request.body)
    // 18 bytes make 24 characters without padding, and all of them can stand in a path.
    const token = randomBytes(18).toString('base64url')
    const expiresAt = Date.now() + lifeMs
    pickups.set(token, { takes: mode === 'image' ? 'image' : 'any', label: textOf(label) ?? '', expiresAt, files: [] })
    // The address repeats the host that the computer used, so the phone has to reach the server
    // under that same name.
    return { token, mobile_url: `http://${request.host}/pickup/${token}`, expires_at: expiresAt }
  })

  // Gives the whole list at each poll and removes nothing, so files already seen come again.
  app.get<ByToken>('/api/v1/upload-pickup/:token/poll', async (request) => ({ files: openPickup(request.params.token).files }))

  app.get<ByToken>('/pickup/:token', async (request, reply) => {
    const { takes } = openPickup(request.params.token)
    // An empty accept sets no filter.
    return reply.type('text/html; charset=utf-8').send(phonePage(takes === 'image' ? 'image/*' : ''))
  })

  app.post<ByToken>('/pickup/:token', async (request) => {
    const pickup = openPickup(request.params.token)
    const part = await request.file()
    if (!part) throw new Refusal(400, '파일이 없습니다.')
    // The file is read in full before it is stored and listed, so a broken upload does not show up
    // in a poll.
    pickup.files.push(storeUpload(world, part.filename, part.mimetype, await part.toBuffer()))
    return { ok: true }
  })
}

/**
 * The page sends the chosen files one after another, each in a request of its own, which is why
 * the route reads a single file. The status line tells how the latest one went.
 */
function phonePage(accept: string): string {
  return `<!doctype html>
<html lang="ko">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>파일 보내기</title>
<style>
  body { margin: 0; padding: 48px 16px; background: #f5f7fa; color: #1e293b; font: 15px/23px Pretendard, system-ui, sans-serif; text-align: center }
  label { display: block; padding: 12px; border-radius: 8px; background: #4f46e5; color: #fff; font-weight: 600 }
  input { position: absolute; opacity: 0 }
</style>
<h1>파일 보내기</h1>
<label>파일 선택<input type="file" multiple accept="${accept}"></label>
<p role="status"></p>
<script>
  const status = document.querySelector('p')
  document.querySelector('input').onchange = async (event) => {
    for (const file of event.target.files) {
      const form = new FormData()
      form.append('file', file)
      status.textContent = file.name + ' 보내는 중…'
      const answer = await fetch(location.href, { method: 'POST', body: form })
      status.textContent = answer.ok ? '보냈습니다. 컴퓨터에서 확인하세요.' : '보내지 못했습니다. 다시 시도하세요.'
    }
  }
</script>
</html>`
}
