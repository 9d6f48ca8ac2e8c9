import { keepForm } from '~/core/keepForm'
import type { AiCharacterForm, AiCharacterFormState } from './AiCharacterForm'

/** Keeps the form of a new companion until the companion is made. Gives a function that forgets the form. */
export const keepCompanion = (form: AiCharacterForm, page: AbortSignal): (() => void) =>
  keepForm(
    form,
    {
      key: 'new_companion',
      write: (state) => state,
      read: (kept) => form.set(kept as Partial<AiCharacterFormState>),
    },
    page,
  )
