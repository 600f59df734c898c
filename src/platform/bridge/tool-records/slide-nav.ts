import { booleanOf, optional, type Read, recordOf, textOf } from '../json-fields'

/** Where a slide's link leads in the main window: to the channel, else the plugin, else the view. */
export const readSlideNav = recordOf({
  channel: optional(textOf),
  plugin: optional(textOf),
  view: optional(textOf),
  /** The message to scroll to: the first of that type, with an attachment where one is asked for. */
  messageMatch: optional(recordOf({ msgType: optional(textOf), hasAttachment: optional(booleanOf) })),
  /** A CSS selector of the element to point at. */
  target: optional(textOf),
  /** Stands beside that element. */
  caption: optional(textOf),
})
export type SlideNav = Read<typeof readSlideNav>
