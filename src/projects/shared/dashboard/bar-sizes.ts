/** Each value's size when the largest is `full`. */
export function barScale(values: readonly number[], full = 100): (value: number) => number {
  const largest = Math.max(1, ...values)
  return (value) => (value / largest) * full
}
