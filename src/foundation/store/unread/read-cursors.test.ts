import { beforeEach, expect, it } from 'vitest'
import { useAppStore } from '../app-store'

const store = useAppStore.getState
const at = (minute: number) => new Date(Date.UTC(2026, 2, 5, 0, minute)).toISOString()

beforeEach(() => useAppStore.setState(useAppStore.getInitialState()))

it('moves a reader forward only, whatever the order of the news', () => {
  const members = [
    { user_tag: 'lee', last_read_at: at(1), subscribed_at: at(0) },
    { user_tag: 'kim', last_read_at: null, subscribed_at: '언젠가' },
  ]
  store().setChannelReadState('design', members)
  for (const time of [at(5), at(3), '어제쯤']) {
    store().applyChannelRead('design', 'lee', time)
    store().applyThreadRead('p', 'lee', time)
    store().applyDmRead('lee', time)
  }
  // An answer that was asked for before them.
  store().setChannelReadState('design', members)
  const read = Date.parse(at(5))
  expect(store()).toMatchObject({
    readStateByChannel: { design: { cursors: { lee: read, kim: 0 }, since: { lee: Date.parse(at(0)), kim: 0 } } },
    readStateByThread: { p: { cursors: { lee: read }, since: { lee: 0 } } },
    dmReadByPeer: { lee: read },
  })
})
