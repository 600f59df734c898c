/*
 * Korean display names by element type; the `Record` type makes a missing kind a compile error.
 */
import type { LabelElement } from '../../../labels/scene/label-scene'

export const elementKindLabels: Record<LabelElement['type'], string> = {
  text: '텍스트',
  qr: 'QR 코드',
  image: '이미지',
  rect: '사각형',
  line: '선',
}
