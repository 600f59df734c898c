/*
 * Builds the HTML that a phone shows for a pickup: a file chooser with a list of results, or a
 * notice that the code has expired. The script posts the chosen files one after another to the
 * page's own address, so the token needs no separate mention. A failed file is marked in its row
 * and the next one still goes out. Clearing the input afterwards lets the same file be chosen
 * again.
 */
import { escapeHtml, plainPage } from '../../../plain-page'

/**
 * The input is transparent rather than hidden with `display: none`, so it can still take the
 * focus; the label then draws the outline for it.
 */
const style = `
  body { margin: 0; background: #f5f7fa; color: #1e293b; font: 15px/23px "Pretendard Variable", Pretendard, system-ui, sans-serif; word-break: keep-all }
  main { max-width: 420px; margin: 0 auto; padding: 48px 16px 32px }
  h1 { margin: 0; color: #0f172a; font-size: 22px; line-height: 30px; letter-spacing: -0.02em }
  p { margin: 4px 0 24px; color: #5b687c }
  label { display: block; padding: 10px; border-radius: 8px; background: #4f46e5; color: #fff; font-weight: 600; text-align: center }
  label:focus-within { outline: 2px solid #4f46e5; outline-offset: 2px }
  input { position: absolute; opacity: 0 }
  ul { margin: 24px 0 0; padding: 0; list-style: none }
  li { display: flex; gap: 12px; padding: 10px 0; border-bottom: 1px solid #e6eaf0 }
  li span { flex: 1; overflow: hidden; text-overflow: ellipsis; white-space: nowrap }
  .sent { color: #047857 } .failed { color: #be123c }
`

/** Sends each chosen file to the address the page came from. */
const script = `
  const list = document.querySelector('ul')
  async function send(file) {
    const row = list.appendChild(document.createElement('li'))
    const name = row.appendChild(document.createElement('span'))
    const state = row.appendChild(document.createElement('b'))
    name.textContent = file.name
    state.textContent = '보내는 중…'
    const form = new FormData()
    form.append('file', file)
    const answer = await fetch(location.href, { method: 'POST', body: form }).catch(() => undefined)
    state.className = answer?.ok ? 'sent' : 'failed'
    state.textContent = answer?.ok ? '보냄' : '실패'
  }
  document.querySelector('input').addEventListener('change', async ({ target }) => {
    for (const file of [...target.files]) await send(file)
    target.value = ''
  })
`

/**
 * `content` goes in as markup, so callers have to escape any text that comes from a request.
 */
const page = (content: string) => plainPage({ title: '파일 보내기', style, content: `<main>${content}</main>` })

/** What a phone shows that has scanned the code. */
export function phonePage(takes: 'image' | 'any', purpose: string): string {
  const things = takes === 'image' ? '사진' : '파일'
  // An empty purpose gives way to a general heading, "사진 보내기" for images. `accept` merely guides
  // the phone's chooser; the upload route checks the type itself. The script stands last because
  // it looks up the input and the list as soon as it runs.
  return page(`<h1>${escapeHtml(purpose) || `${things} 보내기`}</h1>
    <p>고른 ${takes === 'image' ? '사진이' : '파일이'} 컴퓨터에 바로 나타납니다.</p>
    <label>${things} 선택<input type="file" multiple accept="${takes === 'image' ? 'image/*' : ''}"></label>
    <ul aria-live="polite"></ul>
    <script>${script}</script>`)
}

/**
 * Takes no argument because the pickup can't be looked up any more, be its token unknown or
 * outlived.
 */
export function expiredPage(): string {
  return page('<h1>만료된 코드입니다</h1><p>컴퓨터에서 새 QR 코드를 만들어 다시 스캔하세요.</p>')
}
