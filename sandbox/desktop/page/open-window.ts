import { readLocal, writeLocal } from '~/foundation/storage/local-storage'

interface WindowSize {
  width: number
  height: number
}

const sizeKey = (name: string) => `sandbox-desktop:window-size:${name}`

/** Opens a window, or finds the open one of that name. It gets the size that the user gave it last, unless it sizes itself. */
export function openWindow(address: string, name: string, usual: WindowSize = { width: 1000, height: 760 }, isUsersSize = true): Window {
  const stored = isUsersSize ? readLocal(sizeKey(name)) : null
  const { width, height }: WindowSize = stored ? JSON.parse(stored) : usual
  const opened = window.open(address, name, `popup,width=${width},height=${height}`)
  if (!opened) throw new Error('새 창을 열 수 없습니다. 브라우저의 팝업 차단을 풀어 주세요.')
  opened.focus()
  return opened
}

if (opener && window.name) {
  window.addEventListener('resize', () => writeLocal(sizeKey(window.name), JSON.stringify({ width: innerWidth, height: innerHeight })))
}
