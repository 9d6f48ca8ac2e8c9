import { Button } from '~/ui/controls/Button'
import { typing } from '~/ui/controls/typing'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { dismissKeyboard } from '~/ui/helpers/dismissKeyboard'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import { aiRobotApi } from '../aiRobotApi'
import { type AiCharacterForm, limits } from './AiCharacterForm'
import css from './AiGenerateTextBlock.module.css'
import { AiFormCard, AiSectionTitle, AiTextCounter } from './formViews'

const blocks = {
  story: { title: '人物故事', hint: '人物的简单介绍，增加人物吸引力', write: aiRobotApi.buildRobotStory },
  prologue: { title: '开场白', hint: '人物出场打招呼', write: aiRobotApi.buildPrologue },
}

interface Props {
  form: AiCharacterForm
  field: keyof typeof blocks
  signal: AbortSignal
}

/** A text about the companion, which the user writes or lets the service write. */
export function AiGenerateTextBlock({ form, field, signal }: Props) {
  const text = useWatch(form, (state) => state[field])
  const { title, hint, write } = blocks[field]
  const [generate, generating] = useGuarded(
    async () => {
      dismissKeyboard()
      if (form.state.robotAreYou.trim() === '') return showToast('请输入ta是你的')
      const { value } = await write(form.toRequestMap(), { signal })
      if (value.trim() === '') throw new Error('请稍后重试')
      form.set({ [field]: value })
      showToast('操作成功')
    },
    (error) => tellFailure(error, `生成${title}失败: `),
  )
  return (
    <AiFormCard>
      <header className={css.header}>
        <AiSectionTitle title={title} required />
        <Button
          kind="outlined"
          height={28}
          className={css.generate}
          busy={generating}
          onClick={() => void generate()}
        >
          一键生成
        </Button>
      </header>
      <label className={css.box}>
        <textarea
          className={css.text}
          rows={4}
          placeholder={hint}
          aria-label={title}
          value={text}
          {...typing(text, (value) => form.set({ [field]: value }), limits[field])}
        />
        <AiTextCounter text={text} max={limits[field]} />
      </label>
    </AiFormCard>
  )
}
