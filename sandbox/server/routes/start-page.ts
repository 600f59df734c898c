import type { Context } from '../context'

const page = `<!doctype html>
<html lang="ko">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Parlora</title>
<style>body { font: 15px/2 system-ui; margin: 10vh auto; width: max-content }</style>
<h1>Parlora</h1>
<a href="/web/">브라우저에서 열기</a><br>
<a href="/desktop/">데스크톱 앱</a><br>
<a href="/phone/">모바일 앱</a>
`

/** Where the client sends people who need another host: here each host is one click away. */
export function routes({ app }: Context): void {
  app.get('/', (_request, reply) => reply.type('text/html; charset=utf-8').send(page))
}
