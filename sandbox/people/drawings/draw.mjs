/**
 * Turns the drawings of this folder into the pictures the company shares: `node sandbox/people/drawings/draw.mjs` after changing one.
 * Each becomes a WebP file, a smaller one for lists, and a few blurred pixels to show while it loads.
 * The drawing's title is the name under which people share it.
 */
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { chromium } from '@playwright/test'

const drawings = new URL('./', import.meta.url)
const files = new URL('../files/', import.meta.url)
const font = await readFile(new URL('../../../node_modules/pretendard/dist/web/variable/woff2/PretendardVariable.woff2', import.meta.url))
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' })
const page = await browser.newPage()
const pictures = {}

/** The browser adds a colour profile that is larger than the smallest pictures; only the picture itself stays. */
function withoutProfile(address) {
  const webp = Buffer.from(address.slice(address.indexOf(',') + 1), 'base64')
  const start = webp.indexOf('VP8 ')
  const chunk = webp.subarray(start, start + 8 + webp.readUInt32LE(start + 4))
  const header = Buffer.from('RIFF....WEBP')
  header.writeUInt32LE(chunk.length + 4, 4)
  return Buffer.concat([header, chunk])
}

for (const file of (await readdir(drawings)).filter((name) => name.endsWith('.svg')).sort()) {
  const name = file.slice(0, -'.svg'.length)
  const svg = await readFile(new URL(file, drawings), 'utf8')
  const [, width, height] = /viewBox="0 0 (\d+) (\d+)"/.exec(svg).map(Number)
  const title = /<title>(.+)<\/title>/.exec(svg)[1]
  await page.setViewportSize({ width, height })
  await page.setContent(
    `<style>@font-face { font-family: Face; font-weight: 45 920; src: url(data:font/woff2;base64,${font.toString('base64')}) }
    body { margin: 0; font-family: Face } svg { display: block }</style>${svg}`,
  )
  await page.evaluate(() => document.fonts.ready)
  const shot = (await page.screenshot()).toString('base64')

  const [full, thumb, blur] = await page.evaluate(
    async ([data, wide]) => {
      const picture = new Image()
      picture.src = `data:image/png;base64,${data}`
      await picture.decode()
      return [wide, Math.min(wide, 520), 12].map((target, index) => {
        const canvas = document.createElement('canvas')
        canvas.width = target
        canvas.height = Math.max(1, Math.round((picture.height / picture.width) * target))
        canvas.getContext('2d').drawImage(picture, 0, 0, canvas.width, canvas.height)
        return canvas.toDataURL('image/webp', [0.72, 0.75, 0.5][index])
      })
    },
    [shot, width],
  )
  const thumbWidth = Math.min(width, 520)
  await writeFile(new URL(`${name}.webp`, files), withoutProfile(full))
  await writeFile(new URL(`${name}.small.webp`, files), withoutProfile(thumb))
  pictures[name] = {
    name: `${title}.webp`,
    width,
    height,
    thumbWidth,
    thumbHeight: Math.round((height / width) * thumbWidth),
    blurDataUri: `data:image/webp;base64,${withoutProfile(blur).toString('base64')}`,
  }
}

await writeFile(new URL('pictures.json', files), `${JSON.stringify(pictures, null, 2)}\n`)
await browser.close()
