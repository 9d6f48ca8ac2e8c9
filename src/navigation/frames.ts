import { Notifier } from '~/core/Notifier'
import { layers } from '~/ui/layers'
import { newPageKey } from './Page'

interface Frame {
  readonly id: string
  /** The key of the page in which the frame stands, or over which its dialog lies. */
  readonly page: string | null
  /** The id of the sheet or dialog that holds the frame; 0 for a frame in the page itself. */
  readonly layer: number
}

/**
 * The frames of the app that show web pages. A browser lists a frame's steps in its history among the app's own, and
 * its back key goes back in a frame without telling the app.
 */
export class Frames extends Notifier<readonly Frame[]> {
  constructor() {
    super([])
  }

  /**
   * Notes a new frame: one in the page with this key, or, for null, in the dialog on top. Returns a function to call
   * when the frame is gone.
   */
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

  /** The ids of the frames that stand in or over a page. */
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
