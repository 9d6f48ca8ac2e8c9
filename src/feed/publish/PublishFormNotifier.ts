import { Notifier } from '~/core/Notifier'
import { emptyForm, isEdited, type PublishForm, type Topic } from './PublishForm'

/** The form of a new post. Nothing that arrives late replaces what the user has entered. */
export class PublishFormNotifier extends Notifier<PublishForm> {
  #touched = false

  constructor(start: Partial<PublishForm> = {}) {
    super({ ...emptyForm, ...start })
  }

  get edited(): boolean {
    return isEdited(this.state)
  }

  /** Takes what the user enters. */
  change(fields: Partial<PublishForm>): void {
    this.#touched = true
    this.patch(fields)
  }

  /** Replaces a topic by what the service says of it. That is no entry of the user's, so a draft may still follow. */
  replaceTopic(known: Topic, topic: Topic): void {
    if (this.state.topic === known) this.patch({ topic })
  }

  /** Puts an earlier draft into the form; false, without a change, when the user has entered something already. */
  fill(fields: Partial<PublishForm>): boolean {
    if (this.#touched) return false
    this.patch(fields)
    return true
  }
}
