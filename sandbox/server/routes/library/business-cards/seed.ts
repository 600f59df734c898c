/*
 * Builds the plugin data entries for the sample cards of a world. Pictures are stored as uploads
 * first, because each entry carries the addresses and sizes that storing returns.
 */
import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { seededCards } from '../../../../people/business-cards/samples'
import { dayMs } from '../../../company/seoul-time'
import { storeUpload } from '../../../world/uploads'
import type { World } from '../../../world/world'
import type { SeededEntry } from '../../shell/shared-plugin-data'

const collectors = ['harin.park', 'jiwoo.han', 'minjun.choi']

export function seedCards(world: World): SeededEntry[] {
  const upload = (path: string) => storeUpload(world, 'card.jpg', 'image/jpeg', readFileSync(path))
  return seededCards.map(({ fields, photo, cutOut }, place) => {
    const key = `card:${randomUUID()}`
    const original = upload(photo)
    // Without a cut-out the entry shows the whole photo, and the fields are left out too.
    const { url, width, height } = cutOut ? upload(cutOut) : original
    const images = { image_url: url, image_width: width, image_height: height, original_image_url: original.url }
    const by = collectors[place % collectors.length] ?? ''
    const subscribers = place % 4 === 3 ? [by, 'subin.oh'] : [by]
    // Ages fall with the place: of ten cards the first is ten days old, the last one day.
    return {
      key,
      value: { shared_key: key, ...images, ...(cutOut && fields) },
      by,
      subscribers,
      at: world.now() - (seededCards.length - place) * dayMs,
    }
  })
}
