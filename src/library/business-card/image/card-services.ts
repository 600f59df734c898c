/*
 * Sends card images to two server routes, one that finds the card's corners and one that reads its
 * text. Both post the image as a form file and read the reply against defaults in which `ok` is
 * false. A reply without `ok` becomes an error, so callers get either a usable result or a
 * rejection.
 */
import { createRouteClient, formOf } from '~/foundation/server/route-client'
import { listOf, numberOf, type Reader, recordOrDefaults } from '~/platform/bridge/json-fields'
import { createCanvas, encodePng } from './card-image'
import type { CardPoint, CardQuad } from './quad'

export interface OcrProgress {
  status: 'starting' | 'uploading' | 'recognizing' | 'done'
  /** From 0 to 1, in fixed steps. */
  progress: number
}

const detection = createRouteClient('/api/v1/card', ({ status }) => `detect HTTP ${status}`)
const recognition = createRouteClient('/api/v1/ocr', ({ status, text }) => `OCR 서버 오류 ${status}: ${text.slice(0, 100)}`)

/** The server tells the format by the content. */
const formWith = (image: Blob) => formOf({ file: new File([image], 'card.png', { type: image.type }) })

/**
 * The pair [120, 45] becomes { x: 120, y: 45 }. Fewer than two numbers give nothing, and further
 * ones are ignored.
 */
const readPoint: Reader<CardPoint> = (pair) => {
  const [x, y] = listOf(numberOf)(pair)
  return x === undefined || y === undefined ? undefined : { x, y }
}
const readDetection = recordOrDefaults({ ok: false, quad: listOf(readPoint), detected: false })
const readRecognition = recordOrDefaults({ ok: false, text: '', error: '' })

/** Without `detected` the quad is only the server's guess. */
export async function detectCardCornersOnServer(image: Blob): Promise<{ quad: CardQuad; detected: boolean }> {
  const { ok, quad, detected } = await detection.post('/detect', { body: formWith(image), read: readDetection })
  const [topLeft, topRight, bottomRight, bottomLeft] = quad
  // The corners are objects, so one at 0, 0 passes this test; only a missing one fails it. Corners
  // after the fourth are dropped.
  if (!ok || !topLeft || !topRight || !bottomRight || !bottomLeft) throw new Error('명함 영역을 감지하지 못했습니다')
  return { quad: [topLeft, topRight, bottomRight, bottomLeft], detected }
}

function pngOf(source: HTMLCanvasElement | HTMLImageElement): Promise<Blob> {
  if (source instanceof HTMLCanvasElement) return encodePng(source, 'canvas → blob 실패')
  // The natural size comes first, so an image shown small is still sent at full resolution.
  const canvas = createCanvas(source.naturalWidth || source.width, source.naturalHeight || source.height)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('canvas 컨텍스트 없음')
  context.drawImage(source, 0, 0)
  return encodePng(canvas, 'image → blob 실패')
}

/**
 * The progress marks stages and does not measure the request. After a failure no further step is
 * reported, so the caller has to clear the last one itself.
 */
export async function recognizeCardText(
  source: HTMLCanvasElement | HTMLImageElement,
  onProgress: (progress: OcrProgress) => void,
): Promise<string> {
  onProgress({ status: 'uploading', progress: 0.1 })
  const png = await pngOf(source)
  onProgress({ status: 'recognizing', progress: 0.4 })
  const { ok, text, error } = await recognition.post('/recognize', { body: formWith(png), read: readRecognition })
  if (!ok) throw new Error(error || 'unknown')
  onProgress({ status: 'done', progress: 1 })
  return text
}
