import { useWatch } from '~/ui/useWatch'
import { type AiCharacterForm, limits } from './AiCharacterForm'
import { AiGenerateTextBlock } from './AiGenerateTextBlock'
import { AiTagPicker } from './AiTagPicker'
import { AiFormCard, AiProfileInputRow, AiProfileTextBlock, AiSectionTitle } from './formViews'

interface Props {
  form: AiCharacterForm
  /** The page's signal. */
  signal: AbortSignal
}

/** The part of the form that says what the companion is like. */
export const PersonalitySection = (props: Props) => (
  <>
    <AiTagPicker {...props} category="character" />
    <AiTagPicker {...props} category="speakStyle" />
    <AiTagPicker {...props} category="hobby" />
  </>
)

/** The part of the form that says what the companion is to the user, where it comes from, and what it says first. */
export function ProfileSection({ form, signal }: Props) {
  const { robotAreYou, robotFamily, robotDream } = useWatch(form)
  return (
    <>
      <AiFormCard>
        <AiSectionTitle title="人物设定" required />
        <AiProfileInputRow
          label="ta是你的"
          value={robotAreYou}
          maxLength={limits.robotAreYou}
          onChange={(text) => form.set({ robotAreYou: text })}
        />
      </AiFormCard>
      <AiFormCard>
        <AiSectionTitle title="背景条件" />
        <AiProfileTextBlock
          label="ta的家境"
          value={robotFamily}
          maxLength={limits.robotFamily}
          onChange={(text) => form.set({ robotFamily: text })}
        />
        <AiProfileTextBlock
          label="ta的梦想"
          value={robotDream}
          maxLength={limits.robotDream}
          onChange={(text) => form.set({ robotDream: text })}
        />
      </AiFormCard>
      <AiGenerateTextBlock form={form} field="story" signal={signal} />
      <AiGenerateTextBlock form={form} field="prologue" signal={signal} />
    </>
  )
}
