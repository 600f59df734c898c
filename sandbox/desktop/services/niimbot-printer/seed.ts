/*
 * Fills a new database with ready-made label templates. Small helpers build the elements as plain
 * objects, the templates combine them, and the seeding function stores each template as a row with
 * its scene as JSON and its picture as a data URL. Element positions and lengths use the same
 * millimetres as the label's size.
 */
import { readFile } from 'node:fs/promises'
import type { Database } from 'node-sqlite3-wasm'
import { hourMs } from '~/foundation/dates/durations'

/**
 * The last argument is spread last and so overrides the defaults: { bold: true } replaces bold:
 * false and leaves the alignment at left.
 */
const text = (x: number, y: number, w: number, h: number, content: string, fontSize: number, more = {}) => ({
  type: 'text',
  ...{ x, y, w, h, text: content, fontFamily: 'sans-serif', fontSize, bold: false, italic: false, align: 'left', rotation: 0 },
  ...more,
})
const qr = (x: number, y: number, size: number, data: string) => ({ type: 'qr', x, y, size, data, errorCorrection: 'M' })
/**
 * Takes two end points, not a width and a height: line(4, 6.5, 36, 6.5, 0.25) is level and 32
 * long.
 */
const line = (x: number, y: number, x2: number, y2: number, stroke: number) => ({ type: 'line', x, y, x2, y2, stroke })
const rect = (x: number, y: number, w: number, h: number, stroke: number) => ({ type: 'rect', x, y, w, h, stroke, fill: false })

/**
 * The order here is the order of insertion and so decides the ids that the new table hands out. A
 * thumbnail is the name of a PNG in the thumbnails folder next to this module; a template without
 * such a file makes the seeding fail.
 */
const templates = [
  {
    name: '자산 라벨',
    thumbnail: 'asset',
    size: { width_mm: 40, height_mm: 14 },
    ageHours: 3,
    elements: [
      qr(1.5, 1.5, 11, 'https://assets.brevant.example/A-2417'),
      text(14.5, 1.6, 24, 4, '주식회사 Brevant', 7.5),
      text(14.5, 5, 24, 4.4, 'A-2417', 12, { bold: true }),
      text(14.5, 9.8, 24, 3, '27형 모니터 · 3층', 6.5),
    ],
  },
  {
    name: '서버실 케이블',
    thumbnail: 'cable',
    size: { width_mm: 40, height_mm: 12 },
    ageHours: 52,
    elements: [
      text(1, 1.2, 38, 5, 'SW-02 / P17', 12, { bold: true, align: 'center' }),
      line(4, 6.5, 36, 6.5, 0.25),
      text(1, 7.4, 38, 3.5, '3층 회의실 A — 벽 단자 2', 7, { align: 'center' }),
    ],
  },
  {
    name: '현장 장비 상자',
    thumbnail: 'box',
    size: { width_mm: 50, height_mm: 30 },
    ageHours: 380,
    elements: [
      rect(1, 1, 48, 28, 0.5),
      text(3, 3, 30, 7, '성수 플래그십', 14, { bold: true }),
      text(3, 11, 28, 12, '디스플레이 브래킷\n전원 어댑터 × 4\n설치 나사 세트', 8),
      line(3, 24, 32, 24, 0.25),
      text(3, 24.8, 30, 3.5, '담당 최민준', 7),
      qr(34, 12, 13, 'https://projects.brevant.example/seongsu-open/box/3'),
    ],
  },
]

/** The templates that the user has made on this machine. Their pictures are those that the designer saved with them. */
export async function seedLabels(database: Database, now: number): Promise<void> {
  // Read before the table is created, so a missing picture rejects while the database is still
  // untouched. Promise.all keeps the order, which lets pictures[place] below belong to the
  // template at the same place.
  const pictures = await Promise.all(templates.map(({ thumbnail }) => readFile(new URL(`thumbnails/${thumbnail}.png`, import.meta.url))))
  // Works once per database: a second call would fail because the table exists.
  database.exec(`CREATE TABLE templates (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL, width_mm INTEGER NOT NULL,
    height_mm INTEGER NOT NULL, scene_json TEXT NOT NULL, updated_at INTEGER NOT NULL, thumbnail_png TEXT)`)
  for (const [place, { name, size, ageHours, elements }] of templates.entries()) {
    // The size is in the scene as well as in the row's columns. Elements get the ids el_0, el_1
    // and so on by their position, so they are unique within one label but not across labels.
    const scene = { ...size, elements: elements.map((element, order) => ({ id: `el_${order}`, ...element })) }
    // updated_at counts back from the given now: an ageHours of 52 makes the template last changed
    // 52 hours earlier.
    database.run(`INSERT INTO templates (name, width_mm, height_mm, scene_json, updated_at, thumbnail_png) VALUES (?, ?, ?, ?, ?, ?)`, [
      name,
      size.width_mm,
      size.height_mm,
      JSON.stringify(scene),
      now - ageHours * hourMs,
      `data:image/png;base64,${pictures[place]?.toString('base64')}`,
    ])
  }
}
