/** A hidden picture is black for whoever gets it; the link to them stays. */
export function showPicture(stream: MediaStream | undefined, isShown: boolean): void {
  for (const track of stream?.getVideoTracks() ?? []) track.enabled = isShown
}
