/** Rows from the top, each from the left: 1 is black, 0 white. */
export type Dots = number[][]

export function imageDataToBits({ data, width, height }: Pick<ImageData, 'data' | 'width' | 'height'>): Dots {
  return Array.from({ length: height }, (_, y) => Array.from({ length: width }, (_, x) => Number((data[(y * width + x) * 4] ?? 255) < 128)))
}

/** A quarter turn clockwise. */
export function rotateBitmap90(rows: Dots): Dots {
  const upwards = rows.toReversed()
  return (rows[0] ?? []).map((_, column) => upwards.map((row) => row[column] ?? 0))
}
