/*
 * Publishes the contract that another system's feed has to meet, as a readable page and as an
 * OpenAPI document. Both texts are constants made when the module loads, and the two routes send
 * them unchanged. They describe the same format separately, so a change to one has to be made in
 * the other.
 */
import type { Context } from '../../../context'
import { plainPage } from '../../../plain-page'

/**
 * Has to stand above the guide, whose text uses it for the link as soon as the module loads. The
 * route of the specification is built from it too, which keeps link and route together.
 */
const guidePath = '/developers/channel-feed'

const guide = plainPage({
  title: '채널 피드 API 제작 가이드',
  style: `
  body { max-width: 680px; margin: 6vh auto; padding: 0 16px; color: #1e293b; font: 14px/22px "Pretendard Variable", system-ui, sans-serif; word-break: keep-all }
  code, pre { font: 13px/20px ui-monospace, monospace, "Pretendard Variable" } pre { padding: 12px; border-radius: 8px; background: #f8fafc; overflow: auto }
`,
  content: `<h1>채널 피드 API 제작 가이드</h1>
<p>읽기 전용 주소 하나를 만들면, 메신저 서버가 정해진 시각에 읽어 채널에 게시합니다. 같은 내용의 <a href="${guidePath}.openapi.yaml">OpenAPI 스펙</a>도 있습니다.</p>
<pre>GET /v1/feed?since=2026-03-12T00:00:00.000Z
Authorization: Bearer (발급한 키, 등록한 경우에만)</pre>
<pre>{
  "entries": [
    {
      "id": "order-1024",
      "updated_at": "2026-03-12T01:02:03.000Z",
      "title": "새 주문",
      "body": "55형 디스플레이 2대",
      "url": "https://shop.example/orders/1024"
    }
  ]
}</pre>
<ul>
<li><code>id</code> 와 <code>updated_at</code> 은 꼭 필요합니다. 시각은 모두 같은 형식의 ISO 8601 (UTC) 입니다.</li>
<li><code>since</code> 뒤에 바뀐 항목만 답하면 됩니다. 처음에는 <code>since</code> 가 없습니다.</li>
<li>내용이 바뀌면 <code>updated_at</code> 을 올려 주세요. 설정에 따라 다시 게시됩니다.</li>
<li><code>"deleted": true</code> 인 항목은 게시했던 메시지를 회수합니다.</li>
</ul>`,
})

/**
 * The indentation is part of the YAML and must survive any edit. The empty entry beside the key
 * under security makes the key optional, in line with the guide. "$ref" is plain text here, since
 * only "${" would begin an insertion.
 */
const specification = `openapi: 3.1.0
info:
  title: Channel feed
  version: 1.0.0
paths:
  /v1/feed:
    get:
      summary: Entries that changed after a moment
      security: [{}, { key: [] }]
      parameters:
        - { name: since, in: query, schema: { type: string, format: date-time } }
      responses:
        '200':
          description: The entries
          content:
            application/json:
              schema:
                type: object
                required: [entries]
                properties:
                  entries: { type: array, items: { $ref: '#/components/schemas/Entry' } }
components:
  securitySchemes:
    key: { type: http, scheme: bearer }
  schemas:
    Entry:
      type: object
      required: [id, updated_at]
      properties:
        id: { type: string }
        updated_at: { type: string, format: date-time }
        title: { type: string }
        body: { type: string }
        url: { type: string, format: uri }
        deleted: { type: boolean }
`

/** What the makers of other systems need to know to be read by a channel. */
export function developerGuide({ app }: Context): void {
  // The type is set by hand because a bare string would otherwise go out as plain text. The
  // charset keeps the Korean text readable.
  app.get(guidePath, (_request, reply) => reply.type('text/html; charset=utf-8').send(guide))
  app.get(`${guidePath}.openapi.yaml`, (_request, reply) => reply.type('text/yaml; charset=utf-8').send(specification))
}
