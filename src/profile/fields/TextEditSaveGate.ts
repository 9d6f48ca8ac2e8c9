import { Notifier } from '~/core/Notifier'

/** An editor's text, and whether there is something to save: a text that is new and not empty. */
export class TextEditSaveGate extends Notifier<{ readonly text: string; readonly canSave: boolean }> {
  constructor(private readonly start: string) {
    super({ text: start, canSave: false })
  }

  change(text: string): void {
    this.publish({ text, canSave: text !== this.start && text !== '' })
  }
}
