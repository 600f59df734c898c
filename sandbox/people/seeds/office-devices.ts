/** What a camera films, by the names of the clips in `people/cameras/clips/`. */
type CameraView = 'front' | 'lobby' | 'garage' | 'garage-stills' | 'gate' | 'gate-small' | 'roof'

/**
 * One profile of a camera. `films` makes these and derives `path` from `token`, so the two agree.
 */
export interface CameraStream {
  /** The profile's token over ONVIF. */
  token: string
  label: string
  /** Of its RTSP address. */
  path: string
  /**
   * Chosen apart from the token: the garage's second stream has the token `stills` but shows
   * `garage-stills`.
   */
  view: CameraView
}

/**
 * One login serves all the streams of a camera.
 */
interface OfficeCamera {
  username: string
  password: string
  /** The main one first. */
  streams: CameraStream[]
}

/** A service that a device announces over multicast DNS. */
interface AnnouncedService {
  /** As in "_ipp._tcp". */
  type: string
  label: string
  /**
   * Nothing ties this to the device's `ports`: the notebook of `garam` announces port 9, while its
   * open ports are 22 and 445.
   */
  port: number
  txt?: Record<string, string>
}

/**
 * What is left out matters as much as what is given, since it makes devices that are hard to
 * recognise. The door lock answers pings but has no host name, and the smoke sensor has no open
 * port, no name and no answer time.
 */
export interface OfficeDevice {
  /** Stays when the address changes. */
  id: string
  ip: string
  /**
   * Follows from the last number of the address in `device`, so it is as unique as that number.
   */
  mac: string
  vendor: string
  model?: string
  /** What it calls itself where people read it. */
  name?: string
  location?: string
  /**
   * Need not be a valid host name. With `http-title-meta` it is the title of a web page, as the
   * plotter's "Wide 44 - Status".
   */
  hostname?: string
  /** How a scan learns its host name. */
  namedBy?: 'dns' | 'mdns' | 'netbios' | 'http-title-meta'
  /** TCP ports that are open. */
  ports: number[]
  /** Milliseconds to an answer. Absent where a firewall swallows pings. */
  rtt?: number
  announces?: AnnouncedService[]
  camera?: OfficeCamera
  /** Is switched on only when the office has been scanned once. */
  comesLater?: boolean
}

/**
 * The first three numbers of an address; `device` adds the fourth. The range is reserved for
 * documentation, so no real network is meant.
 */
const inOffice = '192.0.2'

/**
 * Everything is optional, so that the parts that `named` and the other helpers return can be
 * spread together in one object.
 */
type Told = Partial<OfficeDevice>

/** A device's hardware address ends like its first network address. */
function device(id: string, octet: number, vendor: string, ports: number[], told: Told = {}): OfficeDevice {
  // The octet becomes two hexadecimal digits: 10 gives `0a` and 31 gives `1f`. It has to stay
  // below 256, and two devices with the same octet would share both their addresses.
  const mac = `02:1a:70:00:00:${octet.toString(16).padStart(2, '0')}`
  // `told` comes last, so whatever it holds wins over the values worked out here, even a key that
  // is set to undefined.
  return { id, ip: `${inOffice}.${octet}`, mac, vendor, ports, ...told }
}

/**
 * Sets the host name and the way it is learned together, so that neither stands without the other.
 * A device without a host name gives its `rtt` directly, as the door lock does.
 */
const named = (hostname: string, rtt: number, namedBy: OfficeDevice['namedBy'] = 'dns'): Told => ({ hostname, namedBy, rtt })
const announces = (type: string, label: string, port: number, txt?: Record<string, string>): AnnouncedService => ({
  type,
  label,
  port,
  txt,
})

/**
 * Announces its queue on port 631 and its web page on port 80 whatever `ports` says, so a caller
 * should list both as open.
 */
function printer(id: string, octet: number, model: string, name: string, ports: number[]): OfficeDevice {
  // The keys are those of printers on multicast DNS: `rp` is the path of the queue, `pdl` the
  // formats it accepts and `ty` the make and model, here "Paperline C410" for the C410.
  const queue = announces('_ipp._tcp', name, 631, { rp: 'ipp/print', pdl: 'application/pdf,image/urf', ty: `Paperline ${model}` })
  // Made from the model alone, so a second printer of the same model would get the same host name.
  const hostname = `paperline-${model.toLowerCase()}`
  return device(id, octet, 'Paperline', ports, {
    ...named(hostname, 4, 'mdns'),
    model,
    name,
    announces: [queue, announces('_http._tcp', name, 80)],
  })
}

/**
 * Opens the web port and the RTSP port for every camera and leaves the login and streams to
 * `films`. Vendor and model come as a pair because they are only meaningful together.
 */
function camera(
  id: string,
  octet: number,
  [vendor, model]: [string, string],
  name: string,
  location: string,
  login: OfficeCamera,
): OfficeDevice {
  // One announcement stands for the whole camera, even if it has two streams; those differ by
  // their paths.
  const stream = announces('_rtsp._tcp', name, 554)
  // `camera-front` becomes `cam-front`. The id therefore has to contain "camera", or it is used
  // unchanged as the host name.
  const hostname = id.replace('camera', 'cam')
  return device(id, octet, vendor, [80, 554], { ...named(hostname, 3, 'mdns'), model, name, location, announces: [stream], camera: login })
}

/**
 * Keeps the streams in the order given, so the caller has to put the main one first.
 */
function films(password: string, ...streams: [token: string, label: string, view: CameraView][]): OfficeCamera {
  // The token `sub` gives the path `/live/sub`. Tokens need to differ only within one camera; each
  // camera has a `main`.
  return { username: 'viewer', password, streams: streams.map(([token, label, view]) => ({ token, label, path: `/live/${token}`, view })) }
}

/**
 * The roof camera's address is replaced after `camera` has run, so its hardware address still ends
 * in `23`, which is 35 in hexadecimal.
 */
const cameras = [
  camera('camera-front', 31, ['Vellum Optics', 'VO-200'], '현관 카메라', '1층 현관', films('front-door', ['main', 'Main', 'front'])),
  camera('camera-lobby', 32, ['Vellum Optics', 'VO-265'], '로비 카메라', '1층 로비', films('lobby-desk', ['main', 'Main', 'lobby'])),
  camera(
    'camera-garage',
    33,
    ['Vellum Optics', 'VO-200'],
    '주차장 카메라',
    '지하 주차장',
    films('garage-b1', ['main', 'Main', 'garage'], ['stills', 'MJPEG', 'garage-stills']),
  ),
  camera(
    'camera-gate',
    34,
    ['Sightwell', 'SW-720'],
    '정문 카메라',
    '정문',
    films('main-gate', ['main', 'Main', 'gate'], ['sub', 'Sub', 'gate-small']),
  ),
  // It was set up elsewhere and never got an address of the office.
  {
    ...camera('camera-roof', 35, ['Sightwell', 'SW-360'], '옥상 카메라', '옥상', films('roof-top', ['main', 'Main', 'roof'])),
    ip: '198.51.100.20',
  },
]

/** Who has a notebook here; the developers' take SSH connections. */
const notebooks = ['jiwoo', 'harin', 'seoyeon', 'minjun', 'doyun', 'subin', 'hyunwoo', 'yujin', 'taekyung', 'jian', 'garam', 'eunjae'].map(
  (owner, place) =>
    device(`notebook-${owner}`, 101 + place, 'Arden', ['doyun', 'hyunwoo', 'garam'].includes(owner) ? [22, 445] : [445], {
      ...named(`${owner}-notebook`, 3 + ((place * 7) % 29), 'netbios'),
      announces: owner === 'garam' ? [announces('_workstation._tcp', 'garam-notebook', 9)] : undefined,
    }),
)

/** Everything with a plug in the company's office, as it stands at the start. */
export const officeDevices: readonly OfficeDevice[] = [
  device('router', 1, 'Norvane', [53, 80, 443], { ...named('gateway.brevant.example', 1), model: 'Edge 4' }),
  device('switch', 2, 'Norvane', [22, 443], { ...named('switch-3f.brevant.example', 1), model: 'Stack 48' }),
  device('wifi-2f', 3, 'Norvane', [80], { ...named('wifi-2f', 2), model: 'Air 6' }),
  device('wifi-3f', 4, 'Norvane', [80], { ...named('wifi-3f', 2), model: 'Air 6' }),

  device('files', 10, 'Kessar', [22, 80, 443, 445], {
    ...named('files', 1, 'mdns'),
    name: '사내 파일 서버',
    announces: [announces('_smb._tcp', 'files', 445), announces('_http._tcp', 'files', 80)],
  }),
  device('build', 11, 'Kessar', [22, 8080], {
    ...named('build.brevant.example', 1),
    name: '빌드 서버',
    announces: [announces('_ssh._tcp', 'build', 22)],
  }),
  device('signage', 12, 'Kessar', [22, 80, 443], {
    ...named('signage.brevant.example', 1),
    name: '화면 편성 서버',
    announces: [announces('_ssh._tcp', 'signage', 22)],
  }),
  device('backup', 13, 'Kessar', [22, 8443], named('backup', 1)),
  device('database', 14, 'Kessar', [22, 5432], named('db-test', 1)),

  printer('printer-3f', 20, 'C410', '3층 복합기', [80, 443, 515, 631, 9100]),
  printer('printer-2f', 21, 'M220', '2층 흑백 프린터', [80, 631, 9100]),
  device('plotter', 22, 'Paperline', [80, 9100], { ...named('Wide 44 - Status', 7, 'http-title-meta'), name: '디자인팀 플로터' }),

  ...cameras,

  device('room-hangang', 40, 'Lumivar', [80, 7000], {
    ...named('room-hangang', 6, 'mdns'),
    name: '회의실 한강',
    announces: [announces('_airplay._tcp', '회의실 한강', 7000, { model: 'Room65' })],
  }),
  device('room-namsan', 41, 'Lumivar', [80, 7000], {
    ...named('room-namsan', 6, 'mdns'),
    name: '회의실 남산',
    announces: [announces('_airplay._tcp', '회의실 남산', 7000, { model: 'Room55' })],
  }),
  device('lounge-tv', 42, 'Lumivar', [8009], {
    ...named('lounge-tv', 9, 'mdns'),
    name: '라운지 TV',
    announces: [announces('_googlecast._tcp', '라운지 TV', 8009, { fn: '라운지 TV' })],
  }),
  device('player-entrance', 50, 'Brevant', [22, 8080], { ...named('player-entrance', 3), name: '입구 안내 화면' }),
  device('player-elevator', 51, 'Brevant', [22, 8080], { ...named('player-elevator', 4), name: '엘리베이터 화면' }),
  device('player-canteen', 52, 'Brevant', [22, 8080], { ...named('player-canteen', 4), name: '식당 메뉴판' }),

  device('door-lock', 60, 'Haspel', [443], { rtt: 12, location: '3층 출입문' }),
  device('heating', 61, 'Haspel', [80], {
    ...named('climate-3f', 18, 'mdns'),
    name: '3층 냉난방',
    announces: [announces('_homekit._tcp', '3층 냉난방', 80)],
  }),
  device('smoke-sensor', 62, 'Haspel', []),

  ...notebooks,
  device('guest-notebook', 150, 'Arden', [445], { ...named('guest-notebook', 16, 'netbios'), comesLater: true }),
]
