import { formatHm, twoDigits } from '~/foundation/dates/local-days'

/** What the host opened the designer for, from the part of its location hash after the "?". */
export function readLabelEditorParams(hash: string) {
  const query = new URLSearchParams(hash.split('?').slice(1).join('?'))
  const number = (name: string) => Number(query.get(name)) || undefined
  return {
    templateId: number('template_id'),
    width_mm: number('w') ?? 12,
    height_mm: number('h') ?? 40,
    name: query.get('name') ?? '',
    model: query.get('model') || undefined,
  }
}

export type LabelEditorParams = ReturnType<typeof readLabelEditorParams>

/** "라벨 03/07 09:05" */
export function defaultLabelName(date = new Date()): string {
  return `라벨 ${twoDigits(date.getMonth() + 1)}/${twoDigits(date.getDate())} ${formatHm(date)}`
}
