import type { Locator, Page } from '@playwright/test'
import jsQR from 'jsqr'
import { PNG } from 'pngjs'
import { button, dialog, type Place } from '../support/locators'

/** The label tool has no menu entry: this opens its window beside the messenger's. It asks for its permissions at the first visit. */
export async function openLabelTool(main: Page): Promise<Page> {
  const page = await main.context().newPage()
  await page.goto(new URL('/desktop/#app-window?kind=plugin&arg=niimbot-printer', main.url()).href)
  await button(page, '허용').click()
  await page.getByRole('list', { name: '라벨' }).waitFor()
  return page
}

/** `amongAll` looks for it among everything that is in the air. */
export async function pairPrinter(page: Page, name: string, { amongAll = false } = {}): Promise<void> {
  await button(page, '프린터 관리').click()
  await button(dialog(page, '프린터 관리'), '새 프린터 페어링').click()
  if (amongAll) {
    await dialog(page, /페어링/)
      .getByRole('switch')
      .click()
    await dialog(page, /페어링/)
      .getByText('(이름 없음)')
      .waitFor()
  }
  await dialog(page, /페어링/)
    .getByRole('button', { name })
    .click()
  // The first printer is shown with its settings.
  await dialog(page, '프린터 관리').getByText('연결됨', { exact: true }).waitFor()
  await page.keyboard.press('Escape')
}

export const canvasOf = (designer: Page) => designer.getByRole('region', { name: '라벨 캔버스' })
export const property = (designer: Place, label: string) =>
  designer.getByRole('complementary', { name: '속성' }).getByLabel(label, { exact: true })

/** Drags with the mouse over the label in the designer, from one point to another, both in millimetres. */
export async function dragOnLabel(designer: Page, from: [x: number, y: number], to: [x: number, y: number]): Promise<void> {
  const card = canvasOf(designer).locator('[data-label-card]')
  const [box, width] = await Promise.all([card.boundingBox(), card.locator('canvas').getAttribute('width')])
  if (!box) throw new Error('There is no label')
  const perMm = box.width / (Number(width) / 8)
  const at = ([x, y]: [number, number]) => [box.x + x * perMm, box.y + y * perMm] as const
  await designer.mouse.move(...at(from))
  await designer.mouse.down()
  await designer.mouse.move(...at(to), { steps: 5 })
  await designer.mouse.up()
}

/** A row of dots as a printer gets it, "1" for black; the label's left edge comes first, each row from the bottom up. */
export async function dotsOfPicture(picture: Locator): Promise<string[]> {
  const png = PNG.sync.read(Buffer.from((await picture.getAttribute('src'))?.split(',')[1] ?? '', 'base64'))
  return turnedDots(png.data, png.width, png.height)
}

/** The same of the label in the designer. */
export async function dotsOfCanvas(canvas: Locator): Promise<string[]> {
  const { data, width, height } = await canvas.evaluate((element: HTMLCanvasElement) => {
    const { width, height } = element
    return { data: [...(element.getContext('2d')?.getImageData(0, 0, width, height).data ?? [])], width, height }
  })
  return turnedDots(data, width, height)
}

function turnedDots(data: ArrayLike<number>, width: number, height: number): string[] {
  return Array.from({ length: width }, (_, x) =>
    Array.from({ length: height }, (_, place) => ((data[((height - 1 - place) * width + x) * 4] ?? 255) < 128 ? '1' : '0')).join(''),
  )
}

/** What a scanner reads from a printed label, laid on white paper. */
export function scan(rows: string[]): string | undefined {
  const margin = 24
  const width = rows.length + 2 * margin
  const height = (rows[0]?.length ?? 0) + 2 * margin
  const pixels = new Uint8ClampedArray(width * height * 4).fill(255)
  for (const [x, row] of rows.entries()) {
    for (const [place, dot] of [...row].entries()) {
      const offset = ((height - margin - 1 - place) * width + x + margin) * 4
      if (dot === '1') pixels.fill(0, offset, offset + 3)
    }
  }
  return jsQR(pixels, width, height)?.data
}
