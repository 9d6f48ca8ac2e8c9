import type { Call } from '../../call'

/** The whole address of a picture, for web pages; the app completes the paths of pictures itself. */
export const pictureAddress = ({ origin }: Pick<Call, 'origin'>, path: string): string =>
  new URL(path.replace(/^\/+/, ''), `${origin}cdn/`).href
