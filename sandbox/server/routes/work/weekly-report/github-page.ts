/*
 * Builds the HTML of the page where a user types a device code and allows or denies the
 * connection, and of the page that confirms the choice. Both share one frame and style.
 */
import { plainPage } from '../../../plain-page'

const style = `
  body { max-width: 360px; margin: 64px auto; padding: 0 16px; color: #1e293b; font: 15px/23px "Pretendard Variable", system-ui, sans-serif }
  input, button { box-sizing: border-box; width: 100%; margin-top: 8px; padding: 10px; border: 1px solid #d2d9e3; border-radius: 8px; background: #fff; font: inherit }
  [value=allow] { border: 0; background: #4f46e5; color: #fff }
  [role=alert] { color: #be123c }
`

const page = (content: string) => plainPage({ title: '기기 연결', style, content: `<main>${content}</main>` })

/**
 * The form has no action, so it posts to the address it was loaded from. The handler there reads
 * the names code and answer.
 */
export const codePage = (complaint?: string) =>
  page(`<h1>기기 연결</h1>
    <p>GitHub을 대신하는 샌드박스의 페이지입니다. 메신저에 나온 코드를 입력하세요.</p>
    ${complaint ? `<p role="alert">${complaint}</p>` : ''}
    <form method="post">
      <label>코드<input name="code" autocomplete="off" autofocus required></label>
      <button name="answer" value="allow">승인</button>
      <button name="answer" value="deny">거부</button>
    </form>`)

export const answeredPage = (isAllowed: boolean) =>
  page(`<h1>${isAllowed ? '승인했습니다' : '거부했습니다'}</h1><p>메신저로 돌아가세요.</p>`)
