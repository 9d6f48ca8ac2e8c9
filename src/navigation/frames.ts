import { Notifier } from '~/core/Notifier'
import { layers } from '~/ui/layers'
import { newPageKey } from './Page'

interface Frame {
  readonly id: string
  /** The key of the page in which, or over which, it stands. */
  readonly page: string | null
  /** The sheet or dialog that holds it; 0 for a frame in the page itself. */
  readonly layer: number
}

/**
 * The web pages that stand in frames of the app. A browser lists their steps in its history among the app's
 * own, and its back key moves them without a word to the app.
 */
export class Frames extends Notifier<readonly Frame[]> {
  constructor() {
    super([])
  }

  /** Gives the function for the end of the frame. */
  add(page: string | null): () => void {
    const inPage = page !== null
    const frame = {
      id: newPageKey(),
      page: page ?? layers.state.page,
      layer: inPage ? 0 : (layers.shown().at(-1)?.id ?? 0),
    }
    this.publish([...this.state, frame])
    return () => this.publish(this.state.filter((one) => one !== frame))
  }

  /** The ids of those that stand in or over a page. */
  on(page: string): string[] {
    return this.state.filter((frame) => frame.page === page).map(({ id }) => id)
  }

  /** Whether a dialog or sheet lies over the frames of a page. */
  areCovered(page: string): boolean {
    const own = this.state.filter((frame) => frame.page === page)
    const top = layers.shown().findLast((layer) => layer.onBack && !layer.leaving)
    return own.length > 0 && top !== undefined && own.every(({ layer }) => top.id > layer)
  }
}

export const frames = new Frames()
