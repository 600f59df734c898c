/**
 * Films what the office's cameras see: `node sandbox/people/cameras/encode.mjs` after changing a scene, with the
 * names of clips if it is to be those only.
 * Each clip is an Annex B byte stream, or JPEG pictures one after the other, and loops without a visible seam. Twelve
 * squares along the lower edge hold the frame's number in binary, for tests. H.265 needs `x265` of Debian; without it,
 * that clip stays as it is.
 */
import { spawnSync } from 'node:child_process'
import { readFile, writeFile } from 'node:fs/promises'
import { chromium } from '@playwright/test'

/**
 * Every clip lasts four seconds: 100 frames at 25 a second, or 20 at 5. Two scenes are filmed
 * twice at different sizes. A clip without an encoder goes through the browser's own H.264 encoder
 * and needs a bitrate.
 */
const clips = [
  { name: 'pier', scene: 'pier', width: 640, height: 360, fps: 25, frames: 100, bitrate: 220_000 },
  { name: 'front', scene: 'entrance', width: 640, height: 360, fps: 25, frames: 100, bitrate: 220_000 },
  { name: 'lobby', scene: 'lobby', width: 640, height: 360, fps: 25, frames: 100, encoder: 'x265' },
  { name: 'garage', scene: 'garage', width: 640, height: 360, fps: 25, frames: 100, bitrate: 220_000 },
  { name: 'garage-stills', scene: 'garage', width: 480, height: 270, fps: 5, frames: 20, encoder: 'jpeg' },
  { name: 'gate', scene: 'gate', width: 1280, height: 720, fps: 25, frames: 100, bitrate: 320_000 },
  { name: 'gate-small', scene: 'gate', width: 640, height: 360, fps: 25, frames: 100, bitrate: 220_000 },
  { name: 'roof', scene: 'roof', width: 640, height: 360, fps: 25, frames: 100, bitrate: 220_000 },
]

const folder = new URL('./clips/', import.meta.url)
const x265 = process.env.X265 ?? 'x265'
const font = await readFile(new URL('../../../node_modules/pretendard/dist/web/variable/woff2/PretendardVariable.woff2', import.meta.url))
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' })
const page = await browser.newPage()
// The encoder is offered to secure pages only.
await page.route('http://localhost/', (route) => route.fulfill({ contentType: 'text/html', body: '<title>Clips</title>' }))
// No server is running: the route above answers. Browsers count localhost as secure even over
// plain http.
await page.goto('http://localhost/')
// The font has to be loaded before the first drawing, because canvas text does not wait for it and
// would come out in a fallback font.
await page.evaluate(async (data) => {
  const face = new FontFace('Face', `url(data:font/woff2;base64,${data})`, { weight: '45 920' })
  document.fonts.add(await face.load())
}, font.toString('base64'))
await page.addScriptTag({ path: new URL('./scenes.js', import.meta.url).pathname })

const wanted = process.argv.slice(2)
for (const clip of clips.filter(({ name }) => wanted.length === 0 || wanted.includes(name))) {
  // This function runs inside the browser page, so it sees only the clip passed to it and the
  // page's globals, nothing of this module. That is why its helpers are nested in it and why bytes
  // travel back as base64 text.
  const { still, parts } = await page.evaluate(async ({ scene, width, height, fps, frames, bitrate, encoder }) => {
    const canvas = new OffscreenCanvas(width, height)
    const pen = canvas.getContext('2d', { willReadFrequently: true })
    const draw = (frame) => globalThis.drawScene(pen, scene, { width, height, frame, frames, fps })
    // A data URL has a header up to its comma; only the base64 text after it is kept.
    const base64 = async (blob) => {
      const reader = new FileReader()
      await new Promise((resolve) => {
        reader.onload = resolve
        reader.readAsDataURL(blob)
      })
      return reader.result.slice(reader.result.indexOf(',') + 1)
    }
    const jpeg = async (quality) => base64(await canvas.convertToBlob({ type: 'image/jpeg', quality }))
    draw(0)
    const still = await jpeg(0.6)
    const parts = []

    if (encoder === 'jpeg') {
      for (let frame = 0; frame < frames; frame++) {
        draw(frame)
        parts.push(await jpeg(0.4))
      }
      return { still, parts }
    }
    // Collects raw pictures for the external encoder, 640 × 360 × 1.5 = 345,600 bytes a frame.
    // Awaiting each one keeps them in order.
    if (encoder === 'x265') {
      for (let frame = 0; frame < frames; frame++) {
        draw(frame)
        const { data } = pen.getImageData(0, 0, width, height)
        parts.push(await base64(new Blob([toI420(data, width, height)])))
      }
      return { still, parts }
    }
    const encoding = new VideoEncoder({
      output(chunk) {
        const bytes = new Uint8Array(chunk.byteLength)
        chunk.copyTo(bytes)
        // Pushes the promise, not its result, so the chunks keep their order even if a later one
        // is read sooner.
        parts.push(base64(new Blob([bytes])))
      },
      error(failure) {
        throw failure
      },
    })
    // Frames wider than 640 get level 3.1, since 1280 by 720 exceeds the frame size that level 3.0
    // allows. The Annex B format puts start codes and parameter sets into the stream itself, so
    // the chunks can simply be joined.
    encoding.configure({
      codec: width > 640 ? 'avc1.42001f' : 'avc1.42001e',
      width,
      height,
      bitrate,
      framerate: fps,
      latencyMode: 'realtime',
      avc: { format: 'annexb' },
    })
    for (let frame = 0; frame < frames; frame++) {
      draw(frame)
      // Timestamps are in microseconds: at 25 frames a second, frame 1 is at 40,000.
      const picture = new VideoFrame(canvas, { timestamp: (frame * 1_000_000) / fps })
      // A key frame every two seconds, at frames 0 and 50 for 25 a second, so each loop begins
      // with one.
      encoding.encode(picture, { keyFrame: frame % (2 * fps) === 0 })
      picture.close()
      // Waits for this frame's chunk, so that `parts` is complete when the loop ends.
      await encoding.flush()
    }
    return { still, parts: await Promise.all(parts) }

    // Writes the full-size Y plane first, then U and V at a quarter of its size each. Width and
    // height must be even.
    function toI420(data, width, height) {
      const luma = width * height
      const bytes = new Uint8Array(luma * 1.5)
      for (let y = 0; y < height; y++) {
        for (let x = 0; x < width; x++) {
          const [r, g, b] = data.subarray((y * width + x) * 4)
          // Limited-range video: black becomes 16 and white 16 + 0.859 × 255, cut down to 235.
          bytes[y * width + x] = 16 + 0.257 * r + 0.504 * g + 0.098 * b
          // Colour is taken from the top left pixel of each 2 by 2 block, without averaging the
          // other three.
          if (x % 2 || y % 2) continue
          const place = luma + (y / 2) * (width / 2) + x / 2
          bytes[place] = 128 - 0.148 * r - 0.291 * g + 0.439 * b
          bytes[place + luma / 4] = 128 + 0.439 * r - 0.368 * g - 0.071 * b
        }
      }
      return bytes
    }
  }, clip)

  const bytes = Buffer.concat(parts.map((part) => Buffer.from(part, 'base64')))
  if (clip.encoder !== 'jpeg') await writeFile(new URL(`${clip.name}.jpg`, folder), Buffer.from(still, 'base64'))
  if (clip.encoder === 'jpeg') await writeFile(new URL(`${clip.name}.mjpeg`, folder), bytes)
  else if (clip.encoder === 'x265') encodeH265(clip, bytes)
  else await writeFile(new URL(`${clip.name}.h264`, folder), bytes)
}
await browser.close()

/**
 * Pipes the raw pictures into x265. They have no header, so size and frame rate are given as
 * arguments. Repeated headers let a player begin at any key frame, and without B-frames the
 * pictures stay in display order.
 */
function encodeH265({ name, width, height, fps }, input) {
  const output = new URL(`${name}.h265`, folder).pathname
  const format = ['--input', '-', '--input-res', `${width}x${height}`, '--fps', String(fps)]
  const stream = ['--repeat-headers', '--bframes', '0', '--keyint', String(2 * fps), '--bitrate', '200', '--no-info']
  const { error, status } = spawnSync(x265, [...format, ...stream, '--output', output], { input, stdio: ['pipe', 'ignore', 'inherit'] })
  // An error means that the program could not be run, a status other than zero that it failed.
  // Both only warn, so the remaining clips are still made.
  if (error || status) console.warn(`${name}: ${error?.message ?? `x265 ended with ${status}`}`)
}
