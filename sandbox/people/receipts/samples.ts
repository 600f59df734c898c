import { readFileSync } from 'node:fs'

/** A card slip that lies in this folder as `<file>.png`. */
export interface SampleReceipt {
  file: string
  vendor: string
  businessNumber: string
  item: string
  /** In won; the VAT is a tenth of it. */
  supply: number
  category: string
  day?: string
}

function slip(file: string, vendor: string, businessNumber: string, item: string, supply: number, category: string): SampleReceipt {
  return { file, vendor, businessNumber, item, supply, category }
}

/** The pictures of the seeded receipts. They bear no date, since the seed's days move with the clock. */
export const undatedSamples = [
  slip('noodles', '소담 칼국수', '000-21-40588', '들깨 칼국수 외', 48_000, 'meals'),
  slip('taxi', '누리 운수', '000-81-77304', '운행 요금', 21_000, 'travel'),
  slip('hardware', '을지 철물', '000-13-92645', '고정 나사 외', 67_000, 'supplies'),
  slip('restaurant', '한정식 다온', '000-35-11872', '저녁 정식', 240_000, 'entertainment'),
  slip('fuel', '새길 주유소', '000-86-50218', '경유', 70_000, 'vehicle'),
  slip('print', '가람 인쇄', '000-44-30963', '도면 출력', 35_000, 'printing'),
]

/** To hand in. The business number of the last fails its check digit. */
export const datedSamples = [
  { ...slip('stationery', '모아 문구', '000-27-64127', '복사 용지', 32_000, 'supplies'), day: '2026-03-12' },
  { ...slip('coffee', '나무 커피', '000-52-88437', '아메리카노', 18_000, 'meals'), day: '2026-03-13' },
  { ...slip('parking', '강변 주차장', '000-19-22751', '주차 요금', 9_000, 'vehicle'), day: '2026-03-16' },
]

export const samplePicture = (file: string): Buffer => readFileSync(new URL(`${file}.png`, import.meta.url))
