/*
 * Serves one fixed Korean page at `/docs`, which says that a real server has its manual there. The
 * page is built once, on load, and reused for each request.
 */
import type { Context } from '../../context'
import { plainPage } from '../../plain-page'

const page = plainPage({
  title: 'Parlora 가이드',
  style: `body { max-width: 480px; margin: 10vh auto; padding: 0 16px; color: #1e293b; font: 14px/22px "Pretendard Variable", system-ui, sans-serif }`,
  content: '<h1>Parlora 가이드</h1><p>실제 서버에서는 이 자리에 사용 설명서가 있습니다.</p>',
})

/** Where the client's link to its documentation leads. */
export function routes({ app }: Context): void {
  app.get('/docs', (_request, reply) => reply.type('text/html; charset=utf-8').send(page))
}
