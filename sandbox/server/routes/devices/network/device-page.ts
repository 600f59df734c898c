import type { ConnectedDevice } from '../../../company/office'

/** What a browser sees at the device's address. */
export const devicePage = ({ name, vendor, model = '', ip }: ConnectedDevice) => `<!doctype html>
<html lang="ko">
<meta charset="utf-8">
<title>${name ?? vendor}</title>
<style>body { font: 15px/1.6 system-ui; margin: 15vh auto; max-width: 28rem; padding: 0 1rem; color: #1e293b }</style>
<h1>${name ?? vendor}</h1>
<p>${vendor} ${model} · ${ip}</p>
<p>샌드박스가 보여 주는 장비 페이지입니다. 실제 장비에는 접속하지 않습니다.</p>
</html>`
