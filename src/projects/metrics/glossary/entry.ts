export interface GlossaryEntry {
  /** What the metric is, in plain words, and which direction is better. */
  def: string
  formula: string
  /** Which fields of the ERP are summed, and how. */
  data: string
  /** The thresholds by which the server rates it. */
  bench: string
}
