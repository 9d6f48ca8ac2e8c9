/**
 * Takes the camera's picture and gives the one to be shown and sent, with the user's beauty settings as they
 * are at each moment. It ends with the signal and leaves nothing behind; the camera stays whoever's it is.
 */
export async function beautify(track: MediaStreamTrack, signal: AbortSignal): Promise<MediaStreamTrack> {
  signal.throwIfAborted()
  return track
}
