export const toastStackLimits = {
  /** Blank layers that show behind the deck's top card. */
  layers: 3,
  /** Cards listed before the button for the rest. */
  listed: 5,
  /** The pixels that a list may take of this screen. */
  listHeight: Math.round((globalThis.screen?.availHeight || 900) * 0.7),
}
