import { useState } from 'react'
import { usePage } from '~/navigation/usePage'
import { Button } from '~/ui/controls/Button'
import { tellFailure } from '~/ui/feedback/errors'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import css from './AiCharacterEditPage.module.css'
import { type AiCharacterChoices, AiCharacterForm, LAST_STEP } from './AiCharacterForm'
import { BasicSection } from './BasicSection'
import { CoverSection } from './CoverSection'
import { AiStepIndicator } from './formViews'
import { saveCharacter } from './saveCharacter'
import { PersonalitySection, ProfileSection } from './sections'
import { useLeaveQuestion } from './useLeaveQuestion'

/** The form of a companion: step by step for a new companion, all in one for an existing companion. */
export function AiCharacterEditor({ choices }: { choices: AiCharacterChoices }) {
  const page = usePage()
  const [form] = useState(() => new AiCharacterForm(choices))
  const step = useWatch(form, (state) => state.step)
  const isUploading = useWatch(form.uploads) > 0
  const isNew = form.robotId === 0
  const saved = useLeaveQuestion(form)
  const [submit, submitting] = useGuarded(
    () => saveCharacter(form, page, saved),
    (error) => tellFailure(error, `${isNew ? '创建' : '编辑'}失败: `),
  )
  const isBusy = submitting || isUploading
  const goOn = () => {
    if (step === LAST_STEP) void submit()
    else if (form.validate(step)) form.set({ step: step + 1 })
  }

  const { signal } = page
  const sections = [
    <BasicSection key="basic" form={form} voices={choices.voices} signal={signal} />,
    <PersonalitySection key="personality" form={form} signal={signal} />,
    <ProfileSection key="profile" form={form} signal={signal} />,
  ]
  if (!isNew) {
    return (
      <div className={css.scroller} data-scroller>
        {sections[0]}
        <CoverSection form={form} signal={signal} />
        {sections.slice(1)}
        <Button wide className={css.submit} busy={isBusy} onClick={() => void submit()}>
          完成
        </Button>
      </div>
    )
  }
  return (
    <>
      <AiStepIndicator step={step} />
      <div key={step} className={`${css.scroller} ${css.entering}`} data-scroller>
        {sections[step]}
        <Button wide className={css.submit} busy={isBusy} onClick={goOn}>
          {step === LAST_STEP ? '创建人物' : '下一步'}
        </Button>
      </div>
    </>
  )
}
