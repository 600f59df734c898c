/**
 * Holds the pages by exact address, with different details present: all of them, a title with line
 * breaks and a relative icon, a title alone, or no title. Percent-encoding keeps the icon's double
 * quotes from ending its href attribute.
 */
const icon = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 16 16"><circle cx="8" cy="8" r="7" fill="#4f46e5"/></svg>')}`

/** All of the web that the host can reach, by address. */
export const pages = new Map([
  [
    'https://wiki.brevant.example/onboarding',
    `<!doctype html><title>새 동료를 위한 안내</title><meta name="description" content="첫 주에 할 일 &amp; 물어볼 곳"><link rel="icon" href="${icon}">`,
  ],
  [
    'https://docs.signage.example/',
    '<!doctype html><title>\n  Signage Docs\n</title><meta name="description" content="플레이어와 API 문서"><link rel="shortcut icon" href="/static/icon.png">',
  ],
  ['https://news.retail.example/', '<!doctype html><title>리테일 뉴스</title>'],
  ['https://untitled.example/', '<!doctype html><p>제목이 없는 페이지'],
])
