interface PlaylistColor {
  /** The stripe at a block's left edge, and the legend's dot. */
  bar: string
  fill: string
}

const colors: readonly PlaylistColor[] = [
  { bar: 'bg-indigo-500', fill: 'inset-ring-indigo-200 bg-indigo-50 text-indigo-800' },
  { bar: 'bg-emerald-500', fill: 'inset-ring-emerald-200 bg-emerald-50 text-emerald-800' },
  { bar: 'bg-rose-500', fill: 'inset-ring-rose-200 bg-rose-50 text-rose-800' },
  { bar: 'bg-amber-500', fill: 'inset-ring-amber-200 bg-amber-50 text-amber-800' },
  { bar: 'bg-sky-500', fill: 'inset-ring-sky-200 bg-sky-50 text-sky-800' },
  { bar: 'bg-violet-500', fill: 'inset-ring-violet-200 bg-violet-50 text-violet-800' },
  { bar: 'bg-teal-500', fill: 'inset-ring-teal-200 bg-teal-50 text-teal-800' },
  { bar: 'bg-orange-500', fill: 'inset-ring-orange-200 bg-orange-50 text-orange-800' },
]

const unknown: PlaylistColor = { bar: 'bg-slate-400', fill: 'inset-ring-slate-200 bg-slate-100 text-slate-700' }

/** By the playlist's place in the list; grey for one that is not there. */
export function playlistColor(playlists: readonly { _id: string }[], id: string): PlaylistColor {
  const place = playlists.findIndex(({ _id }) => _id === id)
  return colors[place % colors.length] ?? unknown
}
