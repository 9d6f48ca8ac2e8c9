import type { Call } from '../../call'

/** The app completes the paths of pictures itself; web pages need the whole address. */
export const pictureAddress = ({ origin }: Pick<Call, 'origin'>, path: string): string =>
  new URL(path.replace(/^\/+/, ''), `${origin}cdn/`).href
