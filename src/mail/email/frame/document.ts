import DOMPurify from 'dompurify'

const pictureIcon = encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="none" stroke="#7a879a" stroke-width="2" stroke-linejoin="round">' +
    '<rect x="3" y="3" width="18" height="18" rx="2"/><circle cx="9" cy="9" r="2"/><path d="m21 15-5-5L6 21"/></svg>',
)

/** They come first, since looking every word up in a font without it takes several times as long as the rest of the layout. */
const koreanFonts = 'Pretendard, "Apple SD Gothic Neo", "Malgun Gothic", "Noto Sans KR", "Noto Sans CJK KR", "Pretendard Variable"'

// The placeholders' rules are important because the mail's own inline styles size the picture that is missing.
// The label is drawn once more on top, to cover the browser's own sign of a broken picture.
const stylesheet = `
  body { margin: 0; padding: 4px; background: #fff; color: #1e293b; overflow-wrap: anywhere;
    font: 14px/1.55 ${koreanFonts}, system-ui, sans-serif }
  img { max-width: 100%; height: auto }
  td, th { overflow-wrap: break-word }
  pre { white-space: pre-wrap }
  blockquote { margin: 8px 0; padding-left: 12px; border-left: 3px solid #d2d9e3; color: #475569 }
  a { color: #2563eb }
  .mail-img-missing { display: inline-block !important; box-sizing: border-box; border: 1px solid #e6eaf0; border-radius: 6px;
    background: #f8fafc url("data:image/svg+xml,${pictureIcon}") no-repeat 7px center / 14px; vertical-align: middle }
  .mail-img-labeled { width: auto !important; height: auto !important; min-height: 26px; padding: 3px 8px 3px 27px !important;
    color: #5b687c; font-size: 12px; line-height: 18px; position: relative }
  .mail-img-labeled::before { content: attr(alt); position: absolute; inset: 0; padding: inherit; background: inherit }
  .mail-img-icononly { content: linear-gradient(transparent, transparent); width: 30px !important; height: 24px !important }
`

const emptyBody = '<p style="color:#5b687c">(본문 없음)</p>'

/**
 * The sandbox and the policy already stop scripts, forms and loads. This takes out what slips past both: `link` hints that
 * reach the network, frames whose clicks we would not see, and names that shadow members of the document we work on.
 */
function withoutActiveParts(html: string): string {
  return DOMPurify.sanitize(html, { FORCE_BODY: true, FORBID_TAGS: ['form'], FORBID_ATTR: ['srcset'] })
}

/** The whole document of the frame. `imageSources` are where pictures may come from. */
export function mailDocument(html: string, imageSources: string): string {
  const policy = `default-src 'none'; script-src 'none'; img-src ${imageSources}; style-src 'unsafe-inline'; font-src data:;`
  const rules = `<meta http-equiv="Content-Security-Policy" content="${policy}"><meta name="referrer" content="no-referrer">`
  const head = `<meta charset="utf-8">${rules}<base target="_blank">`
  return `<!doctype html><html><head>${head}<style>${stylesheet}</style></head><body>${html ? withoutActiveParts(html) : emptyBody}</body></html>`
}
