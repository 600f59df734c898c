interface SpinnerProps {
  /** Edge length in pixels. */
  size?: number
}

/** Takes the colour of the text around it. */
export function Spinner({ size = 14 }: SpinnerProps) {
  return <span aria-hidden="true" className="spinner shrink-0" style={{ width: size, height: size }} />
}
