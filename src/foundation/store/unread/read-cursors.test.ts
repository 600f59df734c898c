import { beforeEach, expect, it } from 'vitest'
import type { MessageSender } from '~/platform/bridge/records'
import { useAppStore } from '../app-store'
import { sampleMessage } from '../testing/sample-message'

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

const minute = (count: number) => Date.parse(at(count))

it('counts whoever joins a channel for what comes next, and whoever leaves no longer, once its readers are known', () => {
  const cursors = () => store().readStateByChannel.design?.cursors
  store().applyChannelRead('design', 'kim', at(1))
  store().addChannelReader('design', 'han')
  expect(cursors()).toEqual({ kim: minute(1) })

  store().setChannelReadState('design', [{ user_tag: 'kim' }])
  const onItsWay = sampleMessage({ id: 'tmp_1', received_at: minute(9), pending: true })
  store().setMessages([onItsWay, sampleMessage({ received_at: minute(3) })])
  for (const tag of ['han', 'kim']) store().addChannelReader('design', tag)
  expect(store().readStateByChannel.design).toMatchObject({ cursors: { kim: minute(1), han: 0 }, since: { kim: 0, han: minute(3) + 1 } })
  store().removeChannelReader('design', 'kim')
  expect(cursors()).toEqual({ han: 0 })
})

it('counts the writer of a message from the first reply on, and whoever replies as having read up to there', () => {
  const from = (id: string, type: MessageSender['type'] = 'user') =>
    sampleMessage({ id: 'p', sender: { type, id }, received_at: minute(4) })
  const cursors = () => store().readStateByThread.p?.cursors
  store().setMessages([from('lee')])
  store().noteThreadReply('p', from('kim'))
  expect(cursors()).toBeUndefined()

  store().setThreadReadState('p', [])
  for (const reply of [from('deploy-bot', 'service'), from('kim')]) store().noteThreadReply('p', reply)
  expect(cursors()).toEqual({ lee: 0, kim: minute(4) })
})
