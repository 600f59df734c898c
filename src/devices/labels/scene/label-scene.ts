import { idOf, listOf, numberOf, oneOf, orElse, type Read, recordOf } from '~/platform/bridge/json-fields'

/*
 * A label as it was drawn: everything in millimetres from its top left corner, fractions included. Templates and print jobs
 * keep it as JSON, so the names of the fields stay.
 */

const textAligns = ['left', 'center', 'right'] as const

const errorCorrections = ['L', 'M', 'Q', 'H'] as const

const box = { x: numberOf, y: numberOf, w: numberOf, h: numberOf }

const readText = recordOf({
  id: idOf,
  type: oneOf(['text']),
  ...box,
  text: '',
  /** A list of families as in CSS; empty means "sans-serif". */
  fontFamily: '',
  /** In points, of which a millimetre has 2.83. */
  fontSize: 10,
  bold: false,
  italic: false,
  align: orElse(oneOf(textAligns), 'left'),
  /** Degrees clockwise about the middle of the box. */
  rotation: 0,
})
export type TextElement = Read<typeof readText>

const readQr = recordOf({
  id: idOf,
  type: oneOf(['qr']),
  x: numberOf,
  y: numberOf,
  size: numberOf,
  data: '',
  errorCorrection: orElse(oneOf(errorCorrections), 'M'),
})
export type QrElement = Read<typeof readQr>

const readImage = recordOf({
  id: idOf,
  type: oneOf(['image']),
  ...box,
  dataUrl: '',
  /** Kept with the picture; the label's dithering alone turns grey into dots. */
  threshold: 128,
  invert: false,
})
export type ImageElement = Read<typeof readImage>

/** A stroke of 0 draws no outline. */
const readRect = recordOf({ id: idOf, type: oneOf(['rect']), ...box, stroke: 0, fill: false })
export type RectElement = Read<typeof readRect>

const readLine = recordOf({ id: idOf, type: oneOf(['line']), x: numberOf, y: numberOf, x2: numberOf, y2: numberOf, stroke: 0 })
export type LineElement = Read<typeof readLine>

export type LabelElement = TextElement | QrElement | ImageElement | RectElement | LineElement
/** What has a width and a height of its own. */
export type BoxElement = Exclude<LabelElement, LineElement>

const readElement = (value: unknown): LabelElement | undefined =>
  readText(value) ?? readQr(value) ?? readImage(value) ?? readRect(value) ?? readLine(value)

/** All or nothing: a label that lost an element in silence would be saved without it. */
function readElements(value: unknown): LabelElement[] | undefined {
  const elements = listOf(readElement)(value)
  return Array.isArray(value) && elements.length === value.length ? elements : undefined
}

const sizeOf = (value: unknown) => (Number(value) > 0 ? numberOf(value) : undefined)

export const readLabelScene = recordOf({
  width_mm: sizeOf,
  height_mm: sizeOf,
  /** In drawing order: the last one lies on top. */
  elements: readElements,
})
export type LabelScene = Read<typeof readLabelScene>

export const newLabelScene = (width_mm = 40, height_mm = 12): LabelScene => ({ width_mm, height_mm, elements: [] })

/** Fails for a text that is no label. */
export function parseLabelScene(json: string): LabelScene {
  const scene = readLabelScene(JSON.parse(json))
  if (!scene) throw new Error('라벨 데이터가 손상되었습니다')
  return scene
}

/** The same without a failure, for previews. */
export function labelSceneOf(json: string): LabelScene | undefined {
  try {
    return parseLabelScene(json)
  } catch {
    return undefined
  }
}

/** Compares what is in two labels. A photo's megabytes are the same text, which is seen at a glance, unlike in their JSON. */
export function isSameScene(one: LabelScene, other: LabelScene): boolean {
  if (one === other) return true
  return (
    one.width_mm === other.width_mm &&
    one.height_mm === other.height_mm &&
    one.elements.length === other.elements.length &&
    one.elements.every((element, place) => hasSameFields(element, other.elements[place]))
  )
}

function hasSameFields(one: LabelElement, other: LabelElement | undefined): boolean {
  if (one === other) return true
  const theirs = new Map<string, unknown>(Object.entries(other ?? {}))
  return Object.entries(one).every(([name, value]) => theirs.get(name) === value)
}
