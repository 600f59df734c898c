import { type Fields, textOf } from '../../../server/request-fields'

/** What a played device can show. The colour fills its screen, so that a test can tell the places apart. */
export const phonePlaces = {
  home: { name: '홈 화면', color: '#0d9fc2' },
  app: { name: '매표소 앱', color: '#e64980' },
  recent: { name: '최근 앱', color: '#64748b' },
}
type Place = keyof typeof phonePlaces

/** As phones have it: "back" leaves the list of apps for the app, and the app for the home screen. */
const placesAfterKey: Record<string, (place: Place) => Place> = {
  home: () => 'home',
  recent: () => 'recent',
  back: (place) => (place === 'recent' ? 'app' : 'home'),
  enter: () => 'app',
}
const keyNames: Record<string, string> = { home: '홈', recent: '최근', back: '뒤로', enter: '엔터' }

const shownInputs = 6

/** An Android device whose picture shows the keys and texts that it gets. */
export function createPlayedPhone() {
  let place: Place = 'app'
  let inputs: string[] = []
  return {
    picture: () => ({ color: phonePlaces[place].color, text: [phonePlaces[place].name, ...inputs] }),
    take({ type, key, text }: Fields): string {
      const name = textOf(key) ?? ''
      if (type === 'key' && !placesAfterKey[name]) throw new Error(`이 키는 보낼 수 없습니다: ${name}`)
      const input = type === 'key' ? `${keyNames[name]} 키` : `"${textOf(text) ?? ''}"`
      place = placesAfterKey[name]?.(place) ?? place
      inputs = [input, ...inputs].slice(0, shownInputs)
      return input
    },
  }
}
