/** What the host opened the player window for, from the part of its location hash after the "?". */
export function readPlayerParams(hash: string) {
  const query = new URLSearchParams(hash.split('?').slice(1).join('?'))
  const field = (name: string, missing = '') => query.get(name) ?? missing
  return {
    ws: field('ws'),
    src: field('src'),
    /** The camera's own address, which a recording needs. */
    rtsp: field('rtsp'),
    name: field('name'),
    session_id: field('session_id'),
    codec: field('codec', 'h264'),
    mode: field('mode', 'webcodecs'),
  }
}

export type PlayerParams = ReturnType<typeof readPlayerParams>

export function readGridParams(hash: string) {
  const query = new URLSearchParams(hash.split('?').slice(1).join('?'))
  return { grid_id: query.get('grid_id') ?? '', cols: Number(query.get('cols')) || 2 }
}
