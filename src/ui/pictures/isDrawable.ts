/**
 * The most pixels of a picture that is drawn, ten times as many as the app's own have. A file of some kilobytes can
 * hold a picture that takes a phone all its memory, so nothing is drawn before its size is known.
 */
const MOST_PIXELS = 25_000_000

export const isDrawable = ({ naturalWidth, naturalHeight }: HTMLImageElement): boolean =>
  naturalWidth * naturalHeight <= MOST_PIXELS
