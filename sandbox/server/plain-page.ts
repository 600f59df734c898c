interface PlainPage {
  title: string
  style: string
  content: string
}

/** A small page of the sandbox's own; its styles can use "Pretendard Variable". */
export const plainPage = ({ title, style, content }: PlainPage): string => `<!doctype html>
<html lang="ko">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<link rel="icon" href="data:,">
<link rel="stylesheet" href="/typeface/pretendardvariable-dynamic-subset.css">
<title>${title}</title>
<style>${style}</style>
${content}
</html>`

export const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (char) => `&#${char.charCodeAt(0)};`)
