import { Notifier } from '~/core/Notifier'
import { emptyForm, isEdited, type PublishForm } from './PublishForm'

/** The form of a new post. What is entered in it is never replaced by something that arrives late. */
export class PublishFormNotifier extends Notifier<PublishForm> {
  #touched = false

  constructor(start: Partial<PublishForm> = {}) {
    super({ ...emptyForm, ...start })
  }

  get edited(): boolean {
    return isEdited(this.state)
  }

  /** The user changes something. */
  change(fields: Partial<PublishForm>): void {
    this.#touched = true
    this.patch(fields)
  }

  /** Brings back what was entered before; false when the user has begun to write by now. */
  fill(fields: Partial<PublishForm>): boolean {
    if (this.#touched) return false
    this.patch(fields)
    return true
  }
}
