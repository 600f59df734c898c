import { expect, test } from 'vitest'
import { sortScannedDevices, withRtspCredentials } from './discovery/discovered-devices'
import { webAddressOf } from './hosts/ports'
import { parseOpenPorts } from './store/records'

test.each([
  ['[8443, 22, {"port": 80, "service": "http"}]', 'http://10.0.0.5'],
  ['[{"port": 8080}, 443]', 'http://10.0.0.5:8080'],
  ['[22, 8443, "80"]', 'https://10.0.0.5:8443'],
  ['[443]', 'https://10.0.0.5'],
  ['[22]', undefined],
  ['{"port": 80}', undefined],
  ['[80', undefined],
  [null, undefined],
])('a device with the ports %s has its page at %s', (stored, address) =>
  expect(webAddressOf('10.0.0.5', parseOpenPorts(stored))).toBe(address),
)

test.each([
  ['RTSP://10.0.0.5/live', { username: 'front desk', password: 'a@b/$&' }, 'RTSP://front%20desk:a%40b%2F%24%26@10.0.0.5/live'],
  ['rtsp://10.0.0.5/live', { username: 'viewer', password: '' }, 'rtsp://viewer:@10.0.0.5/live'],
  ['rtsp://10.0.0.5/live', { username: '', password: 'x' }, 'rtsp://10.0.0.5/live'],
])('%s is played by %j at %s', (url, login, played) => expect(withRtspCredentials(url, login)).toBe(played))

test('devices from other networks come first, then cameras, then lower addresses', () => {
  const device = (ip: string, is_camera = false, off_subnet = false) => ({ ip, is_camera, off_subnet, sources: [], xaddrs: [] })
  const devices = [device('10.0.0.20'), device('10.0.0.3'), device('10.0.0.200', true), device('192.168.0.9', false, true)]
  expect(sortScannedDevices(devices).map(({ ip }) => ip)).toEqual(['192.168.0.9', '10.0.0.200', '10.0.0.3', '10.0.0.20'])
})
