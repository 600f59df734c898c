import { expect, test } from 'vitest'
import { injectStreamCredentials, maskStreamCredentials, withoutStreamCredentials, withoutTypedLogin } from './stream-urls'

test.each([
  ['rtsp://host/live', 'front desk', 'a@b', 'rtsp://front%20desk:a%40b@host/live'],
  ['RTSP://host', 'me', '', 'RTSP://me@host'],
  ['rtsp://old:login@host/live', 'me', 'secret', 'rtsp://old:login@host/live'],
  ['http://host/mail?to=a@b', 'me', 'x', 'http://me:x@host/mail?to=a@b'],
  ['wss://host/live', 'me', 'secret', 'wss://host/live'],
  ['/videos/pier.mp4', 'me', 'secret', '/videos/pier.mp4'],
  ['rtsp://host', undefined, 'secret', 'rtsp://host'],
])('%s is asked for with the login %s:%s as %s', (url, username, password, asked) => {
  expect(injectStreamCredentials(url, username, password)).toBe(asked)
})

test.each([
  ['rtsps://me:secret@host/live', 'rtsps://***:***@host/live', 'rtsps://host/live'],
  ['http://me:se@cret@host/live', 'http://***:***@host/live', 'http://host/live'],
  ['rtsp://me:se/cr#et@host/live', 'rtsp://***:***@host/live', 'rtsp://host/live'],
  ['rtmp://me:secret@host/app', 'rtmp://me:secret@host/app', 'rtmp://host/app'],
  ['rtsp://me@host/live', 'rtsp://me@host/live', 'rtsp://host/live'],
  ['https://host/live', 'https://host/live', 'https://host/live'],
])('%s reads %s on the screen, and is %s without its login', (url, masked, bare) => {
  expect(maskStreamCredentials(url)).toBe(masked)
  expect(withoutStreamCredentials(url)).toBe(bare)
})

test.each([
  ['rtsp://me:sec', 'rtsp://me'],
  ['rtsp://me:se/cr', 'rtsp://me'],
  ['rtsp://me:secret@ho', 'rtsp://ho'],
  ['rtsp://host:8554', 'rtsp://host:8554'],
  ['rtsp://host:8554/live:1', 'rtsp://host:8554/live:1'],
  ['rtsp://[::1]:554/live', 'rtsp://[::1]:554/live'],
  ['/videos/pier:1.mp4', '/videos/pier:1.mp4'],
])('a login that is being typed is no part of %s', (url, bare) => {
  expect(withoutTypedLogin(url)).toBe(bare)
})

test('a port is no password, whatever the path holds', () => {
  expect(withoutStreamCredentials('rtsp://host:554/stream@1')).toBe('rtsp://host:554/stream@1')
})
