import { copyFile, mkdtemp, rm } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { imageSize } from 'image-size'
import type { Rectangle, Worker } from 'tesseract.js'
import { perWorld } from '../world/per-world'
import type { World } from '../world/world'

export interface TextLine {
  text: string
  /** From 0 to 1. */
  confidence: number
}

const languages = ['kor', 'eng']
/** Edges and shadows come out as lines of letters too, but below this. */
const leastConfidence = 0.3

async function startWorker(): Promise<Worker> {
  const { createWorker, OEM, PSM } = await import('tesseract.js')
  const { resolve } = createRequire(import.meta.url)
  // The engine wants all its languages in one folder, and downloads them when it is given none.
  const langPath = await mkdtemp(join(tmpdir(), 'parlora-recognition-'))
  try {
    for (const language of languages) {
      const file = `${language}.traineddata.gz`
      await copyFile(resolve(`@tesseract.js-data/${language}/4.0.0_best_int/${file}`), join(langPath, file))
    }
    // Without an error handler a bad picture ends the process. A failed start is told to nobody else.
    const worker = await new Promise<Worker>((started, errorHandler) => {
      createWorker(languages, OEM.LSTM_ONLY, { langPath, cacheMethod: 'none', errorHandler }).then(started, errorHandler)
    })
    await worker.setParameters({ tessedit_pageseg_mode: PSM.SINGLE_COLUMN, preserve_interword_spaces: '1', debug_file: '/dev/null' })
    return worker
  } finally {
    await rm(langPath, { recursive: true })
  }
}

const workerOf = perWorld((world) => {
  const starting = startWorker()
  world.onEnd(async () => void (await (await starting).terminate()))
  return starting
})

function withoutRim(picture: Buffer, rim: number): Rectangle {
  const { width, height } = imageSize(picture)
  const [left, top] = [Math.round(width * rim), Math.round(height * rim)]
  return { left, top, width: width - 2 * left, height: height - 2 * top }
}

/**
 * The Korean and English text of a PNG, JPEG or WebP picture, from the top; no lines for what is no picture or holds no text.
 * `rim` is the share of each side that is not looked at, for a cut-out whose edges would be read as letters.
 */
export async function recogniseText(world: World, picture: Buffer, { rim = 0 } = {}): Promise<TextLine[]> {
  const worker = await workerOf(world)
  try {
    const { data } = await worker.recognize(picture, rim ? { rectangle: withoutRim(picture, rim) } : {}, { blocks: true })
    return (data.blocks ?? [])
      .flatMap((block) => block.paragraphs)
      .flatMap((paragraph) => paragraph.lines)
      .map(({ text, confidence }) => ({ text: text.trim(), confidence: confidence / 100 }))
      .filter(({ text, confidence }) => text && confidence >= leastConfidence)
  } catch {
    // The bytes could not be decoded.
    return []
  }
}
